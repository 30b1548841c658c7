using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

/// <summary>One lap of a race track, along the middle of its asphalt, from the start line round to it again.</summary>
public sealed class Circuit
{
    private Circuit(Curve line, float halfWidth) => (Line, HalfWidth) = (line, halfWidth);

    public Curve Line { get; }

    /// <summary>From the middle to the edge of the asphalt.</summary>
    public float HalfWidth { get; }

    /// <summary>Null on a map without a start line.</summary>
    public static Circuit? Of(RoadNetwork network)
    {
        if (
            network.Description.StartLine is not { } start
            || network.Roads.FirstOrDefault(road => road.Description.Id == start.Road) is not { } first
        )
            return null;

        var (kind, lane) = (first.Kind, first.Forward[0]);
        float middle = (first.KerbRight - first.KerbLeft) / 2,
            aside = middle - (first.Forward.Count - 0.5f) * kind.LaneWidth;
        var points = new List<Vector3>();
        Take(lane, start.Along, lane.Length);
        var next = lane.Next[0];
        for (; next != lane; next = next.Next[0])
            Take(next, 0, next.Length);
        Take(lane, 0, start.Along);
        return new Circuit(new Curve(points).Offset(aside), middle + first.KerbLeft);

        void Take(Lane piece, float from, float to)
        {
            for (float at = from; at < to; at += 1.5f)
                points.Add(piece.Curve.At(at));
            if (to < piece.Length)
                points.Add(piece.Curve.At(to));
        }
    }
}
