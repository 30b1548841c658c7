/*
 * Runs four checks over the lanes of a built road network and gathers their complaints as
 * sentences to read. Two follow the links between lanes and skip those whose road has an
 * attraction of zero; the other two measure curves and distances, whatever the traffic. Nothing is
 * changed in the network, and no check needs another's result.
 */
using Movaria.Roads.Network;

namespace Movaria.Roads.Checks;

/// <summary>Finds faults in a road description that would trouble traffic. An empty answer is a sound network.</summary>
public static class NetworkCheck
{
    private const float ShortestLane = 12;
    private const float TightestAlley = 9;

    /// <summary>Two buses must be able to meet in the bend.</summary>
    private const float TightestRoad = 22;
    private const float TightestTurn = 4.5f;
    private const float LeastHeadroom = 4.5f;

    public static IEnumerable<string> FindFaults(RoadNetwork network) =>
        [.. DeadEnds(network), .. Unreachable(network), .. Shape(network), .. Overlaps(network)];

    private static IEnumerable<string> DeadEnds(RoadNetwork network) =>
        network.Lanes.Where(lane => lane.Next.Count == 0 && HasTraffic(lane)).Select(lane => $"{lane} leads nowhere");

    /// <summary>From any lane a car must be able to get to any other.</summary>
    private static IEnumerable<string> Unreachable(RoadNetwork network)
    {
        if (network.Lanes.FirstOrDefault(lane => lane.Road is not null && HasTraffic(lane)) is not { } start)
            return [];
        // Two floods from one lane are enough for all pairs: if A can get to the start and the
        // start to B, then A can get to B.
        var forward = Spread(start, lane => lane.Next);
        var backward = Spread(start, lane => lane.Previous);
        return network
            .Lanes.Where(lane => HasTraffic(lane) && (!forward.Contains(lane) || !backward.Contains(lane)))
            .Select(lane => $"{lane} can't be reached from everywhere, or has no way back");
    }

    /// <summary>A race track or drag strip may lie by itself: who drives there is put there.</summary>
    private static bool HasTraffic(Lane lane) => (lane is TurnLane turn ? turn.From : lane).Road!.Kind.Attraction > 0;

    /// <summary>
    /// A change to the lane on the left or right counts as a step in both floods. Lanes are marked
    /// as seen before they are pushed, so loops end.
    /// </summary>
    private static HashSet<Lane> Spread(Lane start, Func<Lane, IEnumerable<Lane>> neighbours)
    {
        var seen = new HashSet<Lane> { start };
        var open = new Stack<Lane>([start]);
        while (open.TryPop(out var lane))
            foreach (var next in neighbours(lane).Append(lane.Left).Append(lane.Right))
                if (next is not null && seen.Add(next))
                    open.Push(next);
        return seen;
    }

    private static IEnumerable<string> Shape(RoadNetwork network)
    {
        foreach (var lane in network.Lanes)
        {
            if (lane.Road is not null && lane.Length < ShortestLane)
                yield return $"{lane} is only {lane.Length:0.0} m long";
            // Turns are sorted out first. A wide lane of a one-way road needs only 9 m, as nobody
            // comes towards it.
            var tightest =
                lane is TurnLane ? TightestTurn
                : lane is { IsWide: true, Road.IsOneWay: false } ? TightestRoad
                : TightestAlley;
            var radius = lane.Curve.TightestRadius;
            if (radius < tightest)
                yield return $"{lane} bends with a radius of {radius:0.0} m";
        }
    }

    private static IEnumerable<string> Overlaps(RoadNetwork network)
    {
        var found = new HashSet<(int, int)>();
        // Samples lie 4 m apart from the lane's beginning: one of 10 m is tested at 0, 4 and 8.
        foreach (var lane in network.Lanes.Where(lane => lane.Road is not null))
            for (var along = 0f; along < lane.Length; along += 4)
            {
                var point = lane.Curve.At(along);
                foreach (var other in network.Index.Near(point, 2.6f))
                {
                    if (other.Lane.Road == lane.Road || Touch(lane, other.Lane))
                        continue;
                    // A bridge 5 m above passes; at exactly 4.5 m it still counts as an overlap.
                    if (MathF.Abs(other.Lane.Curve.At(other.Along).Y - point.Y) > LeastHeadroom)
                        continue;
                    // Lanes 7 and 3 give (3, 7) from either side, so a pair is reported once, at
                    // the first point found.
                    var pair = (Math.Min(lane.Id, other.Lane.Id), Math.Max(lane.Id, other.Lane.Id));
                    if (found.Add(pair))
                        yield return $"{lane} and {other.Lane} overlap at {point.X:0}, {point.Z:0}";
                }
            }
    }

    private static bool Touch(Lane lane, Lane other) => other is TurnLane turn && (turn.Junction == lane.Start || turn.Junction == lane.End);
}
