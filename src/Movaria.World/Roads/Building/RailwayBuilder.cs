using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;
using static Movaria.Rendering.Easing;

namespace Movaria.Roads.Building;

/// <summary>Finds where tracks cross streets, and tells the lanes there.</summary>
internal static class RailwayBuilder
{
    /// <summary>Metres from the edge of a road to where the track follows the land again.</summary>
    private const float Approach = 40;

    public static RailLine Build(Railway railway, IReadOnlyList<RoadSection> roads, Relief relief)
    {
        var path = relief.Lay(CurveBuilder.Through([.. railway.Points.Select(point => new Vector3(point[0], 0, point[1]))], null, null));
        var meetings = new List<(RoadSection Road, float At)>();
        foreach (var road in roads.Where(road => !road.Kind.IsMotorway))
            if (Meet(road.Axis, path) is { } at)
                meetings.Add((road, at));
        var track = IntoRoads(path, meetings);
        var crossings = new List<RailCrossing>();
        foreach (var (road, at) in meetings)
        {
            var position = road.Axis.At(at);
            var along = track.Project(position).Along;
            crossings.Add(new RailCrossing(road, at, position, along, track.DirectionAt(along)));
            foreach (var lane in road.Lanes)
                lane.RailwayAt = lane.Curve.Project(position).Along;
        }
        return new RailLine(track, crossings);
    }

    /// <summary>A road is level from side to side whatever the land does, so the track takes its height there, and leaves it slowly.</summary>
    private static Curve IntoRoads(Curve path, List<(RoadSection Road, float At)> meetings)
    {
        Vector3[] points = [.. path.Points];
        foreach (var (road, at) in meetings)
        {
            var (middle, halfWidth) = (road.Axis.At(at), RailCrossing.HalfWidthOf(road));
            for (var i = 0; i < points.Length; i++)
            {
                if (Vector2.Distance(Ground.Flat(points[i]), Ground.Flat(middle)) > 3 * Approach)
                    continue;
                var (along, offset) = road.Axis.Project(points[i]);
                points[i].Y = float.Lerp(road.Axis.At(along).Y, points[i].Y, Smooth(halfWidth, halfWidth + Approach, offset));
            }
        }
        return new Curve(points);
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
