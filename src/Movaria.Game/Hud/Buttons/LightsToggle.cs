using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Off, low beam, high beam.</summary>
public sealed class LightsToggle() : CarButton(DrivingAction.Lights, Symbol.CarLightDimmed)
{
    protected override bool IsForRoads => true;

    protected override void Follow(VehicleController car)
    {
        if (car.Lights.Beam == LightsState.HighBeamLights)
            View.Show(Palette.Route, symbol: Symbol.CarLightHigh);
        else
            View.Show(car.Lights.IsLowBeamOn ? Palette.Go : null, symbol: Symbol.CarLightDimmed);
    }
}
