namespace Movaria.Roads.Navigation;

/// <summary>Finds the shortest way through the waypoints by A*. One search at a time, on any thread.</summary>
public sealed class PathfindingDots(WaypointNodePlay[] waypointList)
{
    private const int G_COST_WEIGHT = 2,
        H_COST_WEIGHT = 1,
        COST_SUM = 3;

    private readonly int[] _gCosts = new int[waypointList.Length];
    private readonly int[] _reachedFrom = new int[waypointList.Length];
    private readonly HashSet<int> _ends = [];
    private readonly PriorityQueue<(int Node, int G), (int F, int H)> _open = new();

    /// <summary>An estimate of the cost between two places, along the axes and the diagonals.</summary>
    public static int GetHDistance(Vector3 a, Vector3 b)
    {
        int dx = (int)MathF.Abs(a.X - b.X),
            dz = (int)MathF.Abs(a.Z - b.Z);
        return Math.Min(dx, dz) * 140 + Math.Abs(dx - dz) * RoadGraph.CostPerMetre;
    }

    /// <summary>The nodes from the start to the end that is reached soonest, both included; none if there is no way.</summary>
    public List<WaypointNodePlay> Find(WaypointNodePlay start, params IReadOnlyList<WaypointNodePlay> ends)
    {
        Array.Fill(_gCosts, int.MaxValue);
        _open.Clear();
        _ends.Clear();
        foreach (var end in ends)
            _ends.Add(end.listIndex);
        // Among several ends no direction is better than another.
        var goal = ends is [var only] ? only : null;
        Reach(start.listIndex, from: -1, 0, goal);
        while (_open.TryDequeue(out var current, out _))
        {
            if (_ends.Contains(current.Node))
                return Trace(current.Node);
            if (current.G > _gCosts[current.Node])
                continue;

            var node = waypointList[current.Node];
            for (int k = 0; k < node.neighbours.Count; k++)
                Reach(node.neighbours[k], current.Node, current.G + node.distance[k] + node.movementPenalty[k], goal);
        }

        return [];
    }

    private void Reach(int node, int from, int g, WaypointNodePlay? goal)
    {
        if (g >= _gCosts[node])
            return;

        (_gCosts[node], _reachedFrom[node]) = (g, from);
        int h = goal is null ? 0 : GetHDistance(waypointList[node].worldPosition, goal.worldPosition);
        _open.Enqueue((node, g), ((h * H_COST_WEIGHT + g * G_COST_WEIGHT) / COST_SUM, h));
    }

    private List<WaypointNodePlay> Trace(int end)
    {
        var path = new List<WaypointNodePlay>();
        for (int node = end; node >= 0; node = _reachedFrom[node])
            path.Add(waypointList[node]);
        path.Reverse();
        return path;
    }
}
