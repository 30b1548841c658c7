using System.Diagnostics;
using System.Globalization;
using Movaria.Engine.Window;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud.Hints;
using Movaria.Game.Startup;

namespace Movaria.Bench;

/// <summary>Measures, and prints one line of <c>name value unit</c> for each figure.</summary>
internal sealed class Meter(string caseName)
{
    /// <summary>The real game, not yet started, for a new player. It is in lockstep, as in a play.</summary>
    public static GameHost CreateGame(string? cacheFolder = null, DisplayKind display = DisplayKind.Offscreen) =>
        GameSetup.Create(
            new GameOptions
            {
                Display = display,
                CacheFolder = cacheFolder ?? Folders.Cache,
                IsScripted = true,
            }
        );

    /// <summary>
    /// The game at the start of a drive, as for a player who has come through the menus and knows the keys: the
    /// interface has had its idle frames to rehearse in, and the hints of the first two drives are over.
    /// </summary>
    public static GameHost StartDrive(Opening opening, DisplayKind display = DisplayKind.Offscreen)
    {
        var game = CreateGame(display: display);
        foreach (var action in Enum.GetValues<DrivingAction>())
            game.Get<Preferences>().Set(FirstSteps.PreferenceKeyOf(action), 0);
        // In a window each frame of the way there would be drawn.
        using var covered = game.Get<PictureModule>().Covered.Take();
        game.Finish(opening.Open(game));
        using (game.Time.Pause(default))
        using (game.Get<Display>().PictureWanted.Take())
            game.StepFor(2);
        return game;
    }

    public void Print(string name, double value, string unit) =>
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{caseName}.{name} {value:0.###} {unit}"));

    /// <summary>
    /// Steps and draws so many frames, and prints what they cost the main thread: in all, by the clock and in processor
    /// time, and by phase, by the clock.
    /// </summary>
    public void Frames(GameHost game, int count, string name = "frame", Action? eachFrame = null)
    {
        using var drawn = game.Get<Display>().PictureWanted.Take();
        using var unmixed = game.Get<SoundModule>().Recorder?.Suspended.Take();
        // A real game has done this on another thread.
        game.Get<SoundModule>().Library.PreloadAll();
        // A real frame waits for no background work.
        bool wasInLockstep = game.Dispatcher.IsInLockstep;
        game.Dispatcher.IsInLockstep = false;
        var (milliseconds, cpu) = (new double[count], new double[count]);
        var profile = game.Profile = new FrameProfile();
        int littering = 0;
        long garbage = 0,
            elsewhere = -GarbageOfOtherThreads();
        var pauses = GC.GetTotalPauseDuration();
        for (int frame = 0; frame < count; frame++)
        {
            eachFrame?.Invoke();
            double cpuStart = ThreadTime.Milliseconds;
            long bytes = GC.GetAllocatedBytesForCurrentThread(),
                start = Stopwatch.GetTimestamp();
            game.Step();
            milliseconds[frame] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            cpu[frame] = ThreadTime.Milliseconds - cpuStart;
            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            garbage += bytes;
            littering += Math.Sign(bytes);
        }

        elsewhere += GarbageOfOtherThreads();
        (game.Profile, game.Dispatcher.IsInLockstep) = (null, wasInLockstep);
        Array.Sort(cpu);
        Array.Sort(milliseconds);
        Print($"{name}.median", milliseconds[count / 2], "ms");
        Print($"{name}.longest", milliseconds[^1], "ms");
        Print($"{name}.cpu.median", cpu[count / 2], "ms");
        Print($"{name}.cpu.longest", cpu[^1], "ms");
        Print($"{name}.collector-pauses", (GC.GetTotalPauseDuration() - pauses).TotalMilliseconds, "ms");
        foreach (var (phase, total) in profile.Phases.Where(phase => phase.Total.TotalMilliseconds / count >= 0.005))
            Print($"{name}.{phase}", total.TotalMilliseconds / count, "ms");
        foreach (var (phase, time) in profile.Longest.Where(phase => phase.Time.TotalMilliseconds >= 10))
            Print($"{name}.longest.{phase}", time.TotalMilliseconds, "ms");
        Print($"{name}.garbage", garbage / (double)count, "B");
        Print($"{name}.garbage.in-all", garbage, "B");
        Print($"{name}.garbage.frames-with-any", 100.0 * littering / count, "%");
        Print($"{name}.garbage.other-threads", elsewhere / (double)count, "B");
        foreach (var (phase, bytes) in profile.Garbage.Where(phase => phase.Bytes > 0))
            Print($"{name}.garbage.{phase}", bytes / (double)count, "B");
    }

    public void Memory(string name = "memory")
    {
        Print($"{name}.managed", GC.GetTotalMemory(forceFullCollection: true) >> 20, "MB");
        Print($"{name}.heap", GC.GetGCMemoryInfo().TotalCommittedBytes >> 20, "MB");
        Print($"{name}.process", Environment.WorkingSet >> 20, "MB");
    }

    private static long GarbageOfOtherThreads() => GC.GetTotalAllocatedBytes(precise: true) - GC.GetAllocatedBytesForCurrentThread();
}
