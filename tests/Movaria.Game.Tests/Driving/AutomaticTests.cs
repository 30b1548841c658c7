using Movaria.Game.Driving;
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
        var (host, car) = (game.Host, Start(mode, kmh));
        host.StepFor(0.1f);
        car.CruiseControl.IsOn = true;
        host.StepFor(6);
        car.CruiseControl.IsOn = false;

        foreach (float tap in (float[])[0.3f, 0.3f, 0.3f, 0.7f, 0.7f])
        {
            Assert.Single(GearsWhile(host, tap, Key.W));
            host.StepFor(0.5f);
        }

        var held = GearsWhile(host, 2.2f, Key.W);
        Assert.True(held is [var before, var after] && after < before, string.Join(", ", held));
        var braking = GearsWhile(host, 1, Key.S);
        Assert.Equal(braking.OrderDescending(), braking);
    }

    [Theory]
    [InlineData("skim", 0, null, 1)]
    [InlineData("skim", 0, Key.D, 0)]
    [InlineData("skim", 1, null, 0)]
    [InlineData("tumble", 0, null, 1)]
    [InlineData("tumble", 1, null, 0)]
    public void Who_lifts_for_a_bend_keeps_his_gear_and_who_goes_on_rolling_gets_another_one_at_once(string id, int mode, Key? steering, int shifts)
    {
        using var game = new StartedGame(new ProvingGround { Car = id });
        var (host, car) = (game.Host, Start(mode, kmh: 60));
        GearsWhile(host, 4, Key.W);
        Assert.Single(GearsWhile(host, 0.8f));
        Assert.Equal(shifts, GearsWhile(host, 1.7f, steering).Count - 1);
    }

    [Theory]
    [InlineData("tumble", 50)]
    [InlineData("sarissa", 120)]
    public void In_SPORT_a_touch_of_the_brake_shifts_nothing_and_braking_for_a_bend_shifts_down(string id, int kmh)
    {
        using var game = new StartedGame(new ProvingGround { Car = id });
        var host = game.Host;
        Start(mode: 1, kmh);
        host.StepFor(3.5f);
        Assert.Single(GearsWhile(host, 0.15f, Key.S));
        Assert.Single(GearsWhile(host, 2));
        Assert.NotEmpty(GearsWhile(host, 1, Key.S).Skip(1));
    }

    private static VehicleController Start(int mode, int kmh)
    {
        var car = LevelManager.Instance.PlayerCar!;
        car.Engine.StartAtOnce();
        car.DriveModes.Index = mode;
        car.Teleport(Pose.Origin, kmh / 3.6f);
        return car;
    }

    /// <summary>The gear at the beginning, and each one that came after it.</summary>
    private static List<int> GearsWhile(GameHost host, float seconds, Key? key = null)
    {
        var input = host.Get<InputModule>();
        var car = LevelManager.Instance.PlayerCar!;
        if (key is { } pressed)
            input.KeyDown(pressed);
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
        if (key is { } released)
            input.KeyUp(released);
        return gears;
    }
}
