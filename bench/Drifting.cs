using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Bench;

/// <summary>The player's car alone with all it has at work: sliding in circles with smoke, marks and every lamp.</summary>
internal sealed class Drifting : WorstCase, IDrivingInput
{
    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new ProvingGround { Car = "sarissa", DayTime = DayTime.Night });
        var car = LevelManager.Instance.PlayerCar!;
        car.InputSource = this;
        car.Engine.StartAtOnce();
        (car.DriveModes.Index, car.Lights.Beam, car.Lights.Hazard) = (2, LightsState.HighBeamLights, true);
        // Until the oldest marks make way for new ones.
        game.StepFor(30);
        meter.Frames(game, 10, "first-pictures");
        meter.Frames(game, 600);
    }

    float IDrivingInput.Steering() => 1;

    float IDrivingInput.Throttle() => 1;

    float IDrivingInput.Brakes() => 0;

    float IDrivingInput.Handbrake() => GameHost.Current.Time.Now % 3 < 0.6 ? 1 : 0;
}
