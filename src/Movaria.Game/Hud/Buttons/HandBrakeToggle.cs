using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>The handbrake that stays pulled: by this button, or with the selector on P.</summary>
public sealed class HandBrakeToggle() : CarButton(DrivingAction.Handbrake, Symbol.CarBrakeParking)
{
    protected override void Follow(VehicleController car) => View.Show(Hud.Driver.IsHandbrakePulled || IsHeld ? Palette.Brake : null);
}
