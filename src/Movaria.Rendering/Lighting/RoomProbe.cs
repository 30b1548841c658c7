using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Lighting;

/// <summary>A picture of the room in all directions, and its blurred copies. Finer than the sky's: lamps must stay sharp on paint.</summary>
internal sealed class RoomProbe : IDisposable
{
    private const int SourceSize = 1024,
        SpecularSize = 512,
        DiffuseSize = 8,
        Mips = 6;

    private readonly GL _gl;
    private readonly ShaderProgram _filter;
    private readonly RenderTarget _face;
    private readonly uint _framebuffer,
        _source;

    public uint Specular { get; }
    public uint Diffuse { get; }

    public RoomProbe(GL gl)
    {
        _gl = gl;
        _filter = new ShaderProgram(gl, "fullscreen.vert", "probe_filter.frag").WithSamplers(("uSource", Units.Specular));
        _face = new RenderTarget(gl, SourceSize, SourceSize, InternalFormat.Rgba16f, depth: true);
        _framebuffer = gl.GenFramebuffer();
        _source = SkyProbe.Cube(gl, SourceSize, 11);
        Specular = SkyProbe.Cube(gl, SpecularSize, Mips);
        Diffuse = SkyProbe.Cube(gl, DiffuseSize, 1);
        // The first round has to start in the dark, not with what was left in memory.
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        gl.ClearColor(0, 0, 0, 0);
        for (var i = 0; i < 6; i++)
        {
            Clear(Diffuse, i, 0);
            for (var mip = 0; mip < Mips; mip++)
                Clear(Specular, i, mip);
        }
    }

    private void Clear(uint target, int side, int mip)
    {
        _gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.ColorAttachment0,
            TextureTarget.TextureCubeMapPositiveX + side,
            target,
            mip
        );
        _gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <param name="draw">Draws the room with the given view-projection into the bound target.</param>
    public void Capture(Vector3 centre, Action<Matrix4x4> draw)
    {
        const float near = .05f,
            far = 200;
        var lens = new Matrix4x4(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, (far + near) / (far - near), 1, 0, 0, -2 * far * near / (far - near), 0);
        for (var i = 0; i < 6; i++)
        {
            var (s, t, axis) = SkyProbe.Faces[i];
            var view = new Matrix4x4(
                s.X,
                t.X,
                axis.X,
                0,
                s.Y,
                t.Y,
                axis.Y,
                0,
                s.Z,
                t.Z,
                axis.Z,
                0,
                -Vector3.Dot(s, centre),
                -Vector3.Dot(t, centre),
                -Vector3.Dot(axis, centre),
                1
            );
            _face.Begin();
            draw(view * lens);
            _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _face.Framebuffer);
            Bind(_source);
            _gl.CopyTexSubImage2D(TextureTarget.TextureCubeMapPositiveX + i, 0, 0, 0, 0, 0, SourceSize, SourceSize);
        }
        _gl.GenerateMipmap(TextureTarget.TextureCubeMap);

        _gl.Disable(EnableCap.DepthTest);
        _gl.Disable(EnableCap.Blend);
        _gl.Disable(EnableCap.CullFace);
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        for (var i = 0; i < 6; i++)
        {
            Filter(Diffuse, DiffuseSize, i, 0, -1);
            for (var mip = 0; mip < Mips; mip++)
                Filter(Specular, SpecularSize >> mip, i, mip, mip / (Mips - 1f));
        }
    }

    public void Dispose()
    {
        foreach (var texture in new[] { _source, Specular, Diffuse })
            _gl.DeleteTexture(texture);
        _gl.DeleteFramebuffer(_framebuffer);
        _face.Dispose();
        _filter.Dispose();
    }

    private void Filter(uint target, int size, int side, int mip, float roughness)
    {
        _filter.Use();
        _filter.Set("uFace", SkyProbe.FaceMatrix(side));
        _filter.Set("uRoughness", roughness);
        _filter.Set("uFiner", MathF.Log2(SourceSize / 64f));
        _gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.ColorAttachment0,
            TextureTarget.TextureCubeMapPositiveX + side,
            target,
            mip
        );
        _gl.Viewport(0, 0, (uint)size, (uint)size);
        _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    private void Bind(uint texture)
    {
        _gl.ActiveTexture(TextureUnit.Texture0 + Units.Specular);
        _gl.BindTexture(TextureTarget.TextureCubeMap, texture);
    }
}
