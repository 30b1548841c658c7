using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Lighting;

/// <summary>
/// The sky as light: a clear-sky cube for the background, and blurred cubes for reflections and diffuse light.
/// A change of time is worked off in small steps, a few a frame, so it never costs a visible hitch.
/// </summary>
internal sealed unsafe class SkyProbe : IDisposable
{
    private const int ClearSize = 96,
        SourceSize = 64,
        Mips = 6,
        DiffuseSize = 8;

    private static readonly (Vector3 S, Vector3 T, Vector3 Axis)[] Faces =
    [
        (-Vector3.UnitZ, -Vector3.UnitY, Vector3.UnitX),
        (Vector3.UnitZ, -Vector3.UnitY, -Vector3.UnitX),
        (Vector3.UnitX, Vector3.UnitZ, Vector3.UnitY),
        (Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitY),
        (Vector3.UnitX, -Vector3.UnitY, Vector3.UnitZ),
        (-Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ),
    ];

    private readonly GL _gl;
    private readonly ShaderProgram _sky,
        _filter;
    private readonly uint _framebuffer;
    private readonly Queue<Action> _steps = new();
    private int _version;

    public uint Clear { get; }
    private readonly uint _source;
    public uint Specular { get; }
    public uint Diffuse { get; }

    public SkyProbe(GL gl, ShaderLibrary shaders)
    {
        _gl = gl;
        _sky = shaders.Add("fullscreen.vert", "probe_sky.frag").WithSamplers(("uNoise", Units.Noise));
        _filter = shaders.Add("fullscreen.vert", "probe_filter.frag").WithSamplers(("uSource", Units.Specular));
        _framebuffer = gl.GenFramebuffer();
        Clear = Cube(gl, ClearSize, 1);
        _source = Cube(gl, SourceSize, Mips);
        Specular = Cube(gl, SourceSize, Mips);
        Diffuse = Cube(gl, DiffuseSize, 1);
    }

    /// <summary>Needs the frame block bound. The first call does everything at once.</summary>
    public void Update(int wanted, bool atOnce)
    {
        atOnce |= _version == 0; // never start with a black sky
        if (wanted != _version && (_steps.Count == 0 || atOnce))
        {
            _steps.Clear();
            QueueRefresh();
            _version = wanted;
        }
        if (_steps.Count == 0)
            return;
        _gl.Disable(EnableCap.DepthTest);
        _gl.Disable(EnableCap.Blend);
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        for (var i = atOnce ? int.MaxValue : 3; i > 0 && _steps.TryDequeue(out var step); i--)
            step();
    }

    public void Dispose()
    {
        foreach (var texture in new[] { Clear, _source, Specular, Diffuse })
            _gl.DeleteTexture(texture);
        _gl.DeleteFramebuffer(_framebuffer);
    }

    private void QueueRefresh()
    {
        for (var f = 0; f < 6; f++)
        {
            var face = f;
            _steps.Enqueue(() => DrawSky(Clear, ClearSize, face, 0));
        }
        for (var f = 0; f < 6; f++)
        {
            var face = f;
            _steps.Enqueue(() => DrawSky(_source, SourceSize, face, 1));
        }
        _steps.Enqueue(() =>
        {
            BindCube(_source);
            _gl.GenerateMipmap(TextureTarget.TextureCubeMap);
        });
        for (var f = 0; f < 6; f++)
        {
            var face = f;
            _steps.Enqueue(() => Filter(Diffuse, DiffuseSize, face, 0, -1));
        }
        for (var m = 0; m < Mips; m++)
        for (var f = 0; f < 6; f++)
        {
            int face = f,
                mip = m;
            _steps.Enqueue(() => Filter(Specular, SourceSize >> mip, face, mip, mip / (Mips - 1f)));
        }
    }

    private void DrawSky(uint target, int size, int face, float clouds)
    {
        _sky.Use();
        _sky.Set("uFace", FaceMatrix(face));
        _sky.Set("uWithClouds", clouds);
        Draw(target, size, face, 0);
    }

    private void Filter(uint target, int size, int face, int mip, float roughness)
    {
        BindCube(_source);
        _filter.Use();
        _filter.Set("uFace", FaceMatrix(face));
        _filter.Set("uRoughness", roughness);
        Draw(target, size, face, mip);
    }

    private void BindCube(uint texture)
    {
        _gl.ActiveTexture(TextureUnit.Texture0 + Units.Specular);
        _gl.BindTexture(TextureTarget.TextureCubeMap, texture);
    }

    private void Draw(uint target, int size, int face, int mip)
    {
        _gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.ColorAttachment0,
            TextureTarget.TextureCubeMapPositiveX + face,
            target,
            mip
        );
        _gl.Viewport(0, 0, (uint)size, (uint)size);
        _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    internal static Matrix4x4 FaceMatrix(int face)
    {
        var (s, t, axis) = Faces[face];
        return new Matrix4x4(s.X, s.Y, s.Z, 0, t.X, t.Y, t.Z, 0, axis.X, axis.Y, axis.Z, 0, 0, 0, 0, 1);
    }

    internal static uint Cube(GL gl, int size, int mips)
    {
        var texture = gl.GenTexture();
        gl.BindTexture(TextureTarget.TextureCubeMap, texture);
        for (var mip = 0; mip < mips; mip++)
        for (var face = 0; face < 6; face++)
            gl.TexImage2D(
                TextureTarget.TextureCubeMapPositiveX + face,
                mip,
                InternalFormat.Rgba16f,
                (uint)(size >> mip),
                (uint)(size >> mip),
                0,
                PixelFormat.Rgba,
                PixelType.Float,
                null
            );
        gl.TexParameter(
            TextureTarget.TextureCubeMap,
            TextureParameterName.TextureMinFilter,
            (int)(mips > 1 ? GLEnum.LinearMipmapLinear : GLEnum.Linear)
        );
        gl.TexParameter(TextureTarget.TextureCubeMap, TextureParameterName.TextureMagFilter, (int)GLEnum.Linear);
        gl.TexParameter(TextureTarget.TextureCubeMap, TextureParameterName.TextureMaxLevel, mips - 1);
        foreach (var wrap in new[] { TextureParameterName.TextureWrapS, TextureParameterName.TextureWrapT, TextureParameterName.TextureWrapR })
            gl.TexParameter(TextureTarget.TextureCubeMap, wrap, (int)GLEnum.ClampToEdge);
        return texture;
    }
}
