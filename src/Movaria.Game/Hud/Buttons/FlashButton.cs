using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

public sealed class FlashButton() : CarButton(DrivingAction.Flash, Symbol.CarLightAlert)
{
    protected override bool IsForRoads => true;

    protected override bool NeedsEngine => true;

    protected override void OnPressed(VehicleController car) => PlayClick();

    protected override void Follow(VehicleController car)
    {
        car.Lights.IsFlashing = IsHeld && car.Engine.Ignition;
        View.Show(car.Lights.IsFlashing ? Palette.Route : null);
    }
}
