using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

public sealed class DashboardHazardToggle() : CarButton(DrivingAction.Hazards, Symbol.HazardLights)
{
    private bool _isLit;

    protected override void Follow(VehicleController car)
    {
        if (_isLit != car.Lights.Hazard)
            Publish(Topics.Controls.HAZARD_LIGHTS_TOGGLE, _isLit = car.Lights.Hazard);
        View.Show(_isLit ? Palette.Brake : null);
    }
}
