using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

/// <summary>One lap of a race track, along the middle of its asphalt, from the start line round to it again.</summary>
public sealed class Circuit
{
    /// <summary>Of the kerbs in its bends, which belong to the track.</summary>
    public const float KerbWidth = 1.2f;

    private Circuit(Curve line, float halfWidth) => (Line, HalfWidth) = (line, halfWidth);

    public Curve Line { get; }

    /// <summary>From the middle to the edge of the asphalt.</summary>
    public float HalfWidth { get; }

    /// <summary>Null on a map without a start line.</summary>
    public static Circuit? Of(RoadNetwork network)
    {
        if (network.Description.Track is not { } track || network.Roads.FirstOrDefault(road => road.Description.Id == track.Road) is not { } first)
            return null;

        var (kind, lane) = (first.Kind, first.Forward[0]);
        float middle = (first.KerbRight - first.KerbLeft) / 2,
            aside = middle - (first.Forward.Count - 0.5f) * kind.LaneWidth;
        var points = new List<Vector3>();
        Take(lane, track.Line, lane.Length);
        var next = lane.Next[0];
        for (; next != lane; next = next.Next[0])
            Take(next, 0, next.Length);
        Take(lane, 0, track.Line);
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
