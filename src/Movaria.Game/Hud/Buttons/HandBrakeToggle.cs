using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>The handbrake that stays pulled: by its button, or with the selector on P. Its key holds only while it is down.</summary>
public sealed class HandBrakeToggle() : CarButton(DrivingAction.Handbrake, Symbol.CarBrakeParking)
{
    protected override void OnPressed(VehicleController car)
    {
        // Any pull at a pulled handbrake releases it.
        bool staysOn = Keys.WasClicked(DrivingAction.Handbrake) && !Hud.Driver.IsHandbrakePulled;
        if (staysOn != Hud.Driver.IsHandbrakePulled)
            PlayClick();
        Hud.Driver.IsHandbrakePulled = staysOn;
    }

    protected override void Follow(VehicleController car) => View.Show(Hud.Driver.IsHandbrakePulled || IsHeld ? Palette.Brake : null);
}
