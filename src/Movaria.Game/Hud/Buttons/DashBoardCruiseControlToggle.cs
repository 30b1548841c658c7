using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Switches the cruise control, and tells the dashboard whenever it comes on or goes off, for whatever reason.</summary>
public sealed class DashBoardCruiseControlToggle() : CarButton(DrivingAction.CruiseControl, Symbol.CarCruiseControl)
{
    private bool _isLit;

    protected override bool NeedsEngine => true;

    protected override void OnPressed(VehicleController car)
    {
        PlayClick();
        car.CruiseControl.IsOn = !car.CruiseControl.IsOn;
    }

    protected override void Follow(VehicleController car)
    {
        if (_isLit != car.CruiseControl.IsOn)
            Publish(Topics.Controls.CRUISE_CONTROL_TOGGLE, _isLit = car.CruiseControl.IsOn);
        View.Show(_isLit ? Palette.Go : null);
    }
}
