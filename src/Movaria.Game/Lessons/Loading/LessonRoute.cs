using Movaria.Roads.Navigation;
using Movaria.Roads.Network;

namespace Movaria.Game.Lessons.Loading;

/// <summary>A place of a lesson's file, found on the roads.</summary>
/// <param name="Metres">From the start of the route.</param>
public sealed record RouteStop(RoutePlace Place, WaypointNodePlay Node, float Metres, bool IsLast)
{
    public Pose Pose => Pose.Facing(Node.worldPosition, Node.Direction);
}

/// <summary>A lesson's way through the map, known before it starts: what its zones, marks and hints are laid out along.</summary>
public sealed class LessonRoute
{
    private readonly List<RouteStop> _stops = [];
    private readonly List<WaypointNodePlay> _nodes = [];
    private readonly List<float> _metres = [];

    /// <summary>Takes some milliseconds, on any thread.</summary>
    /// <exception cref="InvalidDataException">A place doesn't exist, or can't be reached.</exception>
    public LessonRoute(LessonPlan plan, RoadNetwork network, WaypointNodePlay[] graph)
    {
        if (plan.Route is not [_, .., { Event: not null }])
            throw new InvalidDataException("A route needs a start, and an event at its end");

        var search = new PathfindingDots(graph);
        foreach (var place in plan.Route)
        {
            var (lane, along) = place.Find(network);
            var node = graph.Where(node => node.Lane == lane).MinBy(node => MathF.Abs(node.Along - along))!;
            var way = _nodes.Count == 0 ? [node] : search.Find(_nodes[^1], node).Skip(1).ToList();
            if (way.Count == 0)
                throw new InvalidDataException($"{place}: no way leads there");

            way.ForEach(Add);
            _stops.Add(new(place, node, Length, IsLast: _stops.Count == plan.Route.Length - 1));
        }

        Lanes = [.. _nodes.Where((node, i) => i == 0 || node.Lane != _nodes[i - 1].Lane).Select(node => node.Lane)];
    }

    public IReadOnlyList<RouteStop> Stops => _stops;

    public IReadOnlyList<WaypointNodePlay> Nodes => _nodes;

    /// <summary>How far each node is from the start.</summary>
    public IReadOnlyList<float> Metres => _metres;

    /// <summary>In driving order, with the turns across junctions. Two lanes of one road in a row are a change of lane.</summary>
    public IReadOnlyList<Lane> Lanes { get; }

    public float Length => _metres[^1];

    private void Add(WaypointNodePlay node)
    {
        _metres.Add(_nodes.Count == 0 ? 0 : Length + Vector3.Distance(_nodes[^1].worldPosition, node.worldPosition));
        _nodes.Add(node);
    }
}
