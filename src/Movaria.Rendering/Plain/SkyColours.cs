using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Plain;

/// <summary>A few colours that stand in for the cubes of the sky or the room. They are read back only when those change.</summary>
internal sealed class SkyColours(GL gl, ShaderLibrary shaders) : IDisposable
{
    private const int Count = 9;

    private readonly ShaderProgram _program = shaders.Add("fullscreen.vert", "plain_sky_colours.frag").WithSamplers(Units.Samplers);
    private readonly Vector4[] _colours = new Vector4[Count];
    private RenderTarget? _target;
    private (object, int)? _shown;

    /// <summary>As plain_sky_colours.frag lists them.</summary>
    public ReadOnlySpan<Vector4> All => _colours;

    /// <summary>What falls on the ground.</summary>
    public Vector3 FromAbove => _colours[1].AsVector3();

    /// <summary>Needs the frame block, and the cubes bound. It ends with another target.</summary>
    /// <param name="source">The sky or the room.</param>
    /// <param name="version">Changes with their light.</param>
    public void Update(object source, int version)
    {
        if (_shown == (source, version))
            return;

        _shown = (source, version);
        (_target ??= new RenderTarget(gl, Count, 1, InternalFormat.Rgba32f)).Begin();
        gl.PaintOver();
        _program.Use();
        gl.CoverTarget();
        gl.ReadPixels(0, 0, Count, 1, PixelFormat.Rgba, PixelType.Float, _colours.AsSpan());
    }

    public void Dispose() => _target?.Dispose();
}
