/*
 * Measures the way from the start of the process to the garage, on to the city, back, and to the
 * city again. Follow wraps each stretch: it reads the counters, steps the game at screen pace
 * until the task is done, and prints the differences. Mark reports work that runs beside these
 * stretches, whenever it is done. Load uses the usual cache folder and FirstLoad an empty one;
 * nothing else differs.
 */
using System.Diagnostics;
using System.Runtime;
using Movaria.Engine.Window;
using Movaria.Game.City;
using Movaria.Game.FreeRide;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>
/// What a player waits for who drives off the moment the garage is there, on the real clock: "load" with what earlier
/// starts have kept. The world's draw calls go out empty; uploads and shaders are real.
/// </summary>
internal class Load : WorstCase
{
    private static readonly TimeSpan FrameLength = TimeSpan.FromSeconds(1 / 60.0);

    public override void Run(Meter meter) => Measure(meter, Folders.Cache);

    protected static void Measure(Meter meter, string cacheFolder)
    {
        RuntimeTuning.CompileAhead(cacheFolder, "bench");
        using var game = Meter.CreateGame(cacheFolder);
        game.Dispatcher.IsInLockstep = false;
        using var drawn = game.Get<Display>().PictureWanted.Take();
        using var unmixed = game.Get<SoundModule>().Recorder?.Suspended.Take();
        using var process = Process.GetCurrentProcess();
        // Times that count from here include the runtime's own start, before any of this code ran.
        var started = process.StartTime;
        var steps = new StepTimes(game.Log);

        var start = new StartOpening().Open(game);
        HeadStart.Begin(game).Forget();
        while (!LoadingScreenController.IsShowing && !start.IsCompleted)
            game.Step();
        // The loop ends as soon as the loading screen is showing, and this step is there to draw
        // it.
        game.Step();
        meter.Print("first-picture", (DateTime.Now - started).TotalSeconds, "s");
        meter.Print("first-picture.cpu.main-thread", ThreadTime.Milliseconds / 1000, "s");
        meter.Print("first-picture.compiling", JitInfo.GetCompilationTime(currentThread: true).TotalSeconds, "s");
        // Only now, so that the first picture is still measured with real drawing.
        game.Get<Renderer>().MeasureCpuOnly = true;
        Mark("process-to-surfaces", game.Get<RendererMaker>().Prepare()).Forget();
        Mark("process-to-map", game.Get<MapMaker>().Get(LevelManager.DEFAULT_MAP_NAME, isAhead: true)).Forget();
        // This task has been running since before the first picture, so the stretch covers only
        // what is left of it.
        Follow("start", () => start);
        meter.Print("process-to-garage", (DateTime.Now - started).TotalSeconds, "s");
        Follow("garage-to-city", () => new FreeRideOpening().Open(game));
        meter.Print("process-to-city", (DateTime.Now - started).TotalSeconds, "s");
        Follow("city-to-garage", () => new GarageOpening().Open(game));
        Follow("city-again", () => new FreeRideOpening().Open(game));
        meter.Memory();

        async Task Mark(string name, Task beside)
        {
            // The line is printed when the work ends, which may be in the middle of a later
            // stretch.
            await beside;
            meter.Print(name, (DateTime.Now - started).TotalSeconds, "s");
        }

        // Takes a function and not a task, so that what runs as soon as the task is created falls
        // between the two readings of the counters.
        void Follow(string name, Func<Task> begin)
        {
            var whole = Stopwatch.StartNew();
            // These counters run on for the whole process, so each stretch is the difference
            // between two readings.
            var (main, all) = (ThreadTime.Milliseconds, Environment.CpuUsage.TotalTime);
            var (compiling, pauses) = (JitInfo.GetCompilationTime(currentThread: true), GC.GetTotalPauseDuration());
            var longest = StepInRealTime(game, begin());
            meter.Print(name, whole.Elapsed.TotalSeconds, "s");
            meter.Print($"{name}.longest-frame", longest.TotalMilliseconds, "ms");
            meter.Print($"{name}.cpu.main-thread", (ThreadTime.Milliseconds - main) / 1000, "s");
            meter.Print($"{name}.cpu.all-threads", (Environment.CpuUsage.TotalTime - all).TotalSeconds, "s");
            meter.Print($"{name}.compiling", (JitInfo.GetCompilationTime(currentThread: true) - compiling).TotalSeconds, "s");
            meter.Print($"{name}.collector-pauses", (GC.GetTotalPauseDuration() - pauses).TotalSeconds, "s");
            steps.PrintCostly(meter, name);
        }
    }

    /// <summary>At the pace of a 60 Hz screen, because steps and fades count frames, unless the game hurries. Answers the longest frame.</summary>
    private static TimeSpan StepInRealTime(GameHost game, Task load)
    {
        // The first step has no frame before it and is given the length of an ideal one.
        TimeSpan last = FrameLength,
            longest = default;
        while (!load.IsCompleted)
        {
            var frame = Stopwatch.StartNew();
            game.Step((float)last.TotalSeconds);
            // A game in a hurry gets only a short rest; otherwise the frame is filled up to 1/60
            // s.
            if (game.IsHurried)
                Thread.Sleep(1);
            else if (FrameLength - frame.Elapsed is { Ticks: > 0 } left)
                Thread.Sleep(left);
            // Includes the sleep, so an unhurried frame with 5 ms of work counts as about 16.7 ms.
            // If the load is already done, the answer is zero.
            last = frame.Elapsed;
            if (last > longest)
                longest = last;
        }

        game.Finish(load);
        return longest;
    }
}

/// <summary>The very first start, with nothing kept. Run it in a process of its own.</summary>
internal sealed class FirstLoad : Load
{
    public override void Run(Meter meter)
    {
        // A fresh folder for each run, removed even if the measurement throws.
        var cache = Directory.CreateTempSubdirectory("movaria-");
        try
        {
            Measure(meter, cache.FullName);
        }
        finally
        {
            cache.Delete(recursive: true);
        }
    }
}
