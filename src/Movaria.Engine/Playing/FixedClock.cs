namespace Movaria.Engine.Playing;

/// <summary>
/// Moves a game on in frames of one length, as fast as the machine can: for tests and the benchmark. Such a game runs
/// in lockstep (<see cref="Dispatcher.IsInLockstep"/>), so its frames don't race ahead of background work.
/// </summary>
public static class FixedClock
{
    /// <summary>Steps until something holds; false if it doesn't within so many seconds on the game's clock.</summary>
    public static bool StepUntil(this GameHost game, Func<bool> condition, float atMost = 60)
    {
        for (double end = game.Time.RealNow + atMost; !condition(); game.Step())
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
