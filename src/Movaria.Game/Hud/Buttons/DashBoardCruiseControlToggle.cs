using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Tells the dashboard whenever the cruise control comes on or goes off, for whatever reason.</summary>
public sealed class DashBoardCruiseControlToggle() : CarButton(DrivingAction.CruiseControl, Symbol.CarCruiseControl)
{
    private bool _isLit;

    protected override void Follow(VehicleController car)
    {
        if (_isLit != car.CruiseControl.IsOn)
            Publish(Topics.Controls.CRUISE_CONTROL_TOGGLE, _isLit = car.CruiseControl.IsOn);
        View.Show(_isLit ? Palette.Go : null);
    }
}
