using System.Diagnostics;
using System.Runtime;
using Movaria.Engine.Window;
using Movaria.Game.City;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>
/// What a player waits for, on the real clock: "load" with what earlier starts have kept. The world's draw calls go out
/// empty; uploads and shaders are real.
/// </summary>
internal class Load : WorstCase
{
    public override void Run(Meter meter) => Measure(meter, Folders.Cache);

    protected static void Measure(Meter meter, string cacheFolder)
    {
        RuntimeTuning.CompileAhead(cacheFolder, "bench");
        using var game = Meter.CreateGame(cacheFolder);
        using var drawn = game.Get<Display>().PictureWanted.Take();
        using var unmixed = game.Get<SoundModule>().Recorder?.Suspended.Take();
        using var process = Process.GetCurrentProcess();
        var started = process.StartTime;

        var start = new StartOpening().Open(game);
        while (!LoadingScreenController.IsShowing && !start.IsCompleted)
            game.Step();
        game.Step();
        meter.Print("first-picture", (DateTime.Now - started).TotalSeconds, "s");
        game.Get<Renderer>().MeasureCpuOnly = true;
        Follow(meter, game, "start", start);
        meter.Print("process-to-garage", (DateTime.Now - started).TotalSeconds, "s");

        // In a window this happens behind the menus; a player who is quicker waits for the rest of it.
        Follow(meter, game, "making-the-city", game.Get<MapMaker>().Get(LevelManager.DEFAULT_MAP_NAME));
        Follow(meter, game, "garage-to-city", new FreeRideOpening().Open(game));
        meter.Print("process-to-city", (DateTime.Now - started).TotalSeconds, "s");
        Follow(meter, game, "city-to-garage", new GarageOpening().Open(game));
        Follow(meter, game, "city-again", new FreeRideOpening().Open(game));
        meter.Memory();
    }

    // The frames keep the pace of a 60 Hz screen, because steps and fades count them.
    private static void Follow(Meter meter, GameHost game, string name, Task load)
    {
        var frameLength = TimeSpan.FromSeconds(1 / 60.0);
        var whole = Stopwatch.StartNew();
        var (main, all, compiling) = (ThreadTime.Milliseconds, Environment.CpuUsage.TotalTime, JitInfo.GetCompilationTime(currentThread: true));
        TimeSpan last = frameLength,
            longest = default;
        while (!load.IsCompleted)
        {
            var frame = Stopwatch.StartNew();
            game.Step((float)last.TotalSeconds);
            if (frameLength - frame.Elapsed is { Ticks: > 0 } left)
                Thread.Sleep(left);
            last = frame.Elapsed;
            if (last > longest)
                longest = last;
        }

        game.Finish(load);
        meter.Print(name, whole.Elapsed.TotalSeconds, "s");
        meter.Print($"{name}.longest-frame", longest.TotalMilliseconds, "ms");
        meter.Print($"{name}.cpu.main-thread", (ThreadTime.Milliseconds - main) / 1000, "s");
        meter.Print($"{name}.cpu.all-threads", (Environment.CpuUsage.TotalTime - all).TotalSeconds, "s");
        meter.Print($"{name}.compiling", (JitInfo.GetCompilationTime(currentThread: true) - compiling).TotalSeconds, "s");
    }
}

/// <summary>The very first start, with nothing kept. Run it in a process of its own.</summary>
internal sealed class FirstLoad : Load
{
    public override void Run(Meter meter)
    {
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
