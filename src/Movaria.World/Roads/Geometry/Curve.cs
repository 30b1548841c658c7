namespace Movaria.Roads.Geometry;

/// <summary>A path sampled at equal steps, so that a look-up by distance needs no search.</summary>
public sealed class Curve
{
    private const float SampleStep = 1.5f;
    private readonly Vector3[] _points;
    private readonly float _samplesPerMetre;

    /// <summary>How far along it the samples of the line lie from which it has been moved aside: in a bend the outer side is longer.</summary>
    private float[]? _marks;

    public float Length { get; }
    public ReadOnlySpan<Vector3> Points => _points;
    public float StepLength => Length / (_points.Length - 1);

    public float TightestRadius => Enumerable.Range(0, _points.Length).Min(RadiusAt);

    /// <summary>Takes any dense polyline and samples it again at equal steps.</summary>
    public Curve(IReadOnlyList<Vector3> polyline)
        : this(polyline, DistancesAlong(polyline)) { }

    private Curve(IReadOnlyList<Vector3> polyline, float[] distances)
    {
        Length = MathF.Max(distances[^1], 0.01f);
        var steps = Math.Max(1, (int)MathF.Ceiling(Length / SampleStep));
        _samplesPerMetre = steps / Length;
        _points = new Vector3[steps + 1];
        var segment = 0;
        for (var i = 0; i <= steps; i++)
        {
            var distance = Length * i / steps;
            while (segment < polyline.Count - 2 && distances[segment + 1] < distance)
                segment++;
            var span = distances[segment + 1] - distances[segment];
            var share = span > 1e-6f ? Math.Clamp((distance - distances[segment]) / span, 0, 1) : 0;
            _points[i] = Vector3.Lerp(polyline[segment], polyline[segment + 1], share);
        }
    }

    public Vector3 At(float distance)
    {
        var sample = float.ClampNative(distance * _samplesPerMetre, 0, _points.Length - 1);
        var index = Math.Min(float.ConvertToIntegerNative<int>(sample), _points.Length - 2);
        return Vector3.Lerp(_points[index], _points[index + 1], sample - index);
    }

    /// <summary>The last of the <see cref="Points"/> up to a distance.</summary>
    public int SampleAt(float distance) => float.ConvertToIntegerNative<int>(float.ClampNative(distance * _samplesPerMetre, 0, _points.Length - 1));

    /// <summary>Like <see cref="At"/>, but runs straight on beyond both ends.</summary>
    public Vector3 AtExtended(float distance)
    {
        if (distance < 0)
            return _points[0] + DirectionAt(0) * distance;
        return distance > Length ? _points[^1] + DirectionAt(Length) * (distance - Length) : At(distance);
    }

    public Vector3 DirectionAt(float distance)
    {
        var index = Math.Min(SampleAt(distance), _points.Length - 2);
        return Vector3.Normalize(_points[index + 1] - _points[index]);
    }

    /// <summary>The distance along the curve that lies nearest to a point, and how far off it is on the ground.</summary>
    public (float Along, float Offset) Project(Vector3 point)
    {
        var (along, offsetSquared) = (0f, float.MaxValue);
        for (var i = 0; i < _points.Length - 1; i++)
        {
            var start = Ground.Flat(_points[i]);
            var span = Ground.Flat(_points[i + 1]) - start;
            var share = Math.Clamp(Vector2.Dot(Ground.Flat(point) - start, span) / MathF.Max(span.LengthSquared(), 1e-6f), 0, 1);
            var squared = Vector2.DistanceSquared(Ground.Flat(point), start + span * share);
            if (squared >= offsetSquared)
                continue;
            offsetSquared = squared;
            along = (i + share) / _samplesPerMetre;
        }
        return (along, MathF.Sqrt(offsetSquared));
    }

    /// <summary>The same path moved sideways; positive is to the right of travel.</summary>
    public Curve Offset(float right)
    {
        Vector3[] points = [.. Enumerable.Range(0, _points.Length).Select(i => _points[i] + Ground.Right(TangentAt(i)) * right)];
        var distances = DistancesAlong(points);
        return new Curve(points, distances) { _marks = distances };
    }

    /// <summary>The distance along this curve that lies beside one along another, both moved aside from the same line.</summary>
    public float Abreast(Curve other, float along, bool isSameWay)
    {
        var within = Math.Clamp(along, 0, other.Length);
        var share = other.ShareAt(within);
        return isSameWay ? AtShare(share) + along - within : AtShare(1 - share) - along + within;
    }

    public Curve Trim(float start, float end)
    {
        var last = MathF.Max(start + 0.5f, Length - end);
        var steps = Math.Max(2, (int)MathF.Ceiling((last - start) / 0.75f));
        return new Curve([.. Enumerable.Range(0, steps + 1).Select(i => At(start + (last - start) * i / steps))]);
    }

    public Curve Reversed() => new([.. _points.Reverse()]);

    /// <summary>Radius of the bend at a distance along the curve.</summary>
    public float RadiusNear(float distance) => RadiusAt(SampleAt(distance));

    /// <summary>Radius of the bend around a sample, from the circle through its neighbours.</summary>
    public float RadiusAt(int sample)
    {
        var reach = Math.Min(2, Math.Min(sample, _points.Length - 1 - sample));
        if (reach == 0)
            return float.MaxValue;
        var (a, b, c) = (Ground.Flat(_points[sample - reach]), Ground.Flat(_points[sample]), Ground.Flat(_points[sample + reach]));
        var area = MathF.Abs(Ground.Cross(b - a, c - a));
        return area < 1e-4f ? float.MaxValue : Vector2.Distance(a, b) * Vector2.Distance(b, c) * Vector2.Distance(a, c) / (2 * area);
    }

    /// <summary>How much of the line from which it has been moved aside lies behind a place.</summary>
    private float ShareAt(float distance)
    {
        if (_marks is null)
            return distance / Length;
        var last = _marks.Length - 2;
        var mark = Math.Min((int)(distance / Length * (last + 1)), last);
        while (mark < last && _marks[mark + 1] < distance)
            mark++;
        while (mark > 0 && _marks[mark] > distance)
            mark--;
        return (mark + Math.Clamp((distance - _marks[mark]) / MathF.Max(_marks[mark + 1] - _marks[mark], 1e-6f), 0, 1)) / (last + 1);
    }

    private float AtShare(float share)
    {
        if (_marks is null)
            return share * Length;
        var place = share * (_marks.Length - 1);
        var mark = Math.Min((int)place, _marks.Length - 2);
        return float.Lerp(_marks[mark], _marks[mark + 1], place - mark);
    }

    private static float[] DistancesAlong(IReadOnlyList<Vector3> polyline)
    {
        var distances = new float[polyline.Count];
        for (var i = 1; i < polyline.Count; i++)
            distances[i] = distances[i - 1] + Vector3.Distance(polyline[i - 1], polyline[i]);
        return distances;
    }

    private Vector3 TangentAt(int sample) => Vector3.Normalize(_points[Math.Min(sample + 1, _points.Length - 1)] - _points[Math.Max(sample - 1, 0)]);
}
