/*
 * Measures the game in a real window against the real clock, in the garage menu and on the street.
 * The Run overrides open a scene, get a player ready to drive where one is needed, and hand the
 * driver's Step to the shared Measure as the work of each frame. Measure runs a warm-up and then
 * the counted seconds through the private Run, which returns the length of each frame. The look is
 * a setting on the shared quality manager, so it has to be applied before Measure is called.
 */
using System.Diagnostics;
using Movaria.Engine.Window;
using Movaria.Game.Cameras;
using Movaria.Game.City;
using Movaria.Game.Cockpit;
using Movaria.Game.Driving;
using Movaria.Game.FreeRide;
using Movaria.Game.Options.Quality;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Plays.Driving;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>
/// What a player gets: the game in a real window, in real time, with the graphics driver doing all its work, and with the
/// settings of a first start, in both looks. Without a screen start it under <c>xvfb-run</c>.
/// </summary>
internal class Window : WorstCase
{
    /// <summary>
    /// Each call of Measure takes about 15 seconds, so the two looks of one scene take about 30.
    /// </summary>
    private const int Seconds = 12,
        SecondsToWarmUp = 3;

    public override void Run(Meter meter)
    {
        using (var game = Meter.CreateGame(display: DisplayKind.Window))
        {
            using (game.Get<PictureModule>().Covered.Take())
                game.Finish(new GarageOpening().Open(game));
            MeasureLooks(meter, game, "menu", () => { });
        }

        using (var game = Meter.StartDrive(new FreeRideOpening(), DisplayKind.Window))
        {
            var player = new Player(game, new PlayReport(TextWriter.Null), "bench", pictureFolder: null);
            // The player can get ready only once the placer exists and says that it is ready,
            // hence the wait before GetReadyToDrive.
            game.StepUntil(() => game.World.Find<CharacterPlacer>() is { IsReady: true }, atMost: 120);
            game.Finish(player.GetReadyToDrive());
            // One tour serves both scenes: the cockpit figures go on from where the street figures
            // stopped, and the four measurements take about a minute of driving together.
            var driver = player.Tour(metres: 3000);
            MeasureLooks(meter, game, "street", driver.Step);
            CameraData.Instance.SetCameraMode(CameraMode.Interior);
            MeasureLooks(meter, game, "cockpit", driver.Step);
            meter.Memory();
        }
    }

    private static void MeasureLooks(Meter meter, GameHost game, string name, Action eachFrame)
    {
        var quality = QualitySettingsManager.InitGO();
        // Remembered because the loop ends on the full look; the caller gets back the look it had,
        // so the next scene starts from the same setting.
        bool isPlain = quality.IsPlain;
        foreach (bool plain in (bool[])[true, false])
        {
            quality.IsPlain = plain;
            quality.Apply();
            Measure(meter, game, $"{name}.{(plain ? "plain" : "full")}", eachFrame);
        }

        quality.IsPlain = isPlain;
        quality.Apply();
    }

    protected static void Measure(Meter meter, GameHost game, string name, Action eachFrame)
    {
        // Held until the method returns, through warm-up and measurement. Without a recorder this
        // is null, which a using declaration accepts.
        using var unmixed = game.Get<SoundModule>().Recorder?.Suspended.Take();
        game.Get<SoundModule>().Library.PreloadAll();
        // Switched off only while frames follow the real clock. It is switched on again at the
        // end, so that whatever the caller finishes or steps next runs in lockstep.
        game.Dispatcher.IsInLockstep = false;
        // The frames of the warm-up are thrown away, and the starting values below are read only
        // after it, so that first-time work doesn't count.
        Run(game, SecondsToWarmUp, eachFrame);

        var renderer = game.Get<Renderer>();
        long vertices = renderer.VerticesDrawn;
        var processor = Environment.CpuUsage.TotalTime;
        double gameTime = game.Time.Now;
        var frames = Run(game, Seconds, eachFrame);
        // The frame lengths add up to the time really spent, which runs a little over the 12
        // seconds because the last frame is always finished.
        double seconds = frames.Sum() / 1000;
        meter.Print($"{name}.frames", frames.Count / seconds, "a second");
        // Of 720 frames this takes index 712 in rising order, so only the 7 after it can be
        // slower.
        meter.Print($"{name}.99-of-100-frames", frames.Order().ElementAt(frames.Count * 99 / 100), "ms");
        // Processor time of the whole process, over all its threads, so it can be more than the
        // frame lasted.
        meter.Print($"{name}.processor", (Environment.CpuUsage.TotalTime - processor).TotalMilliseconds / frames.Count, "ms a frame");
        meter.Print($"{name}.vertices", (renderer.VerticesDrawn - vertices) / frames.Count, "a frame");
        // 100 means that game time kept up with the clock; 9 game seconds in 12 real ones give 75.
        meter.Print($"{name}.speed", 100 * (game.Time.Now - gameTime) / seconds, "% of real time");
        game.Dispatcher.IsInLockstep = true;
    }

    /// <summary>As long as real seconds last; returns the milliseconds of each frame.</summary>
    private static List<double> Run(GameHost game, float seconds, Action eachFrame)
    {
        var frames = new List<double>(10_000);
        long start = Stopwatch.GetTimestamp(),
            last = start;
        // A frame's length is known only when it is over, so each step is told the length of the
        // one before. The first gets a sixtieth of a second, which is never listed, because Add
        // runs after the body has put the measured value in its place.
        for (double before = 1000 / 60.0; Stopwatch.GetElapsedTime(start).TotalSeconds < seconds; frames.Add(before))
        {
            eachFrame();
            game.Step((float)(before / 1000));
            long now = Stopwatch.GetTimestamp();
            (before, last) = (Stopwatch.GetElapsedTime(last, now).TotalMilliseconds, now);
        }

        return frames;
    }
}

/// <summary>The street of each map in the plain look, one map after the other. Each drive begins where there is much to see.</summary>
internal sealed class WindowMaps : Window
{
    /// <summary>Among the places where a free ride may begin.</summary>
    private static readonly Dictionary<string, int> DensestStarts = new()
    {
        [LevelManager.DEFAULT_MAP_NAME] = 7,
        ["Chicago"] = 1,
        ["Highway_Europe"] = 3,
        ["Highway_USA"] = 3,
        ["Madrid"] = 5,
        ["Montreal"] = 7,
        ["outsideGermany"] = 3,
        ["outsideUSA"] = 2,
    };

    /// <summary>
    /// The look is set once for all maps, and each map then gets a new player and a new tour.
    /// </summary>
    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new FreeRideOpening(), DisplayKind.Window);
        var quality = QualitySettingsManager.InitGO();
        quality.IsPlain = true;
        quality.Apply();
        foreach (string map in MapsToVisit(game))
        {
            using (game.Get<PictureModule>().Covered.Take())
                game.Finish(new FreeRideOpening { Map = map }.Open(game));
            var player = new Player(game, new PlayReport(TextWriter.Null), "bench", pictureFolder: null);
            game.Finish(player.GetReadyToDrive());
            // A map that isn't in the table gets 0, the first of its starts. The car is put there
            // before the tour begins.
            var start = CityMap.Instance.Places.Starts[DensestStarts.GetValueOrDefault(map)];
            player.PutCar(start.Position, start.Heading);
            Measure(meter, game, map, player.Tour(metres: 3000).Step);
        }
    }
}

/// <summary>What the full look needs of the memory, on a player's way through the garage. "window" keeps the surfaces of both looks.</summary>
internal sealed class FullLook : Window
{
    /// <summary>
    /// The full look is applied before the garage opens and stays on, so the memory printed at the
    /// end is that of one game that went from the menu to the street.
    /// </summary>
    public override void Run(Meter meter)
    {
        using var game = Meter.CreateGame(display: DisplayKind.Window);
        var quality = QualitySettingsManager.InitGO();
        quality.IsPlain = false;
        quality.Apply();
        using (game.Get<PictureModule>().Covered.Take())
            game.Finish(new GarageOpening().Open(game));
        Measure(meter, game, "menu", () => { });
        game.Finish(new FreeRideOpening().Open(game));
        var player = new Player(game, new PlayReport(TextWriter.Null), "bench", pictureFolder: null);
        game.Finish(player.GetReadyToDrive());
        Measure(meter, game, "street", player.Tour(metres: 3000).Step);
        meter.Memory();
    }
}
