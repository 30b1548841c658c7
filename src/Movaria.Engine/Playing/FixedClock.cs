using System.Diagnostics;

namespace Movaria.Engine.Playing;

/// <summary>Moves a game on in frames of one length, as fast as the machine can: for plays, tests and the benchmark.</summary>
public static class FixedClock
{
    // Other threads work in real time. Frames wait for them a little, or limits of seconds would pass in a blink.
    private static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(100);

    // Only work that hangs takes so long, however slow the machine is.
    private static readonly TimeSpan LongestWork = TimeSpan.FromMinutes(5);

    public static void StepPatiently(this GameHost game, float seconds = 1 / 60f)
    {
        game.Step(seconds);
        if (game.Dispatcher.IsInLockstep)
        {
            game.Dispatcher.CatchUp(LongestWork);
            return;
        }

        long start = Stopwatch.GetTimestamp();
        while (game.Dispatcher.HasBackgroundWork && Stopwatch.GetElapsedTime(start) < Patience)
            Thread.Sleep(1);
        if (game.Busy.Any)
            Thread.Sleep(2);
    }

    /// <summary>Steps until something holds; false if it doesn't within so many seconds on the game's clock.</summary>
    public static bool StepUntil(this GameHost game, Func<bool> condition, float atMost = 60)
    {
        for (double end = game.Time.RealNow + atMost; !condition(); game.StepPatiently())
        {
            if (game.Time.RealNow >= end)
                return false;
        }

        return true;
    }

    public static void StepFor(this GameHost game, float seconds) => game.StepUntil(static () => false, seconds);

    /// <summary>Steps until a task of the game has ended, and throws what it has thrown.</summary>
    public static void Finish(this GameHost game, Task task, float atMost = 120)
    {
        if (!game.StepUntil(() => task.IsCompleted, atMost))
            throw new TimeoutException($"Not finished after {atMost} s.");
        task.GetAwaiter().GetResult();
    }
}
