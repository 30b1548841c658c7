using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Lighting;

/// <summary>A picture of the room in all directions, and its blurred copies. Finer than the sky's: lamps must stay sharp on paint.</summary>
internal sealed class RoomProbe(GL gl, ShaderLibrary shaders, uint emptyVertexArray) : IDisposable
{
    private const int SharpSize = 512,
        CoarseSize = 128,
        DiffuseSize = 8,
        Mips = 6;

    private readonly ShaderProgram _filter = shaders.Add("fullscreen.vert", "probe_filter.frag").WithSamplers(("uSource", Units.Specular));
    private readonly uint _framebuffer = gl.GenFramebuffer();

    /// <summary>0 until the first room is taken.</summary>
    public uint Specular { get; private set; }
    public uint Diffuse { get; private set; }

    /// <summary>The first round has to start in the dark, not with what was left in memory.</summary>
    public void Darken()
    {
        if (Specular == 0)
            (Specular, Diffuse) = (SkyProbe.Cube(gl, SharpSize, Mips), SkyProbe.Cube(gl, DiffuseSize, 1));
        gl.ClearColor(0, 0, 0, 0);
        for (var side = 0; side < 6; side++)
        {
            Aim(Diffuse, side, 0);
            gl.Clear(ClearBufferMask.ColorBufferBit);
            for (var mip = 0; mip < Mips; mip++)
            {
                Aim(Specular, side, mip);
                gl.Clear(ClearBufferMask.ColorBufferBit);
            }
        }
    }

    /// <summary>One bounce of the light, in pieces between which others may draw.</summary>
    /// <param name="draw">Draws the room with the given view-projection into the bound target.</param>
    public IEnumerable<float> Capture(Vector3 centre, bool isSharp, Action<Matrix4x4> draw)
    {
        var size = isSharp ? SharpSize : CoarseSize;
        var source = SkyProbe.Cube(gl, size, BitOperations.Log2((uint)size) + 1);
        try
        {
            // Drawn twice as large, or thin lamps would break into dots.
            using var face = new RenderTarget(gl, 2 * size, 2 * size, InternalFormat.Rgba16f, depth: true);
            for (var side = 0; side < 6; side++)
            {
                face.Begin();
                draw(ViewOf(side, centre));
                Aim(source, side, 0);
                gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, face.Framebuffer);
                gl.BlitFramebuffer(0, 0, face.Width, face.Height, 0, 0, size, size, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Linear);
                yield return (side + 1) / 12f;
            }

            Bind(source);
            gl.GenerateMipmap(TextureTarget.TextureCubeMap);
            for (var side = 0; side < 6; side++)
            {
                Blur(source, size, side);
                yield return (side + 7) / 12f;
            }
        }
        finally
        {
            gl.DeleteTexture(source);
        }
    }

    public void Dispose()
    {
        gl.DeleteTexture(Specular);
        gl.DeleteTexture(Diffuse);
        gl.DeleteFramebuffer(_framebuffer);
    }

    private static Matrix4x4 ViewOf(int side, Vector3 centre)
    {
        const float near = .05f,
            far = 200;
        var lens = new Matrix4x4(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, (far + near) / (far - near), 1, 0, 0, -2 * far * near / (far - near), 0);
        return Matrix4x4.CreateTranslation(-centre) * Matrix4x4.Transpose(SkyProbe.FaceMatrix(side)) * lens;
    }

    private void Blur(uint source, int sourceSize, int side)
    {
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.CullFace);
        gl.BindVertexArray(emptyVertexArray);
        Bind(source);
        _filter.Use();
        _filter.Set("uFace", SkyProbe.FaceMatrix(side));
        _filter.Set("uFiner", MathF.Log2(sourceSize / 64f));
        Filter(Diffuse, DiffuseSize, side, 0, -1);
        for (var mip = 0; mip < Mips; mip++)
            Filter(Specular, SharpSize >> mip, side, mip, mip / (Mips - 1f));
    }

    private void Filter(uint target, int size, int side, int mip, float roughness)
    {
        _filter.Set("uRoughness", roughness);
        Aim(target, side, mip);
        gl.Viewport(0, 0, (uint)size, (uint)size);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    private void Aim(uint cube, int side, int mip)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.ColorAttachment0,
            TextureTarget.TextureCubeMapPositiveX + side,
            cube,
            mip
        );
    }

    private void Bind(uint texture)
    {
        gl.Enable(EnableCap.TextureCubeMapSeamless);
        gl.ActiveTexture(TextureUnit.Texture0 + Units.Specular);
        gl.BindTexture(TextureTarget.TextureCubeMap, texture);
    }
}
