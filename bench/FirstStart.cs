/*
 * Plays a new player's start with an empty cache folder, pressing Enter again and again until the
 * opening is done and the driving keys respond. Each game step gets the real length of the frame
 * before it, so game time follows the clock. FirstStart does this offscreen and reports times;
 * FirstDrive uses a window, stays at the wheel for a while and reports peak memory.
 */
using System.Diagnostics;
using Movaria.Engine.Window;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>
/// From the first picture to the wheel, for a new player who presses at once and on a machine that has kept nothing yet. Run it in a
/// process of its own.
/// </summary>
internal class FirstStart : WorstCase
{
    private const double SecondsBetweenPresses = 0.4;

    private static readonly TimeSpan FrameLength = TimeSpan.FromSeconds(1 / 60.0);

    public override void Run(Meter meter) => Measure(meter, DisplayKind.Offscreen);

    /// <summary>
    /// Owns the temporary cache folder: it is deleted even when the run throws, and only after the
    /// inner method has disposed of the game.
    /// </summary>
    protected static void Measure(Meter meter, DisplayKind display, double secondsAtWheel = 0)
    {
        var cache = Directory.CreateTempSubdirectory("movaria-");
        try
        {
            Measure(meter, cache.FullName, display, secondsAtWheel);
        }
        finally
        {
            cache.Delete(recursive: true);
        }
    }

    private static void Measure(Meter meter, string cacheFolder, DisplayKind display, double secondsAtWheel)
    {
        RuntimeTuning.CompileAhead(cacheFolder, "bench");
        using var game = GameSetup.Create(
            new GameOptions
            {
                Display = display,
                CacheFolder = cacheFolder,
                IsScripted = true,
                GreetsPlayer = true,
            }
        );
        game.Dispatcher.IsInLockstep = false;
        using var drawn = game.Get<Display>().PictureWanted.Take();
        // There may be no recorder; using accepts null and then does nothing at the end.
        using var unmixed = game.Get<SoundModule>().Recorder?.Suspended.Take();
        var start = new StartOpening().Open(game);
        HeadStart.Begin(game).Forget();
        // The first picture is stepped before the clock starts and before the renderer is told to
        // measure the CPU only.
        game.Step();
        game.Get<Renderer>().MeasureCpuOnly = display == DisplayKind.Offscreen;

        var (clock, last, input, keys) = (Stopwatch.StartNew(), FrameLength, game.Get<InputModule>(), game.Get<DrivingKeys>());
        double nextPress = 0;
        string seen = "";
        // A finished opening isn't enough: the player is at the wheel only once the keys are no
        // longer silent.
        while (!start.IsCompleted || keys.IsSilent)
        {
            var frame = Stopwatch.StartNew();
            if (clock.Elapsed.TotalSeconds >= nextPress)
            {
                nextPress = clock.Elapsed.TotalSeconds + SecondsBetweenPresses;
                // The key stays down between presses, so it has to come up first for the next
                // press to count as a new one.
                input.KeyUp(Key.Enter);
                input.KeyDown(Key.Enter);
            }

            game.Step((float)last.TotalSeconds);
            string now =
                GameStateManager.InstanceOrNull is null ? "intro"
                : SceneLoaderManager.IsRunning ? "load"
                : "pages";
            // Prints the moment a phase begins, the first one included, because seen starts out
            // empty.
            if (now != seen)
                meter.Print($"until-{seen = now}", clock.Elapsed.TotalSeconds, "s");
            if (FrameLength - frame.Elapsed is { Ticks: > 0 } left)
                Thread.Sleep(left);
            // Taken after the sleep, so it is the whole frame and not just the work in it.
            last = frame.Elapsed;
        }

        meter.Print("first-picture-to-wheel", clock.Elapsed.TotalSeconds, "s");
        meter.Print("cpu.all-threads", Environment.CpuUsage.TotalTime.TotalSeconds, "s");
        // With 0 seconds the loop doesn't run at all. Otherwise it steps without pausing.
        for (double end = clock.Elapsed.TotalSeconds + secondsAtWheel; clock.Elapsed.TotalSeconds < end; )
        {
            var frame = Stopwatch.StartNew();
            game.Step((float)last.TotalSeconds);
            last = frame.Elapsed;
        }
    }
}

/// <summary>The most memory that the same way takes, as the system counts it: in a real window, with the graphics driver at work.</summary>
internal sealed class FirstDrive : FirstStart
{
    /// <summary>By then the people in the streets have been made, too.</summary>
    private const double SecondsAtWheel = 40;

    public override void Run(Meter meter)
    {
        Measure(meter, DisplayKind.Window, SecondsAtWheel);
        using var process = Process.GetCurrentProcess();
        // The peak belongs to the whole process, so anything run earlier in it would count too.
        // The shift turns bytes into units of 1,048,576.
        meter.Print("memory.peak", process.PeakWorkingSet64 >> 20, "MB");
    }
}
