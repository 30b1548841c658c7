using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Hud.Buttons;
using Movaria.Game.OnFoot;

namespace Movaria.Game.Multiplayer.Hud;

/// <summary>The HUD among other players. It follows the player into a car that he gets meanwhile, and lets him jump on foot.</summary>
internal sealed class UIMultiplayer : UISinglePlayer
{
    private readonly HudButton _jump = new(DrivingAction.Handbrake, Symbol.ArrowUp);

    /// <summary>A car that was sold and replaced.</summary>
    public static bool ShouldRebindVehicleControls(VehicleController? bound, VehicleController? current) =>
        current is { IsDestroyed: false } && current != bound;

    protected override void OnStarted()
    {
        base.OnStarted();
        Object.GetRequired<FreeRideEnterExit>().Buttons.Add(_jump);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        _jump.Show(null);
        if (Vehicle.IsAlive && ShouldRebindVehicleControls(Vehicle, VehicleManager.VehicleControllerInstance))
            SetVehicle(VehicleManager.VehicleControllerInstance!);
    }
}
