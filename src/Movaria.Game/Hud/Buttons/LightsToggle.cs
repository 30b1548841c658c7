using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Off, low beam, high beam. The lights go out with the engine.</summary>
public sealed class LightsToggle() : CarButton(DrivingAction.Lights, Symbol.CarLightDimmed)
{
    protected override bool IsForRoads => true;

    protected override bool NeedsEngine => true;

    protected override void OnPressed(VehicleController car)
    {
        PlayClick();
        var next = car.Lights.Beam switch
        {
            LightsState.Off => LightsState.LowBeamLights,
            LightsState.LowBeamLights => LightsState.HighBeamLights,
            _ => LightsState.Off,
        };
        StateOf(car).LightsState.Set(next);
    }

    protected override void Follow(VehicleController car)
    {
        if (!car.Engine.Ignition && car.Lights.IsLowBeamOn)
            StateOf(car).LightsState.Set(LightsState.Off);

        if (car.Lights.Beam == LightsState.HighBeamLights)
            View.Show(Palette.Route, symbol: Symbol.CarLightHigh);
        else
            View.Show(car.Lights.IsLowBeamOn ? Palette.Go : null, symbol: Symbol.CarLightDimmed);
    }
}
