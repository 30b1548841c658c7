using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

public sealed class HornButton() : CarButton(DrivingAction.Horn, Symbol.Bugle)
{
    protected override void Follow(VehicleController car) => View.Show(IsHeld ? Palette.Signal : null);
}
