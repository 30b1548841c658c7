/*
 * Picks the action, arrow and topic from the side given at construction, where anything but Left
 * counts as right; IsLit asks the car's lights each time and keeps no state.
 */
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>One indicator.</summary>
public sealed class BlinkerToggle(BlinkerState side)
    : LampButton(
        side == BlinkerState.Left ? DrivingAction.BlinkerLeft : DrivingAction.BlinkerRight,
        side == BlinkerState.Left ? Symbol.ArrowLeftBold : Symbol.ArrowRightBold,
        side == BlinkerState.Left ? Topics.Controls.LEFT_BOARD_BLINKER : Topics.Controls.RIGHT_BOARD_BLINKER,
        Palette.Go
    )
{
    protected override bool IsLit(VehicleController car) => side == BlinkerState.Left ? car.Lights.IsLeftBlinkerLit : car.Lights.IsRightBlinkerLit;
}
