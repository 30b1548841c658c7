using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>One indicator.</summary>
public sealed class BlinkerToggle(BlinkerState side)
    : CarButton(
        side == BlinkerState.Left ? DrivingAction.BlinkerLeft : DrivingAction.BlinkerRight,
        side == BlinkerState.Left ? Symbol.ArrowLeftBold : Symbol.ArrowRightBold
    )
{
    private bool _wasLit;

    protected override void Follow(VehicleController car)
    {
        bool isLit = side == BlinkerState.Left ? car.Lights.IsLeftBlinkerLit : car.Lights.IsRightBlinkerLit;
        if (isLit != _wasLit)
            Publish(side == BlinkerState.Left ? Topics.Controls.LEFT_BOARD_BLINKER : Topics.Controls.RIGHT_BOARD_BLINKER, _wasLit = isLit);
        View.Show(isLit ? Palette.Go : null);
    }
}
