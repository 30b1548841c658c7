using Movaria.Rendering.Lighting;

namespace Movaria.Rendering.Plain;

/// <summary>The beams that the plain look works out: the nearest few. All other lamps shine from pictures of their light.</summary>
internal sealed class HeadLamps
{
    private const int Most = 3,
        Rows = 3;

    private readonly List<(float Distance, LocalLight Light)> _candidates = [];
    private readonly Vector4[] _rows = new Vector4[Most * Rows];

    /// <summary>For uLamps: place and range, colour and tangent of the cone, direction.</summary>
    public ReadOnlySpan<Vector4> Table => _rows;

    public void Choose(HashSet<LocalLight> lights, Vector3 eye)
    {
        Array.Clear(_rows);
        _candidates.Clear();
        foreach (var light in lights)
            if (light.On && light.Colour != Vector3.Zero && light.IsBeam)
                _candidates.Add((Vector3.DistanceSquared(light.Position, eye), light));
        _candidates.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        for (var i = 0; i < Math.Min(_candidates.Count, Most); i++)
        {
            var light = _candidates[i].Light;
            _rows[i * Rows] = new Vector4(light.Position, light.Range);
            _rows[i * Rows + 1] = new Vector4(light.Colour, MathF.Tan(light.HalfCone));
            _rows[i * Rows + 2] = new Vector4(light.Direction, 0);
        }
    }
}
