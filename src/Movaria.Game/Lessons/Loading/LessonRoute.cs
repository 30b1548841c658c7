using Movaria.Game.Navigation;
using Movaria.Roads.Navigation;
using Movaria.Roads.Network;

namespace Movaria.Game.Lessons.Loading;

/// <summary>A place of a lesson's file, found on the roads.</summary>
/// <param name="Metres">From the start of the route.</param>
public sealed record RouteStop(RoutePlace Place, WaypointNodePlay Node, float Metres, bool IsLast)
{
    public Pose Pose => Pose.Facing(Node.worldPosition, Node.Direction);

    /// <summary>The way around this place, from so many metres before it to so many after it.</summary>
    public Stretch Stretch(float before, float after) => new(Metres - before, Metres, Metres + after);
}

/// <summary>A piece of a route, and the place in it that it is about. In metres from the start of the route.</summary>
public readonly record struct Stretch(float From, float At, float To);

/// <summary>A lesson's way through the map, known before it starts: what its zones, marks and hints are laid out along.</summary>
public sealed class LessonRoute
{
    /// <summary>The road goes on behind the last place, and so does whoever overshoots it.</summary>
    private const float RoomBehindEnd = 60;

    /// <summary>A car that cuts a corner seems to get this far along the route at once, and no farther.</summary>
    public const float Leap = 60;

    private readonly List<RouteStop> _stops = [];
    private readonly List<WaypointNodePlay> _nodes = [];
    private readonly List<float> _metres = [];
    private readonly HashSet<RoadSection> _roads;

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
        _roads = [.. Lanes.Select(lane => lane.Road).OfType<RoadSection>()];
    }

    public IReadOnlyList<RouteStop> Stops => _stops;

    public IReadOnlyList<WaypointNodePlay> Nodes => _nodes;

    /// <summary>How far each node is from the start.</summary>
    public IReadOnlyList<float> Metres => _metres;

    /// <summary>In driving order, with the turns across junctions. Two lanes of one road in a row are a change of lane.</summary>
    public IReadOnlyList<Lane> Lanes { get; }

    public float Length => _metres[^1];

    /// <summary>Whether the route follows the road of this lane, in whichever direction.</summary>
    public bool Uses(Lane lane) => lane.Road is { } road && _roads.Contains(road);

    /// <summary>Whether who stays in this lane is on the route, or gets back to it at the next junction.</summary>
    public bool IsReachedFrom(Lane lane)
    {
        if (Uses(lane))
            return true;
        foreach (var next in lane.Next)
        {
            if (next is TurnLane turn && Uses(turn.To))
                return true;
        }

        return false;
    }

    /// <summary>The place on the route that is nearest, seen from above. If the route comes by more than once, it is the one near the last place.</summary>
    public RoutePosition Nearest(Vector3 place, float last, float within)
    {
        var near = Nearest(place, NodeAt(last - Leap), NodeAt(last + Leap) + 1);
        return near.Distance <= within ? near : Nearest(place, 0, _nodes.Count - 1);
    }

    /// <summary>The last node that isn't farther from the start than this.</summary>
    public int NodeAt(float metres)
    {
        int found = _metres.BinarySearch(metres);
        return Math.Clamp(found < 0 ? ~found - 1 : found, 0, _nodes.Count - 1);
    }

    private RoutePosition Nearest(Vector3 place, int first, int last)
    {
        var nearest = new RoutePosition(0, 0, float.PositiveInfinity);
        for (int node = first; node < Math.Min(last, _nodes.Count - 1); node++)
        {
            bool isEnd = node == _nodes.Count - 2;
            var (along, distance) = GPSUtils.Project(
                place,
                _nodes[node].worldPosition,
                _nodes[node + 1].worldPosition,
                roomBehind: isEnd ? RoomBehindEnd : 0
            );
            if (distance < nearest.Distance)
                nearest = new(node, _metres[node] + along, distance);
        }

        return nearest;
    }

    private void Add(WaypointNodePlay node)
    {
        _metres.Add(_nodes.Count == 0 ? 0 : Length + Vector3.Distance(_nodes[^1].worldPosition, node.worldPosition));
        _nodes.Add(node);
    }
}

/// <summary>A place on a route.</summary>
/// <param name="Node">The last of the route's nodes before it.</param>
/// <param name="Metres">From the start of the route.</param>
/// <param name="Distance">From there to the place that was asked about.</param>
public readonly record struct RoutePosition(int Node, float Metres, float Distance);
