using System.Collections.Concurrent;

namespace Movaria.Engine.Threading;

/// <summary>
/// Brings work to the thread that runs the game. Async methods that start there go on there by themselves;
/// <see cref="BeginInvoke"/> is for code that was called on another thread.
/// </summary>
public sealed class Dispatcher : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Callback, object? State)> _queue = new();
    private readonly ConcurrentDictionary<Guid, Routine> _routines = new();
    private readonly ConcurrentQueue<(Task Work, Action HandOver)> _heldBack = new();
    private readonly int _threadId = Environment.CurrentManagedThreadId;
    private readonly Log _log;
    private int _workers;

    internal Dispatcher(Clock time, Log log)
    {
        _log = log;
        Waits = new WaitQueue(time, log);
    }

    public bool IsCurrent => Environment.CurrentManagedThreadId == _threadId;

    /// <summary>Whether work of <see cref="InBackground"/> is under way.</summary>
    public bool HasBackgroundWork => Volatile.Read(ref _workers) > 0;

    /// <summary>
    /// Keeps the speed of the machine out of the game, so that a play takes the same course each time: background work
    /// ends with the next frame, in the order in which it was begun, and no work is cut into slices of time.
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
    /// it is known to a fixed clock, which then doesn't race ahead of it.
    /// </summary>
    public Task<T> InBackground<T>(Func<T> work)
    {
        Interlocked.Increment(ref _workers);
        var running = Task.Run(() =>
        {
            try
            {
                return work();
            }
            finally
            {
                Interlocked.Decrement(ref _workers);
            }
        });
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

    /// <summary>In lockstep: waits for all background work, and queues its results for the next frame.</summary>
    internal void CatchUp(TimeSpan atMost)
    {
        while (_heldBack.TryDequeue(out var held))
        {
            if (Task.WaitAny([held.Work], atMost) < 0)
                throw new TimeoutException($"Background work has not ended within {atMost.TotalSeconds} s.");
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
