using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

/// <summary>The way round a track that a good driver takes: wide into a bend, near its inner kerb, and wide out of it.</summary>
public sealed class RacingLine
{
    private const float Step = 6;
    private const int Rounds = 600,
        Reach = 2;

    private readonly Vector3[] _points;
    private readonly float[] _offsets,
        _radii;

    /// <param name="margin">That it keeps to the edges.</param>
    public RacingLine(Circuit circuit, float margin)
    {
        Length = circuit.Line.Length;
        int count = (int)(Length / Step);
        var room = circuit.HalfWidth - margin;
        var (middle, right) = (new Vector3[count], new Vector3[count]);
        for (var i = 0; i < count; i++)
            (middle[i], right[i]) = (circuit.Line.At(i * Length / count), Ground.Right(circuit.Line.DirectionAt(i * Length / count)));

        // Like a rubber band that the edges keep on the track.
        _points = [.. middle];
        _offsets = new float[count];
        for (var round = 0; round < Rounds; round++)
        for (var i = 0; i < count; i++)
        {
            var between = (_points[(i + count - 1) % count] + _points[(i + 1) % count]) / 2;
            _offsets[i] = Math.Clamp(Vector3.Dot(between - middle[i], right[i]), -room, room);
            _points[i] = middle[i] + right[i] * _offsets[i];
        }

        _radii = [.. Enumerable.Range(0, count).Select(RadiusAt)];
    }

    /// <summary>Of the track's middle: all places are given by it, also beyond one lap.</summary>
    public float Length { get; }

    public Vector3 At(float along)
    {
        var (i, share) = Place(along);
        return Vector3.Lerp(_points[i], _points[(i + 1) % _points.Length], share);
    }

    /// <summary>Metres to the right of the track's middle.</summary>
    public float OffsetAt(float along)
    {
        var (i, share) = Place(along);
        return float.Lerp(_offsets[i], _offsets[(i + 1) % _offsets.Length], share);
    }

    public float RadiusNear(float along) => _radii[Place(along).Index];

    private (int Index, float Share) Place(float along)
    {
        var laps = along / Length;
        var place = (laps - MathF.Floor(laps)) * _points.Length;
        var index = Math.Min((int)place, _points.Length - 1);
        return (index, place - index);
    }

    private float RadiusAt(int i)
    {
        var count = _points.Length;
        var (a, b, c) = (Ground.Flat(_points[(i + count - Reach) % count]), Ground.Flat(_points[i]), Ground.Flat(_points[(i + Reach) % count]));
        var area = MathF.Abs(Ground.Cross(b - a, c - a));
        return area < .1f ? 2000 : MathF.Min(2000, Vector2.Distance(a, b) * Vector2.Distance(b, c) * Vector2.Distance(a, c) / (2 * area));
    }
}
