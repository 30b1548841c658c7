using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Roads.Building;

/// <summary>Finds where tracks cross streets, and tells the lanes there.</summary>
internal static class RailwayBuilder
{
    public static RailLine Build(Railway railway, IReadOnlyList<RoadSection> roads, Relief relief)
    {
        var track = relief.Lay(CurveBuilder.Through([.. railway.Points.Select(point => new Vector3(point[0], 0, point[1]))], null, null));
        var crossings = new List<RailCrossing>();
        foreach (var road in roads.Where(road => !road.Kind.IsMotorway))
        {
            if (Meet(road.Axis, track) is not { } at)
                continue;
            var position = road.Axis.At(at);
            var along = track.Project(position).Along;
            crossings.Add(new RailCrossing(road, at, position, along, track.DirectionAt(along)));
            foreach (var lane in road.Lanes)
                lane.RailwayAt = lane.Curve.Project(position).Along;
        }
        return new RailLine(track, crossings);
    }

    private static float? Meet(Curve road, Curve track)
    {
        // Nothing can be nearer than the last distance, so that much road may be skipped.
        float offset;
        for (var at = 0f; at <= road.Length; at += MathF.Max(0.5f, offset - 0.5f))
            if ((offset = track.Project(road.At(at)).Offset) < 0.6f)
                return at;
        return null;
    }
}
