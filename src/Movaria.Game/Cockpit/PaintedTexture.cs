/*
 * Keeps a bitmap in memory, a painter that draws into it and a texture made from its pixels. What
 * is painted stays in the bitmap until Upload copies it to the texture, so call that after each
 * round of painting.
 */
using Movaria.Rendering;
using Movaria.Rendering.Gl;
using SkiaSharp;

namespace Movaria.Game.Cockpit;

/// <summary>A picture for a display in the car, painted like the interface.</summary>
internal sealed class PaintedTexture : IDisposable
{
    private readonly SKBitmap _bitmap;

    public PaintedTexture(Renderer renderer, int width, int height)
    {
        _bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        Painter = Painter.For(new SKCanvas(_bitmap));
        // Comes before the texture is made, so that its first content is black.
        Clear();
        Texture = renderer.CreateTexture(width, height, _bitmap.GetPixelSpan());
    }

    public Painter Painter { get; }

    public GpuTexture Texture { get; }

    public void Clear() => Painter.Canvas.Clear(SKColors.Black);

    public void Upload() => Texture.Update(_bitmap.GetPixelSpan());

    public void Dispose()
    {
        Texture.Dispose();
        // The canvas draws into the bitmap's memory, so it goes first.
        Painter.Canvas.Dispose();
        _bitmap.Dispose();
    }
}
