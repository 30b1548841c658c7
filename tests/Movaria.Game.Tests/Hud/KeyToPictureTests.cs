using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.States;

namespace Movaria.Game.Tests.Hud;

public sealed class KeyToPictureTests
{
    /// <summary>Sixty pictures fall on fifty steps in so many ways, one of them with no step at all.</summary>
    private const int Phases = 6;

    [Fact]
    public void A_key_shows_within_two_frames_wherever_they_fall_between_the_steps()
    {
        using var game = StartedGame.InFreeRide();
        var (host, car) = (game.Host, LevelManager.Instance.PlayerCar!);
        var (input, drawn) = (host.Get<InputModule>(), car.Object.GetRequired<CarLooks>().Shown);
        car.Engine.StartAtOnce();
        (DrivingAction Action, Func<float> Seen)[] keys =
        [
            (DrivingAction.SteerRight, () => drawn.Wheels[0].Steer),
            (DrivingAction.Brake, () => car.Lights.IsBraking ? 1 : 0),
        ];

        foreach (var (action, seen) in keys)
        {
            for (int phase = 0; phase < Phases; phase++)
            {
                host.StepFor(1);
                host.StepUntil(() => host.Time.Frame % Phases == phase);
                Assert.Equal(0, seen());

                var key = DrivingBinding.Of(action).Key;
                input.Later(() => input.KeyDown(key));
                host.Step();
                host.Step();
                host.Get<PictureModule>().PlaceObjects();
                Assert.True(seen() > 0, $"{action} doesn't show in phase {phase}.");
                input.Later(() => input.KeyUp(key));
            }
        }
    }
}
