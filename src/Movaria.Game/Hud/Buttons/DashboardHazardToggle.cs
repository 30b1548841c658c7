using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

public sealed class DashboardHazardToggle()
    : LampButton(DrivingAction.Hazards, Symbol.HazardLights, Topics.Controls.HAZARD_LIGHTS_TOGGLE, Palette.Brake)
{
    protected override bool IsLit(VehicleController car) => car.Lights.Hazard;
}
