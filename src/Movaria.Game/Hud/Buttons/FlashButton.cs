using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

public sealed class FlashButton() : CarButton(DrivingAction.Flash, Symbol.CarLightAlert)
{
    protected override bool IsForRoads => true;

    protected override void Follow(VehicleController car) => View.Show(car.Lights.IsFlashing ? Palette.Route : null);
}
