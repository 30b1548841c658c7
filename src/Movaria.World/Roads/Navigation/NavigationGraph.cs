using Movaria.Roads.Network;

namespace Movaria.Roads.Navigation;

/// <summary>A place that a route may pass.</summary>
/// <param name="RoadCode">Road number × 8 + lane, so lanes of one road share the upper part; −1 inside a junction.</param>
/// <param name="SpeedLimit">Kilometres per hour.</param>
public readonly record struct NavigationNode(Vector3 Position, int RoadCode, float SpeedLimit, Lane Lane, float Along);

public readonly record struct NavigationEdge(int To, float Metres, float Seconds);

/// <summary>The lanes as a net of points, for routes on the minimap and for questions such as "which way is this road meant to be driven?".</summary>
public sealed class NavigationGraph
{
    private const float Spacing = 20;
    private const float JunctionSpeed = 50;

    /// <summary>Seconds that a change of lane seems to cost, so that routes don't weave.</summary>
    private const float LaneChangeCost = 3;

    private readonly RoadNetwork _network;
    private readonly int[] _firstNodes;
    private readonly int[] _firstEdges;
    private readonly NavigationEdge[] _edges;

    public NavigationNode[] Nodes { get; }

    public NavigationGraph(RoadNetwork network)
    {
        _network = network;
        _firstNodes = new int[network.Lanes.Count + 1];
        var nodes = new List<NavigationNode>();
        foreach (var lane in network.Lanes)
        {
            _firstNodes[lane.Id] = nodes.Count;
            var count = lane is TurnLane ? 1 : Math.Max(2, (int)(lane.Length / Spacing) + 1);
            for (var i = 0; i < count; i++)
            {
                var along = lane.Length * (count == 1 ? 0.5f : (float)i / (count - 1));
                nodes.Add(
                    lane.Road is { } road
                        ? new NavigationNode(lane.Curve.At(along), road.Number * 8 + LaneNumber(road, lane), lane.SpeedLimit * 3.6f, lane, along)
                        : new NavigationNode(lane.Curve.At(along), -1, JunctionSpeed, lane, along)
                );
            }
        }
        _firstNodes[^1] = nodes.Count;
        Nodes = [.. nodes];

        var edges = new List<NavigationEdge>();
        _firstEdges = new int[Nodes.Length + 1];
        for (var node = 0; node < Nodes.Length; node++)
        {
            _firstEdges[node] = edges.Count;
            edges.AddRange(EdgesFrom(node));
        }
        _firstEdges[^1] = edges.Count;
        _edges = [.. edges];
    }

    public ReadOnlySpan<NavigationEdge> EdgesOf(int node) => _edges.AsSpan(_firstEdges[node].._firstEdges[node + 1]);

    /// <summary>The next node ahead on the nearest lane; with a heading, lanes against it don't count.</summary>
    public int? Nearest(Vector3 point, Vector3? heading = null)
    {
        if (_network.Index.Nearest(point, 60, heading, includeTurns: false) is not { } hit)
            return null;
        var (first, last) = (_firstNodes[hit.Lane.Id], _firstNodes[hit.Lane.Id + 1] - 1);
        while (first < last && Nodes[first].Along < hit.Along)
            first++;
        return first;
    }

    private static int LaneNumber(RoadSection road, Lane lane) => lane.Index + (road.Forward.Contains(lane) ? 0 : road.Forward.Count);

    private IEnumerable<NavigationEdge> EdgesFrom(int node)
    {
        var (lane, along) = (Nodes[node].Lane, Nodes[node].Along);
        if (node + 1 < _firstNodes[lane.Id + 1])
            yield return Edge(node, node + 1, 0);
        else
            foreach (var next in lane.Next)
                yield return Edge(node, _firstNodes[next.Id], 0);

        foreach (var beside in new[] { lane.Left, lane.Right })
        {
            if (beside is null)
                continue;
            // Changing lanes takes some road: join the neighbour a node further on.
            for (var target = _firstNodes[beside.Id]; target < _firstNodes[beside.Id + 1]; target++)
                if (Nodes[target].Along > along * beside.Length / lane.Length + Spacing * 0.7f)
                {
                    yield return Edge(node, target, LaneChangeCost);
                    break;
                }
        }
    }

    private NavigationEdge Edge(int from, int to, float extraSeconds)
    {
        var metres = Vector3.Distance(Nodes[from].Position, Nodes[to].Position);
        return new NavigationEdge(to, metres, metres / (Nodes[to].SpeedLimit / 3.6f) + extraSeconds);
    }
}
