using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>One indicator. It ends by itself after a turn, and with the engine.</summary>
public sealed class BlinkerToggle(BlinkerState side)
    : CarButton(
        side == BlinkerState.Left ? DrivingAction.BlinkerLeft : DrivingAction.BlinkerRight,
        side == BlinkerState.Left ? Symbol.ArrowLeftBold : Symbol.ArrowRightBold
    )
{
    private readonly TurnWatch _turn = new(side);
    private bool _wasLit;

    protected override bool NeedsEngine => true;

    internal static void SwitchOff(VehicleController car)
    {
        if (car.Lights.Indicator != BlinkerState.None)
            UIInGameBase.VehicleManager.ToggleBlinkersOff(raiseEvent: true);
    }

    protected override void OnPressed(VehicleController car)
    {
        PlayClick();
        car.Lights.Hazard = false;
        if (side == BlinkerState.Left)
            UIInGameBase.VehicleManager.ToggleLeftBlinkerState();
        else
            UIInGameBase.VehicleManager.ToggleRightBlinkerState();
    }

    protected override void Follow(VehicleController car)
    {
        bool isLit = side == BlinkerState.Left ? car.Lights.IsLeftBlinkerLit : car.Lights.IsRightBlinkerLit;
        if (car.Lights.Indicator != side)
            _turn.Forget();
        else if (!car.Engine.Ignition || (_turn.IsOver(car.Transform.Angles.Y, Time.Delta) && !isLit))
            SwitchOff(car);

        if (isLit != _wasLit)
            Publish(side == BlinkerState.Left ? Topics.Controls.LEFT_BOARD_BLINKER : Topics.Controls.RIGHT_BOARD_BLINKER, _wasLit = isLit);
        View.Show(isLit ? Palette.Go : null);
    }
}
