/*
 * Turns a tram's list of roads into a closed chain of lanes and one track curve along them. Build
 * goes from road to road, asks TurnTo for the turn into the next one and continues from the lane
 * where that turn ends; the road after the last is the first again. A missing connection or a stop
 * off the route ends in an InvalidDataException.
 */
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Roads.Building;

/// <summary>Finds the lanes on which a tram gets round its line.</summary>
internal static class TramBuilder
{
    /// <param name="map">Its name, for who has to mend the description.</param>
    public static TramLine Build(Tram tram, IReadOnlyList<RoadSection> roads, string map)
    {
        var way = tram.Roads.Select(id => roads.First(road => road.Description.Id == id)).ToList();
        var lanes = new List<Lane>();
        // Any lane with a way to the second road will do, as it only settles the direction of
        // travel; TurnTo picks the actual lane.
        var here = way[0].Lanes.FirstOrDefault(lane => TurnTo(lane, way[1 % way.Count]) is not null) ?? throw NoWay(way[0], way[1 % way.Count], map);
        for (var i = 0; i < way.Count; i++)
        {
            var next = way[(i + 1) % way.Count];
            var turn = TurnTo(here, next) ?? throw NoWay(way[i], next, map);
            // The turn may start from another lane than the one reached, so turn.From is stored,
            // not here. Three roads give six entries: lane, turn, lane, turn, lane, turn.
            lanes.AddRange([turn.From, turn]);
            here = turn.To;
        }
        var track = new Curve([.. lanes.SelectMany(lane => lane.Curve.Points.ToArray())]);
        return new TramLine(lanes, track, [.. tram.Stops.Select(Stand)]);

        // A stop's share becomes metres: 0.25 of a 200 m lane is 50. On a road passed twice, the
        // first pass counts.
        LanePoint Stand(TramStop stop) =>
            lanes.Find(lane => lane.Road?.Description.Id == stop.Road) is { } lane
                ? new LanePoint(lane, lane.Length * stop.At, 0)
                : throw new InvalidDataException($"maps/{map}.json, tram: stops on road '{stop.Road}', where it doesn't go");
    }

    /// <summary>From the innermost lane that leads there; the tram may change lanes on the way.</summary>
    private static TurnLane? TurnTo(Lane lane, RoadSection next)
    {
        var innermost = lane;
        while (innermost.Left is { } left)
            innermost = left;
        for (var from = innermost; from is not null; from = from.Right)
            if (from.Next.OfType<TurnLane>().LastOrDefault(turn => turn.To.Road == next) is { } turn)
                return turn;
        return null;
    }

    private static InvalidDataException NoWay(RoadSection from, RoadSection to, string map) =>
        new($"maps/{map}.json, tram: there is no way from road '{from.Description.Id}' to '{to.Description.Id}'");
}
