using System.Collections.Concurrent;

namespace Movaria.Engine.Threading;

/// <summary>
/// Queues work for the main thread, and runs work in the background. Async methods that start on the main thread
/// continue there by themselves; <see cref="BeginInvoke"/> is for code on other threads.
/// </summary>
public sealed class Dispatcher : SynchronizationContext
{
    // Only work that hangs takes so long, however slow the machine is.
    private static readonly TimeSpan LongestWork = TimeSpan.FromMinutes(5);

    private readonly ConcurrentQueue<(SendOrPostCallback Callback, object? State)> _queue = new();
    private readonly ConcurrentDictionary<Guid, Routine> _routines = new();
    private readonly ConcurrentQueue<(Task Work, Action HandOver)> _heldBack = new();
    private readonly int _threadId = Environment.CurrentManagedThreadId;
    private readonly Log _log;

    internal Dispatcher(Clock time, Log log)
    {
        _log = log;
        Waits = new WaitQueue(time, log);
    }

    public bool IsCurrent => Environment.CurrentManagedThreadId == _threadId;

    /// <summary>
    /// Keeps the speed of the machine out of the game, so that a play or a test takes the same course each time: a frame
    /// waits for the background work begun in it, whose results come with the next in the order of its beginning, and
    /// no work is cut into slices of time. Only a benchmark has a reason to change it.
    /// </summary>
    public bool IsInLockstep { get; set; }

    internal WaitQueue Waits { get; }

    /// <summary>Runs an action now when called on the main thread, else within the next frame. A failure is logged.</summary>
    public void BeginInvoke(Action action)
    {
        if (IsCurrent)
            Run(Call, action);
        else
            Post(Call, action);
    }

    /// <summary>Runs a routine that belongs to no object and outlives the scenes. The result is its key.</summary>
    public Guid RunCoroutine(IEnumerator<Wait> steps)
    {
        var key = Guid.NewGuid();
        var routine = _routines[key] = new Routine(UnderKey(key, steps), Waits, _log);
        BeginInvoke(routine.Step);
        return key;
    }

    /// <summary>False as soon as the routine has finished, failed or been stopped.</summary>
    public bool RoutineRunning(Guid key) => _routines.ContainsKey(key);

    public void StopCoroutine(Guid key)
    {
        if (_routines.TryRemove(key, out var routine))
            BeginInvoke(routine.Stop);
    }

    /// <summary>
    /// Does heavy work on another thread; after the <c>await</c> you are back on the main one. Unlike a plain task
    /// it keeps to <see cref="IsInLockstep"/>.
    /// </summary>
    public Task<T> InBackground<T>(Func<T> work)
    {
        var running = Task.Run(work);
        if (!IsInLockstep)
            return running;

        var result = new TaskCompletionSource<T>();
        _heldBack.Enqueue((running, () => result.SetFromTask(running)));
        return result.Task;
    }

    public Task InBackground(Action work) =>
        InBackground(() =>
        {
            work();
            return true;
        });

    public override void Post(SendOrPostCallback callback, object? state) => _queue.Enqueue((callback, state));

    /// <summary>Waits until the main thread has run the callback.</summary>
    public override void Send(SendOrPostCallback callback, object? state)
    {
        if (IsCurrent)
        {
            callback(state);
            return;
        }

        var done = new TaskCompletionSource();
        Post(
            _ =>
            {
                try
                {
                    callback(state);
                    done.SetResult();
                }
                catch (Exception exception)
                {
                    done.SetException(exception);
                }
            },
            null
        );
        done.Task.GetAwaiter().GetResult();
    }

    public override SynchronizationContext CreateCopy() => this;

    internal void Verify()
    {
        if (!IsCurrent)
            throw new InvalidOperationException("Scene objects and messages belong to the main thread. Use Dispatcher.BeginInvoke.");
    }

    /// <summary>Runs what is queued now; what that queues in turn waits for the next call, so this always ends.</summary>
    internal void RunQueued()
    {
        for (int left = _queue.Count; left > 0 && _queue.TryDequeue(out var work); left--)
            Run(work.Callback, work.State);
    }

    /// <summary>Waits for the background work that was begun in lockstep, and queues its results for the next frame.</summary>
    internal void CatchUp()
    {
        while (_heldBack.TryDequeue(out var held))
        {
            if (Task.WaitAny([held.Work], LongestWork) < 0)
                throw new TimeoutException($"Background work has not ended within {LongestWork.TotalSeconds} s.");
            Post(Call, held.HandOver);
        }
    }

    private static void Call(object? action) => ((Action)action!)();

    private void Run(SendOrPostCallback callback, object? state)
    {
        try
        {
            callback(state);
        }
        catch (Exception exception)
        {
            // Exceptions of async void methods arrive here too, and end here.
            _log.Error(exception);
        }
    }

    private IEnumerator<Wait> UnderKey(Guid key, IEnumerator<Wait> steps)
    {
        try
        {
            while (steps.MoveNext())
                yield return steps.Current;
        }
        finally
        {
            _routines.TryRemove(key, out _);
            steps.Dispose();
        }
    }
}
