using JitterPool = Jitter2.Parallelization.ThreadPool;

namespace Movaria.Physics;

/// <summary>
/// Spreads work over the physics engine's own threads. They spin while a step runs, so a second pool beside them
/// would only fight for the same cores.
/// </summary>
internal sealed class WorkSplitter
{
    private readonly Action<(int From, int To)> _runPart;
    private Action<int> _work = _ => { };

    public WorkSplitter()
    {
        _runPart = part =>
        {
            for (int i = part.From; i < part.To; i++)
                _work(i);
        };
    }

    /// <summary>Calls <paramref name="work"/> for 0 to count - 1 on all threads, and returns when all is done.</summary>
    public void Run(int count, int smallestPart, Action<int> work)
    {
        JitterPool pool = JitterPool.Instance;
        int parts = Math.Min(pool.ThreadCount * 2, count / smallestPart);
        if (parts < 2)
        {
            for (int i = 0; i < count; i++)
                work(i);
            return;
        }
        _work = work;
        for (int p = 0; p < parts; p++)
            pool.AddTask(_runPart, (count * p / parts, count * (p + 1) / parts));
        pool.ResumeWorkers();
        pool.Execute();
    }
}
