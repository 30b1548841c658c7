/*
 * Each class here is one button for developers: it hands its caption to DeveloperTool and acts in
 * Run. DeveloperMode finds the tools once and keeps them, and DeveloperTool.Buttons leaves out
 * those whose IsOffered is false when the buttons are built. The tools change or log the state of
 * the running game through its managers and world.
 */
using Movaria.Engine.Window;
using Movaria.Game.Cameras.Turning;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Resources;
using Movaria.Game.Economy;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.States;

namespace Movaria.Game.Developer;

internal sealed class DebugGetMoney() : DeveloperTool("10,000 money")
{
    public override void Run()
    {
        // Added first, so that the balance in the log already contains the 10,000.
        GameEconomyManager.Instance.AddMoney(10_000);
        GameHost.Current.Log.Info($"Debug money dispatched. You now have {GameEconomyManager.Instance.GetMoney()}");
    }
}

/// <summary>What a player reads whose connection is gone.</summary>
internal sealed class DebugPopupButton() : DeveloperTool("Disconnect popup")
{
    public override void Run() => UIManager.ShowPopup(PopupNames.OneButton, null, "Warning", "You have been disconnected.", "Ok");
}

internal sealed class DebugButton() : DeveloperTool("Log my animations")
{
    public override void Run()
    {
        foreach (string animation in InventoryManager.Instance.GetAnimations())
            GameHost.Current.Log.Info(animation);
    }
}

/// <summary>For when the car doesn't start, or the view doesn't turn.</summary>
internal sealed class DebugCar() : DeveloperTool("Log engine and view")
{
    /// <summary>
    /// Run reads LevelManager.Instance and its car without a check of its own and relies on this
    /// one.
    /// </summary>
    public override bool IsOffered => LevelManager.InstanceOrNull?.PlayerCar is not null;

    public override void Run()
    {
        var game = GameHost.Current;
        game.Log.Info(VehicleEngine.DescribeVehicleEngineState(LevelManager.Instance.PlayerCar));
        // Half the size is the middle of the display: 1920 by 1080 asks about the point (960,
        // 540).
        var size = game.Get<Display>().Size;
        foreach (var input in game.World.FindAll<UICameraInputs>())
            game.Log.Info(input.DescribeTouchGateState(new Vector2(size.Width, size.Height) / 2));
    }
}

/// <summary>A tank that stays full and a car that nothing harms, until the next press.</summary>
internal sealed class ToggleResourceDebug() : DeveloperTool("Fuel and damage on/off")
{
    /// <summary>
    /// Only the fuel manager decides; Run passes over the other managers if they are missing.
    /// </summary>
    public override bool IsOffered => FuelManager.InstanceOrNull is not null;

    public override void Run()
    {
        FuelManager.InstanceOrNull?.ToggleDebugEnabled();
        DamageManager.InstanceOrNull?.ToggleDebugEnabled();
        foreach (var texture in GameHost.Current.World.FindAll<DirtTexture>())
            texture.ToggleDebugEnabled();
        EngineForceStopper.InstanceOrNull?.ForceReset();
    }
}

/// <summary>Shows only what is near, until the next level: for finding out what the rest costs.</summary>
internal sealed class ReduceCameraRenderDistances() : DeveloperTool("See only 200 m")
{
    private const float MaxDistance = 200;

    public override void Run()
    {
        // Only ever shortens: 1000 becomes 200, 150 stays. The old distance isn't kept, so a
        // second press brings nothing back. Inactive views are included, or switching to one would
        // show everything again.
        foreach (var view in GameHost.Current.World.FindAll<Viewpoint>(Include.Inactive))
            view.Far = MathF.Min(view.Far, MaxDistance);
    }
}
