using Movaria.Game.Lessons.Loading;
using Movaria.Game.Navigation;
using Movaria.Game.Rules;
using Movaria.Roads.Navigation;
using Movaria.Roads.Network;

namespace Movaria.Plays.Lessons;

/// <summary>Where a lesson asks something of its pupil.</summary>
/// <param name="Kind">That of the event there, or "Turn", "Exit", "Lane", or "Start" where another way to the end is much shorter.</param>
/// <param name="Turn">The one to take there.</param>
internal sealed record LessonPlace(string Kind, float Metres, WaypointNodePlay Node, TurnLane? Turn = null)
{
    /// <summary>Whatever happens there begins within these metres, and a car gets up to the limit.</summary>
    public static float RunUpTo(WaypointNodePlay node) => Math.Clamp(9 * node.Lane.SpeedLimit, 90, 260);

    public static List<LessonPlace> Along(LessonRoute route)
    {
        List<LessonPlace> places =
        [
            .. from stop in route.Stops where stop.Place.Event is not null select new LessonPlace(stop.Place.Event!, stop.Metres, stop.Node),
        ];
        if (WayWords.LengthOf(ShortWay(route)) < 0.8f * route.Length)
            places.Add(new("Start", 0, route.Nodes[0]));
        for (int i = 1; i < route.Nodes.Count; i++)
        {
            var (before, lane) = (route.Nodes[i - 1], route.Nodes[i].Lane);
            if (lane == before.Lane.Left || lane == before.Lane.Right)
                places.Add(new("Lane", route.Metres[i - 1], before));
            else if (lane != before.Lane && lane is TurnLane turn && WaysPast(turn).Any())
                places.Add(new(turn.LeavesMotorway ? "Exit" : "Turn", route.Metres[i - 1], before, turn));
        }

        return [.. places.OrderBy(place => place.Metres)];
    }

    /// <summary>The shortest one from start to end, on whichever side of the road that is.</summary>
    public static List<Vector3> ShortWay(LessonRoute route)
    {
        var search = new PathfindingDots(PathFindingData.Instance.allWaypointNodesPlay);
        return new[] { route.Nodes[^1], Beside(route.Nodes[^1]) }
            .OfType<WaypointNodePlay>()
            .Select(end => search.Find(route.Nodes[0], end).ConvertAll(node => node.worldPosition))
            .Where(way => way.Count > 0)
            .MinBy(WayWords.LengthOf)!;
    }

    /// <summary>In the lane of the oncoming traffic.</summary>
    public static WaypointNodePlay? Beside(WaypointNodePlay node) =>
        node.Lane.Oncoming is { } lane
            ? PathFindingData.Instance.WaypointsOctree.GetNearest(node.worldPosition, 20, other => other.Lane == lane)
            : null;

    /// <summary>Where else one can go from that lane.</summary>
    public static IEnumerable<Lane> WaysPast(TurnLane turn) =>
        turn.From.Next.Where(other => other != turn && other is not TurnLane { Direction: TurnDirection.Back });

    public override string ToString() => $"{Kind}@{Metres:0}";
}
