using Silk.NET.OpenGL;

namespace Movaria.Interface.Rendering;

/// <summary>
/// Skia leaves its own state behind. Asking OpenGL what was set before is slow on real drivers, so after the
/// interface everything it may touch is put back to the value a new context has; the 3D renderer starts from there.
/// </summary>
public static class GlDefaults
{
    private const int TextureUnits = 8;

    public static void Restore(GL gl)
    {
        gl.UseProgram(0);
        gl.BindVertexArray(0);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, 0);
        gl.BindBuffer(BufferTargetARB.PixelUnpackBuffer, 0);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        for (var unit = TextureUnits - 1; unit >= 0; unit--)
        {
            gl.ActiveTexture(TextureUnit.Texture0 + unit);
            gl.BindTexture(TextureTarget.Texture2D, 0);
            gl.BindSampler((uint)unit, 0);
        }
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.StencilTest);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        gl.Disable(EnableCap.FramebufferSrgb);
        gl.Enable(EnableCap.Multisample);
        gl.BlendEquation(BlendEquationModeEXT.FuncAdd);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.Zero);
        gl.ColorMask(true, true, true, true);
        gl.DepthMask(true);
        gl.StencilMask(uint.MaxValue);
        gl.FrontFace(FrontFaceDirection.Ccw);
        gl.PolygonMode(TriangleFace.FrontAndBack, PolygonMode.Fill);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 4);
        gl.PixelStore(PixelStoreParameter.PackRowLength, 0);
    }
}
