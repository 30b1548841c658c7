using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

public sealed class DashBoardCruiseControlToggle()
    : LampButton(DrivingAction.CruiseControl, Symbol.CarCruiseControl, Topics.Controls.CRUISE_CONTROL_TOGGLE, Palette.Go)
{
    protected override bool IsLit(VehicleController car) => car.CruiseControl.IsOn;
}
