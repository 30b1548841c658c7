using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving.Resources;
using Movaria.Game.Economy;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;

namespace Movaria.Game.Developer;

internal sealed class DebugGetMoney() : DeveloperTool("10,000 money")
{
    public override void Run()
    {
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

/// <summary>A tank that stays full and a car that nothing harms, until the next press.</summary>
internal sealed class ToggleResourceDebug() : DeveloperTool("Fuel and damage on/off")
{
    public override bool IsOffered => FuelManager.InstanceOrNull is not null;

    public override void Run()
    {
        FuelManager.InstanceOrNull?.ToggleDebugEnabled();
        DamageManager.InstanceOrNull?.ToggleDebugEnabled();
        EngineForceStopper.InstanceOrNull?.ForceReset();
    }
}
