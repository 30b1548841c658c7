using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

public sealed class EngineStateToggle() : CarButton(DrivingAction.Engine, Symbol.Power)
{
    protected override void Follow(VehicleController car) => View.Show(car.Engine.Ignition ? Palette.Go : null);
}
