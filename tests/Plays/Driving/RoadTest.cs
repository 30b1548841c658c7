/*
 * Puts one car after another on the proving ground, measures sprint, braking, slalom, kerb, hill
 * and corner, and holds each result against the ranges in that car's row of the table. For each
 * car a sprint with the keys at three picture rates comes first, because TestDriver then makes
 * itself the car's input source. The proving ground is opened once more before the gear shifts,
 * which go through the player's keys again. Results reach the report through player.Check.
 */
using Movaria.Game;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Options;

namespace Movaria.Plays.Driving;

/// <summary>One car of each kind on the proving ground, held against what real cars of its class reach.</summary>
internal sealed class RoadTest : Play
{
    /// <summary>
    /// The first row is also the car for the gear shifts, whose limits of 70 and 65 km/h are fixed
    /// in the code, so reordering the rows changes what those checks measure.
    /// </summary>
    private static readonly Tested[] Cars =
    [
        new("tumble", SprintTo: 100, Sprint: (7.5f, 10.5f), BrakeFrom: 100, Stop: (34, 41), SlalomKmh: 52, Grip: (0.8f, 0.95f)),
        new("sarissa", SprintTo: 100, Sprint: (3.2f, 4.6f), BrakeFrom: 100, Stop: (30, 36), SlalomKmh: 54, Grip: (0.95f, 1.15f)),
        new("fell", SprintTo: 100, Sprint: (6.5f, 9.5f), BrakeFrom: 100, Stop: (35, 42), SlalomKmh: 46, Grip: (0.72f, 0.87f)),
        new("parcel", SprintTo: 100, Sprint: (10.5f, 15), BrakeFrom: 100, Stop: (38, 46), SlalomKmh: 42, Grip: (0.6f, 0.78f)),
        new("metroline", SprintTo: 60, Sprint: (11, 22), BrakeFrom: 80, Stop: (32, 48), SlalomKmh: 20, Grip: (0.38f, 0.58f)),
    ];

    public override float TimeLimit => 900;

    public override async Task Run(Player player)
    {
        foreach (var tested in Cars)
        {
            await new ProvingGround { Car = tested.Id }.Open(player.Game);
            await SprintAtEachPictureRate(player, tested.Id);
            await Test(player, tested);
        }

        await new ProvingGround { Car = Cars[0].Id }.Open(player.Game);
        await player.GetReadyToDrive();
        await ShiftWithoutClutch(player);
        await ShiftWithClutch(player);
    }

    /// <summary>With the keys: the length of a frame may change when a key is noticed, and nothing else.</summary>
    private static async Task SprintAtEachPictureRate(Player player, string id)
    {
        await player.GetReadyToDrive();
        var (car, time, seconds) = (player.Car, player.Game.Time, new List<double>());
        foreach (int rate in (int[])[30, 144, 60])
        {
            // The loop leaves the last rate, 60, set for the manoeuvres that follow.
            player.FrameSeconds = 1f / rate;
            car.Teleport(Pose.Origin);
            await player.Wait(2);
            double start = time.Now;
            player.Hold(Key.W);
            await Wait.Until(() => car.SpeedKmh >= 50, atMost: 20);
            player.Release(Key.W);
            seconds.Add(time.Now - start);
        }

        // A key noticed one picture late costs up to 0.033 s at 30 pictures and 0.007 s at 144, so
        // a spread below 0.1 s leaves room for that but not for a different pull.
        player.Check(
            $"{id}: 0-50 km/h at 30, 144 and 60 pictures: {string.Join(", ", seconds.Select(s => $"{s:0.00} s"))}",
            seconds.Max() - seconds.Min() < 0.1
        );
    }

    private static async Task ShiftWithoutClutch(Player player)
    {
        var car = player.Car;
        await player.Press(DrivingAction.SelectManual);
        await player.Press(DrivingAction.Throttle, seconds: 5);
        // High revs after five seconds of throttle show that the gearbox has not shifted up by
        // itself.
        player.Check($"in M it stays in first gear ({car.SpeedKmh:0} km/h)", car.Transmission.Gear == 1 && car.Engine.Rpm > 0.8f * car.Engine.MaxRpm);
        await player.Press(DrivingAction.ShiftUp);
        await player.Press(DrivingAction.Throttle, seconds: 4);
        player.Check($"and pulls on in second ({car.SpeedKmh:0} km/h)", car.Transmission.Gear == 2 && car.SpeedKmh > 70);
        await player.Stop();
    }

    private static async Task ShiftWithClutch(Player player)
    {
        var car = player.Car;
        player.Game.Get<Messenger>().Publish(Topics.Settings.CONTROLLER_SCHEME, (int)ControlsType.ManualGearbox);
        foreach (var gear in (DrivingAction[])[DrivingAction.Gear1, DrivingAction.Gear2, DrivingAction.Gear3])
        {
            // The clutch goes down before the gear key and comes up before the throttle.
            player.Hold(DrivingAction.Clutch);
            await player.Wait(0.3f);
            await player.Press(gear);
            player.Release(DrivingAction.Clutch);
            await player.Press(DrivingAction.Throttle, seconds: 3);
        }

        player.Check($"with the clutch it goes through three gears ({car.SpeedKmh:0} km/h)", car.Transmission.Gear == 3 && car.SpeedKmh > 65);
        await player.Stop();
        player.Check("and doesn't stall at a stop in gear", car.Engine.IsRunning);
    }

    private static async Task Test(Player player, Tested like)
    {
        var driver = new TestDriver(player, player.Car);
        int knocks = 0;
        player.Car.Collided += _ => knocks++;

        Within($"0-{like.SprintTo} km/h in s", await driver.Sprint(like.SprintTo), like.Sprint);
        Within($"{like.BrakeFrom}-0 km/h in m", await Watched(driver.Brake(like.BrakeFrom), "braking", after: 1), like.Stop);
        // The picture is taken about 94 m along at whatever speed: 340 / 52 is 6.5 s, at 14.4 m/s.
        Within(
            $"cones missed at {like.SlalomKmh} km/h",
            await Watched(driver.Slalom(like.SlalomKmh), "slalom", after: 340f / like.SlalomKmh),
            (0, 0)
        );
        // ClimbKerb answers 0 for a car that isn't on top, which falls below the range.
        Within("km/h left of 15 on a kerb", await driver.ClimbKerb(15), (11, 19));
        var (rollBack, kmh) = await driver.StartOnHill();
        // The throttle stays at zero for the first half second, so this is how far the car slips
        // before it pulls.
        Within("m rolled back on the hill", rollBack, (0, 0.15f));
        Within("km/h up the hill after 5 s", kmh, (5, 120));
        // Cornering speed grows with the root of the grip, so a grip of 0.8 starts at 76 km/h and
        // the driver speeds up from there.
        Within("g in the fast corner", await Watched(driver.Corner(85 * MathF.Sqrt(like.Grip.From)), "corner", after: 4), like.Grip);
        // Roll and knocks add up over the manoeuvres, so they are read last.
        Within("degrees of roll at most", driver.WorstRoll, (1, 9));
        Within("knocks", knocks, (0, 0));

        void Within(string what, float value, (float From, float To) range) =>
            player.Check($"{like.Id}: {what}: {value:0.##} ({range.From} to {range.To})", value >= range.From && value <= range.To);

        // The manoeuvre has already started when its task is handed in, so it goes on during the
        // wait and the picture.
        async Task<T> Watched<T>(Task<T> manoeuvre, string name, float after)
        {
            await player.Wait(after);
            await player.Picture($"{like.Id}-{name}");
            return await manoeuvre;
        }
    }

    /// <summary>
    /// Sprint is in seconds, Stop in metres and Grip in g.
    /// </summary>
    private sealed record Tested(
        string Id,
        float SprintTo,
        (float From, float To) Sprint,
        float BrakeFrom,
        (float From, float To) Stop,
        float SlalomKmh,
        (float From, float To) Grip
    );
}
