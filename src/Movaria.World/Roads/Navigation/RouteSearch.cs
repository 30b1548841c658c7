/*
 * Runs an A* search over the navigation graph with travel time as the cost. Each search takes a
 * Scratch from a shared bag, or makes one, and Begin readies it. Reach then records ways and
 * queues nodes, Close settles them as they leave the queue, and Trace walks back from the goal. If
 * the queue runs empty first, the result is null.
 */
using System.Collections.Concurrent;

namespace Movaria.Roads.Navigation;

public sealed record Route(IReadOnlyList<int> Nodes, float Metres, float Seconds);

/// <summary>Finds the quickest way between two nodes. Any number of searches may run at once.</summary>
public sealed class RouteSearch(NavigationGraph graph)
{
    /// <summary>
    /// In metres per second, about 36.1. The estimate is a lower bound only while no edge beats
    /// this speed; with a faster one the search could return a slower way.
    /// </summary>
    private const float FastestSpeed = 130 / 3.6f;
    private readonly ConcurrentBag<Scratch> _spare = [];

    public Task<Route?> FindAsync(int from, int to, CancellationToken cancellation = default) =>
        Task.Run(() => Find(from, to, cancellation), cancellation);

    public Route? Find(int from, int to, CancellationToken cancellation = default)
    {
        if (!_spare.TryTake(out var scratch))
            scratch = new Scratch(graph.Nodes.Length);
        try
        {
            return Find(from, to, scratch, cancellation);
        }
        finally
        {
            _spare.Add(scratch);
        }
    }

    private Route? Find(int from, int to, Scratch scratch, CancellationToken cancellation)
    {
        scratch.Begin();
        var goal = graph.Nodes[to].Position;
        scratch.Reach(from, -1, 0, 0);
        while (scratch.Open.TryDequeue(out var node, out _))
        {
            // Tested on leaving the queue, not in Reach, because a quicker way to the goal may
            // turn up until then.
            if (node == to)
                return scratch.Trace(graph, to);
            // Each quicker way queues its node again, so the outdated entries of a settled node
            // are dropped here.
            if (!scratch.Close(node))
                continue;
            cancellation.ThrowIfCancellationRequested();
            foreach (var edge in graph.EdgesOf(node))
                scratch.Reach(
                    edge.To,
                    node,
                    scratch.Seconds(node) + edge.Seconds,
                    Vector3.Distance(graph.Nodes[edge.To].Position, goal) / FastestSpeed
                );
        }
        return null;
    }

    /// <summary>Reused between searches; a stamp tells which entries belong to the present one.</summary>
    private sealed class Scratch(int size)
    {
        private readonly (int Stamp, int From, float Seconds, bool IsClosed)[] _nodes = new (int, int, float, bool)[size];
        private int _stamp;
        public PriorityQueue<int, float> Open { get; } = new();

        public void Begin()
        {
            _stamp++;
            Open.Clear();
        }

        public float Seconds(int node) => _nodes[node].Seconds;

        public void Reach(int node, int from, float seconds, float estimate)
        {
            ref var entry = ref _nodes[node];
            // An older stamp counts as not reached. A quicker way also reopens a closed node,
            // since the new entry clears IsClosed.
            if (entry.Stamp == _stamp && entry.Seconds <= seconds)
                return;
            entry = (_stamp, from, seconds, false);
            Open.Enqueue(node, seconds + estimate);
        }

        public bool Close(int node)
        {
            if (_nodes[node].IsClosed)
                return false;
            return _nodes[node].IsClosed = true;
        }

        public Route Trace(NavigationGraph graph, int to)
        {
            var nodes = new List<int>();
            var metres = 0f;
            // The start was reached from -1, which ends the walk. With equal ends the route is one
            // node and 0 metres.
            for (var node = to; node >= 0; node = _nodes[node].From)
            {
                if (nodes.Count > 0)
                    metres += Vector3.Distance(graph.Nodes[node].Position, graph.Nodes[nodes[^1]].Position);
                nodes.Add(node);
            }
            nodes.Reverse();
            return new Route(nodes, metres, _nodes[to].Seconds);
        }
    }
}
