using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>Calls that always come together.</summary>
internal static class GlShortcuts
{
    extension(GL gl)
    {
        public void Bind(TextureTarget target, int unit, uint texture)
        {
            gl.ActiveTexture(TextureUnit.Texture0 + unit);
            gl.BindTexture(target, texture);
        }

        /// <summary>From now on what is drawn replaces whatever was there.</summary>
        public void PaintOver()
        {
            gl.Disable(EnableCap.DepthTest);
            gl.Disable(EnableCap.Blend);
            gl.Disable(EnableCap.CullFace);
        }

        /// <summary>Runs a program of fullscreen.vert on every pixel.</summary>
        public void CoverTarget() => gl.DrawArrays(PrimitiveType.Triangles, 0, 3);

        /// <summary>What is drawn next takes that share of each pixel.</summary>
        public void BlendIn(float share)
        {
            gl.Enable(EnableCap.Blend);
            gl.BlendColor(share, share, share, share);
            gl.BlendFunc(BlendingFactor.ConstantColor, BlendingFactor.OneMinusConstantColor);
        }
    }
}
