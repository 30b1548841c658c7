using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Hud.Buttons;
using Movaria.Game.OnFoot;

namespace Movaria.Game.Multiplayer.Hud;

/// <summary>The HUD among other players. It follows the player into a car that he gets meanwhile, and has the buttons that he needs on foot.</summary>
internal sealed class UIMultiplayer(PlayerDriver driver) : UISinglePlayer(driver)
{
    private readonly HudButton[] _onFoot =
    [
        new(DrivingAction.Handbrake, Symbol.ArrowUp) { TextKey = "ACTION_JUMP" },
        new(DrivingAction.Clutch, Symbol.ShoeSneaker) { TextKey = "ACTION_SPRINT" },
        new(DrivingAction.Emotes, Symbol.EmoticonHappy),
        new(DrivingAction.PlayersList, Symbol.AccountMultiple),
        new(DrivingAction.Chat, Symbol.Chat),
    ];

    /// <summary>A car that was sold and replaced.</summary>
    public static bool ShouldRebindVehicleControls(VehicleController? bound, VehicleController? current) =>
        current is { IsDestroyed: false } && current != bound;

    protected override void OnStarted()
    {
        base.OnStarted();
        Object.GetRequired<FreeRideEnterExit>().Buttons.Holding(_onFoot);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        foreach (var button in _onFoot)
            button.Show(null);
        if (Vehicle.IsAlive && ShouldRebindVehicleControls(Vehicle, VehicleManager.VehicleControllerInstance))
            SetVehicle(VehicleManager.VehicleControllerInstance!);
    }
}
