/*
 * Plays a race with deliberate mistakes, restarts it and drives it well, then goes on to longer
 * races, free laps and a comparison of frame rates. Messages fill _laps and _cuts while the steps
 * run, and each countdown empties _laps, so that every run counts from zero. A RacingDriver takes
 * over the car as soon as it is created, and the steps mostly wait for what it achieves.
 * MakeMistakes needs the race that WaitForLights has started, and the first Race needs the
 * restart. FindBestTime looks the next day at what these races left behind.
 */
using Movaria.Game;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.Loading;
using Movaria.Game.Races;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Game.Texts;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Races;

/// <summary>An afternoon at the tracks, with all that goes wrong there, and a look at the best times the day after.</summary>
internal sealed class RaceDay : Play
{
    private const string Fast = "sovrin";

    private readonly List<TimeSpan> _laps = [];
    /// <summary>
    /// Unlike _laps it is not emptied by a countdown. MakeMistakes can wait for exactly 1 because
    /// it runs before the other races.
    /// </summary>
    private int _cuts;

    public override float TimeLimit => 3600;

    public override Func<Player, Task> NextDay => FindBestTime;

    public override async Task Run(Player player)
    {
        var messenger = player.Game.Get<Messenger>();
        // Subscribed before the first race opens, so that its countdown and laps are heard as
        // well.
        messenger.Subscribe(Topics.Racing.LAP_COMPLETED, _laps.Add);
        messenger.Subscribe(Topics.Racing.START_COUNTDOWN, _laps.Clear);
        messenger.Subscribe(Topics.Racing.CHECKPOINT_MISSED, () => _cuts++);
        await player.Open<GarageOpening>();
        await player.Click("Singleplayer");
        await player.Click("Race");
        await player.Wait(1);
        await player.Picture("choice");
        await player.Click("LAP_X2");
        await player.Click("Drive");
        await SceneLoaderManager.Settled();
        await WaitForLights(player);
        await MakeMistakes(player);
        await StartAgain(player);

        // A frame lasts 0.05 s from here until CompareFrameRates sets lengths of its own.
        player.FrameSeconds = 1 / 20f;
        await Race(player, laps: 2);
        await player.Picture("result");
        await player.Click("NextMission");
        await SceneLoaderManager.Settled();
        player.Check("the next track follows", LevelManager.Instance.GameStateConfiguration.MapName == SceneNames.RACE_TRACK_02);

        // NextMission has already led to the second track, but opening it again sets the laps and
        // the car for this run.
        foreach (var (map, laps) in ((string, int)[])[(SceneNames.RACE_TRACK_02, 3), (SceneNames.RACE_TRACK_03, 5)])
        {
            await new RaceOpening
            {
                Map = map,
                Laps = laps,
                Car = Fast,
            }.Open(player.Game);
            await Race(player, laps);
        }

        await DriveFreely(player);
        await CompareFrameRates(player);
    }

    private static async Task WaitForLights(Player player)
    {
        var start = player.Car.Transform.Position;
        // The key is down before the lights come on, so the check below shows that the car revs
        // without leaving its place.
        player.Hold(Key.W);
        await player.Until("the lights come on", () => player.Sees("StartLights"));
        await player.Wait(1.4f);
        player.Check(
            $"the car revs ({player.Car.Engine.Rpm:0}) and stands",
            player.Car.Engine.Rpm > 2000 && Vector3.Distance(start, player.Car.Transform.Position) < 0.1f
        );
        await player.Picture("lights");
        await player.Until("the race starts", () => player.Car.Speed > 5, atMost: 4);
        // Let go before MakeMistakes gives the car to a RacingDriver.
        player.Release(Key.W);
    }

    private async Task MakeMistakes(Player player)
    {
        var driver = new RacingDriver(player.Car);
        // The upper bound matters: on a grid just behind the line, Along is close to the full
        // length of the track, and "more than 500" alone would hold at once.
        await player.Until("it has come round a bend", () => driver.Along > 500 && driver.Along < 1000, atMost: 60);

        // The direction runs from 500 m to 480 m, so the car faces against the race.
        player.Car.Teleport(Pose.Facing(driver.Place(500), driver.Place(480) - driver.Place(500)), speed: 25);
        await player.Until("it is warned of the wrong way", () => player.Sees("Toast"), atMost: 2);
        await player.Picture("wrong-way");

        await player.Wait(3);
        player.Car.Teleport(Pose.Facing(driver.Place(2600), driver.Place(2620) - driver.Place(2600)), speed: 20);
        // A driver looks for its car only from 6 m behind to 12 m ahead of its last place. After a
        // jump of some 2000 m a new one is needed, which finds its place on the whole circuit.
        driver = new RacingDriver(player.Car);
        await player.Until("it is told of the cut corner", () => _cuts == 1 && player.Sees("Toast"), atMost: 10);
        await player.Wait(0.4f);
        await player.Picture("cut");
        // Along starts again from 0 at the line, so a small value means that the car has crossed
        // it. Only then does an empty _laps show that the lap was refused.
        await player.Until("it crosses the line", () => driver.Along is > 50 and < 200, atMost: 40);
        player.Check("the lap doesn't count", _laps.Count == 0);
        await player.Press(DrivingAction.Respawn);
        await player.Wait(3.5f);
        driver = new RacingDriver(player.Car);
        // The jump began near 500 m, so a value between 400 and 800 means a return to before the
        // cut, not to 2600 m or the start line.
        player.Check($"a respawn leads back to where it left the track ({driver.Along:0} m)", driver.Along is > 400 and < 800);
    }

    private static async Task StartAgain(Player player)
    {
        await player.Press(Key.Escape);
        await player.Click("Restart");
        await SceneLoaderManager.Settled();
        player.Check("a restart leads back to the grid", player.Car.OnGrid.Any && player.Car.Speed < 0.5f);
    }

    /// <summary>
    /// Expects a race that is ready to be driven, with as many laps as it is told, and sees it
    /// through to the result, the stars and the pay.
    /// </summary>
    private async Task Race(Player player, int laps)
    {
        // Read before the finish, so that the pay shows as a difference: 500 before and a pay of
        // 120 must give 620.
        int money = GameEconomyManager.Instance.GetMoney();
        var driver = new RacingDriver(player.Car);
        // The last lap is left out, as it is recognised by FinalTime. With 2 laps the loop runs
        // once, with 5 it runs four times.
        for (int lap = 1; lap < laps; lap++)
        {
            await player.Until($"lap {lap} is driven", () => _laps.Count == lap && player.Sees("LapTime"), atMost: 300);
            if (lap == 1)
                await player.Picture($"lap-{laps}");
        }

        await player.Until($"{laps} laps end the race", () => player.Sees("FinalTime"), atMost: 300);
        await player.Wait(1.8f);
        await player.Picture($"finish-{laps}");
        await player.UntilFocusOn("NextMission");
        var race = RaceTrackManager.Instance;
        string times = string.Join(", ", _laps.Select(TimeFormatter.Race));
        player.Check($"{times}: {race.GetCachedStarsResult()} stars, {driver.Trouble}", _laps.Count == laps && race.GetCachedStarsResult() == 3);
        player.Check("who drives well damages nothing", !driver.HasKnocked);
        player.Check(
            $"it pays {race.GetCachedTotalMoney()}",
            race.GetCachedTotalMoney() > 0 && GameEconomyManager.Instance.GetMoney() == money + race.GetCachedTotalMoney()
        );
    }

    private async Task DriveFreely(Player player)
    {
        await new RaceOpening { Laps = 0, Car = Fast }.Open(player.Game);
        // Nothing reads this driver, but creating it makes the car go: its constructor enters
        // itself as the car's InputSource.
        _ = new RacingDriver(player.Car);
        await player.Until("free laps are timed", () => _laps.Count == 2, atMost: 300);
        await player.Wait(3);
        player.Check("and never end", !player.Sees("FinalTime") && player.Car.Speed > 10);
        await player.Picture("free");
    }

    private async Task CompareFrameRates(Player player)
    {
        var times = new List<TimeSpan>();
        foreach (int rate in (int[])[30, 60, 144])
        {
            player.FrameSeconds = 1f / rate;
            await new RaceOpening { Laps = 1, Car = Fast }.Open(player.Game);
            _ = new RacingDriver(player.Car);
            await player.Until($"a lap at {rate} frames a second is driven", () => _laps.Count == 1, atMost: 200);
            // The countdown of each opening has emptied _laps, so the first entry belongs to this
            // frame rate.
            times.Add(_laps[0]);
        }

        // The slowest and the fastest lap may lie 0.01 s apart: 61.204, 61.209 and 61.211 s would
        // pass with a spread of 0.007 s.
        player.Check($"at each frame rate it takes as long: {string.Join(", ", times)}", times.Max() - times.Min() <= TimeSpan.FromSeconds(0.01));
    }

    /// <summary>
    /// No race is driven on this day, so the time on the card has to come from the day before.
    /// </summary>
    private static async Task FindBestTime(Player player)
    {
        await player.Open<GarageOpening>();
        await player.Click("Singleplayer");
        await player.Click("Race");
        await player.Until("the best time is on the card", () => player.Sees("BestTime"));
        await player.Picture("best-time");
    }
}
