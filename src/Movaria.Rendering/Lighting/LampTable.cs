using System.Runtime.InteropServices;
using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Lighting;

/// <summary>Lamps as lamp.glsl reads them.</summary>
internal sealed class LampTable(GL gl) : IDisposable
{
    private const int Texels = 4;

    private readonly TextureBuffer<Vector4> _buffer = new(gl, SizedInternalFormat.Rgba32f);
    private readonly List<Vector4> _rows = new(1024 * Texels);

    public int Count => _rows.Count / Texels;

    /// <summary>No lamp after so many has a halo.</summary>
    public int WithHalos { get; private set; }

    public void Clear()
    {
        _rows.Clear();
        WithHalos = 0;
    }

    public void Add(LocalLight light)
    {
        var (outer, inner) = EdgesOf(light);
        _rows.Add(new Vector4(light.Position, light.Range));
        _rows.Add(new Vector4(light.Colour, outer));
        _rows.Add(new Vector4(light.Direction, inner));
        _rows.Add(new Vector4(light.IsBeam ? 1 : 0, light.Halo, light.PairGap, light.IsUnderRoof ? 1 : 0));
        if (light.Halo > 0)
            WithHalos = Count;
    }

    /// <param name="more">Other rows that go into the same table: shaders may read only 16 on some systems.</param>
    /// <returns>Where those begin.</returns>
    public int Upload(ReadOnlySpan<Vector4> more = default)
    {
        var end = _rows.Count;
        _rows.AddRange(more);
        _buffer.Upload(CollectionsMarshal.AsSpan(_rows));
        _rows.RemoveRange(end, more.Length);
        return end;
    }

    public void Bind() => _buffer.Bind(Units.Lights);

    public void Dispose() => _buffer.Dispose();

    private static (float Outer, float Inner) EdgesOf(LocalLight light)
    {
        if (light.BeamTop is { } top)
            return (MathF.Tan(light.HalfCone), MathF.Tan(float.DegreesToRadians(top)));
        if (light.ConeAngle >= 360)
            return (-2, -1.5f);

        var cosine = MathF.Cos(light.HalfCone);
        return (cosine, float.Lerp(cosine, 1, .6f));
    }
}
