using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Movaria.Engine.Waiting;

/// <summary>
/// Something to wait for. The same words serve routines (<c>yield return Wait.Seconds(2);</c>) and async methods
/// (<c>await Wait.Seconds(2, UntilDisabled);</c>). Every wait gives the game at least one turn, so a loop that
/// waits can't freeze it.
/// </summary>
public readonly struct Wait
{
    /// <summary>A limit for <see cref="Until"/> where only the player decides how long it takes.</summary>
    public const float Forever = float.PositiveInfinity;

    private Wait(WaitKind kind, CancellationToken cancel, float seconds = 0, Func<bool>? condition = null)
    {
        Kind = kind;
        Cancel = cancel;
        Duration = seconds;
        Condition = condition;
    }

    internal WaitKind Kind { get; }

    internal float Duration { get; }

    internal Func<bool>? Condition { get; }

    internal CancellationToken Cancel { get; }

    public static Wait NextFrame(CancellationToken cancel = default) => new(WaitKind.Frame, cancel);

    /// <summary>After the picture is drawn.</summary>
    public static Wait EndOfFrame(CancellationToken cancel = default) => new(WaitKind.EndOfFrame, cancel);

    /// <summary>After the next step of rules and physics.</summary>
    public static Wait FixedStep(CancellationToken cancel = default) => new(WaitKind.FixedStep, cancel);

    /// <summary>Game time: stands still while the game is paused.</summary>
    public static Wait Seconds(float seconds, CancellationToken cancel = default) => new(WaitKind.GameSeconds, cancel, seconds);

    /// <summary>Real time: for menus, loading and everything else that goes on in a pause.</summary>
    public static Wait RealSeconds(float seconds, CancellationToken cancel = default) => new(WaitKind.RealSeconds, cancel, seconds);

    /// <summary>
    /// Until something holds, looked at once per frame, but at most so many real seconds. An awaited wait answers
    /// whether it holds: <c>if (!await Wait.Until(() => _car.IsAlive, atMost: 10)) GiveUp();</c>
    /// </summary>
    public static Wait Until(Func<bool> condition, float atMost, CancellationToken cancel = default) =>
        new(WaitKind.Condition, cancel, atMost, condition);

    /// <summary>Until a task has ended, well or not; for routines. Async methods await the task itself.</summary>
    public static Wait For(Task task) => Until(() => task.IsCompleted, Forever);

    /// <summary>Does work of the main thread that comes in pieces: in each frame as many as leave time for the picture.</summary>
    public static async Task Spread<T>(IEnumerable<T> pieces, CancellationToken cancel = default)
    {
        const long leastMilliseconds = 12,
            mostMilliseconds = 150;
        long budget = leastMilliseconds;
        var frame = Stopwatch.StartNew();
        foreach (var _ in pieces)
        {
            if (frame.ElapsedMilliseconds < budget || GameHost.Current.Dispatcher.IsInLockstep)
                continue;
            frame.Restart();
            await NextFrame(cancel);
            cancel.ThrowIfCancellationRequested();
            // Where frames are slow anyway, the work still gets half of the time.
            budget = Math.Clamp(frame.ElapsedMilliseconds, leastMilliseconds, mostMilliseconds);
            frame.Restart();
        }
    }

    public Awaiter GetAwaiter() => new(this);

    public readonly struct Awaiter : ICriticalNotifyCompletion
    {
        private readonly Wait _wait;

        internal Awaiter(Wait wait) => _wait = wait;

        public bool IsCompleted => _wait.Cancel.IsCancellationRequested;

        /// <summary>Whether the condition holds; true for all other waits.</summary>
        public bool GetResult()
        {
            _wait.Cancel.ThrowIfCancellationRequested();
            return _wait.Condition?.Invoke() ?? true;
        }

        public void OnCompleted(Action continuation) => UnsafeOnCompleted(continuation);

        public void UnsafeOnCompleted(Action continuation)
        {
            var dispatcher =
                SynchronizationContext.Current as Dispatcher ?? throw new InvalidOperationException("Game waits work on the main thread only.");
            dispatcher.Waits.Add(_wait, continuation);
        }
    }
}

internal enum WaitKind : byte
{
    Frame,
    EndOfFrame,
    FixedStep,
    GameSeconds,
    RealSeconds,
    Condition,
}
