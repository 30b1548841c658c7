using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>The handbrake that stays pulled: by its button, or with the selector on P. Its key holds only while it is down.</summary>
public sealed class HandBrakeToggle() : CarButton(DrivingAction.Handbrake, Symbol.CarBrakeParking)
{
    public bool IsOn { get; set; }

    protected override void OnPressed(VehicleController car)
    {
        // Any pull at a pulled handbrake releases it.
        bool staysOn = Keys.WasClicked(DrivingAction.Handbrake) && !IsOn;
        if (staysOn != IsOn)
            PlayClick();
        IsOn = staysOn;
    }

    protected override void Follow(VehicleController car) => View.Show(IsOn || IsHeld ? Palette.Brake : null);
}
