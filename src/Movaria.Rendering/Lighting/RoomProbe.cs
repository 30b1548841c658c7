using Movaria.Rendering.Gl;
using Movaria.Rendering.Scene;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Lighting;

/// <summary>A cube map of the room, used as light. It is finer than the sky's: lamps must stay sharp on paint.</summary>
internal sealed class RoomProbe(GL gl, ShaderProgram filter, uint emptyVertexArray) : IDisposable
{
    private const int CoarseSize = 128;

    /// <summary>Of a side in pixels; set it before the first room is taken.</summary>
    public int SharpSize { get; set; } = 512;

    /// <summary>None until the first room is taken.</summary>
    public Surroundings? Light { get; private set; }

    /// <summary>The first round has to start in the dark, not with what was left in memory.</summary>
    public void Darken() => MakeRoom().Darken();

    public Surroundings MakeRoom() => Light ??= new Surroundings(gl, filter, SharpSize);

    /// <summary>One bounce of the light, in pieces between which others may draw.</summary>
    /// <param name="draw">Draws the room with the given view-projection into the bound target.</param>
    public IEnumerable<float> Capture(Vector3 centre, bool isSharp, Action<Matrix4x4> draw)
    {
        var size = isSharp ? SharpSize : CoarseSize;
        using var picture = new LightCube(gl, size, BitOperations.Log2((uint)size) + 1);
        // Drawn twice as large, or thin lamps would break into dots.
        using var large = new RenderTarget(gl, 2 * size, 2 * size, LightCube.Format, depth: true);
        for (var face = 0; face < LightCube.Faces; face++)
        {
            large.Begin();
            draw(ViewOf(face, centre));
            picture.Begin(face);
            gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, large.Framebuffer);
            gl.BlitFramebuffer(0, 0, large.Width, large.Height, 0, 0, size, size, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Linear);
            yield return (face + 1) / 12f;
        }

        picture.Shrink();
        for (var face = 0; face < LightCube.Faces; face++)
        {
            gl.PaintOver();
            gl.Enable(EnableCap.TextureCubeMapSeamless);
            gl.BindVertexArray(emptyVertexArray);
            Light!.Blur(picture, face);
            yield return (face + 7) / 12f;
        }
    }

    public void Dispose() => Light?.Dispose();

    private static Matrix4x4 ViewOf(int face, Vector3 centre) =>
        Matrix4x4.CreateTranslation(-centre)
        * Matrix4x4.Transpose(LightCube.TurnOf(face))
        * new Camera
        {
            FieldOfView = 90,
            Near = .05f,
            Far = 200,
        }.Projection(aspect: 1);
}
