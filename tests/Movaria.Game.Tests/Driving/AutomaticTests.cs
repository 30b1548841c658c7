using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Game.Tests.Driving;

public sealed class AutomaticTests
{
    [Theory]
    [InlineData("tumble", 0, 30)]
    [InlineData("tumble", 0, 50)]
    [InlineData("tumble", 1, 50)]
    [InlineData("metroline", 0, 50)]
    public void A_held_key_shifts_down_once_taps_shift_nothing_and_the_brake_never_shifts_up(string id, int mode, int kmh)
    {
        using var game = new StartedGame(new ProvingGround { Car = id });
        var (host, car) = (game.Host, LevelManager.Instance.PlayerCar!);
        car.Engine.StartAtOnce();
        car.DriveModes.Index = mode;
        car.Teleport(Pose.Origin, kmh / 3.6f);
        host.StepFor(0.1f);
        car.CruiseControl.IsOn = true;
        host.StepFor(6);
        car.CruiseControl.IsOn = false;

        foreach (float tap in (float[])[0.3f, 0.3f, 0.3f, 0.7f, 0.7f])
        {
            Assert.Single(GearsWhile(Key.W, tap));
            host.StepFor(0.5f);
        }

        var held = GearsWhile(Key.W, 2.2f);
        Assert.True(held is [var before, var after] && after < before, string.Join(", ", held));
        var braking = GearsWhile(Key.S, 1);
        Assert.Equal(braking.OrderDescending(), braking);

        List<int> GearsWhile(Key key, float seconds)
        {
            var input = host.Get<InputModule>();
            input.KeyDown(key);
            var gears = new List<int> { car.State.Gear };
            host.StepUntil(
                () =>
                {
                    if (gears[^1] != car.State.Gear)
                        gears.Add(car.State.Gear);
                    return false;
                },
                seconds
            );
            input.KeyUp(key);
            return gears;
        }
    }
}
