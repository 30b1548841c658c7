using Movaria.Rendering.Post;
using Movaria.Rendering.Scene;
using Silk.NET.OpenGL;

namespace Movaria.Rendering;

// A large picture in the middle of the game. Without a graphics card it takes seconds, so it is drawn a strip at a time.
public sealed unsafe partial class Renderer
{
    private const int LinesOfStrip = 30;

    /// <summary>
    /// Draws one camera like <see cref="Render"/>, in pieces, and tells the share that is done. Until the last one no other
    /// view may be drawn, and nothing in the world may change.
    /// </summary>
    public IEnumerable<float> RenderInStrips(Camera camera, CameraView view)
    {
        _textures.Finish(withRelief: true);
        (PictureSteps Steps, int Lines)[] parts =
        [
            (PictureSteps.Shadows0, 0),
            (PictureSteps.Shadows1, 0),
            (PictureSteps.Shadows2, 0),
            (PictureSteps.Mirror, view.Height / 2),
            (PictureSteps.Scene, view.Height),
            (PictureSteps.Occlusion, 0),
            (PictureSteps.Focus, view.Height),
            (PictureSteps.Bloom, 0),
            (PictureSteps.Grade, view.Height),
            (PictureSteps.Smooth, view.Height),
        ];
        int StripsOf(int lines) => _card.IsThere ? 1 : Math.Max(1, lines / LinesOfStrip);
        var (done, all) = (0f, parts.Sum(part => StripsOf(part.Lines)));
        foreach (var (steps, lines) in parts)
        {
            var strips = StripsOf(lines);
            for (var i = 0; i < strips; i++)
            {
                if (strips > 1)
                {
                    var from = lines * i / strips;
                    _gl.Enable(EnableCap.ScissorTest);
                    _gl.Scissor(0, from, (uint)view.Width, (uint)(lines * (i + 1) / strips - from));
                }

                _pictures.Target = view.Light.Id;
                RenderFull(camera, view, steps);
                _gl.Disable(EnableCap.ScissorTest);
                // Without this the driver would put off the work on all strips until the picture is read.
                _gl.Finish();
                yield return ++done / all;
            }
        }
    }
}
