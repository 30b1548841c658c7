using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Plays.Races;

/// <summary>The way round a track that a good driver takes: wide into a bend, near its inner kerb, and wide out of it.</summary>
internal sealed class RacingLine
{
    private const float Step = 6;
    private const int Rounds = 600;

    private readonly Vector3[] _points;
    private readonly float[] _radii;

    public RacingLine(Circuit circuit, float margin)
    {
        int count = (int)(circuit.Line.Length / Step);
        Length = circuit.Line.Length;
        float room = circuit.HalfWidth - margin;
        var (middle, right) = (new Vector3[count], new Vector3[count]);
        for (int i = 0; i < count; i++)
            (middle[i], right[i]) = (circuit.Line.At(i * Length / count), Ground.Right(circuit.Line.DirectionAt(i * Length / count)));

        // Like a rubber band that the edges keep on the track.
        _points = [.. middle];
        for (int round = 0; round < Rounds; round++)
        for (int i = 0; i < count; i++)
        {
            var between = (_points[(i + count - 1) % count] + _points[(i + 1) % count]) / 2;
            _points[i] = middle[i] + right[i] * Math.Clamp(Vector3.Dot(between - middle[i], right[i]), -room, room);
        }

        _radii = [.. Enumerable.Range(0, count).Select(RadiusAt)];
    }

    /// <summary>Of the track's middle: all places are given by it.</summary>
    public float Length { get; }

    public Vector3 At(float along)
    {
        float place = along / Length * _points.Length;
        place -= MathF.Floor(place / _points.Length) * _points.Length;
        int i = (int)place % _points.Length;
        return Vector3.Lerp(_points[i], _points[(i + 1) % _points.Length], place - (int)place);
    }

    public float RadiusNear(float along) => _radii[(int)(((along / Length % 1 + 1) % 1) * _radii.Length) % _radii.Length];

    private float RadiusAt(int i)
    {
        const int reach = 2;
        int count = _points.Length;
        var (a, b, c) = (Ground.Flat(_points[(i + count - reach) % count]), Ground.Flat(_points[i]), Ground.Flat(_points[(i + reach) % count]));
        float area = MathF.Abs(Ground.Cross(b - a, c - a));
        return area < 0.1f ? 2000 : MathF.Min(2000, Vector2.Distance(a, b) * Vector2.Distance(b, c) * Vector2.Distance(a, c) / (2 * area));
    }
}
