using Silk.NET.OpenGL;
using SkiaSharp;

namespace Movaria.Interface.Rendering;

/// <summary>The texture of one layer and a way to paint into it.</summary>
internal abstract class LayerSurface(GL gl, int width, int height) : IDisposable
{
    public int Width { get; } = width;
    public int Height { get; } = height;
    public uint Texture { get; } = CreateTexture(gl, width, height);
    public SKCanvas Canvas => Surface.Canvas;
    protected GL Gl { get; } = gl;
    protected abstract SKSurface Surface { get; }

    /// <returns>The number of repainted pixels.</returns>
    public long Paint(UiLayer layer, Painter painter)
    {
        var scale = layer.Root.Scale;
        var canvas = painter.Canvas = Canvas;
        var pixels = 0L;
        for (var i = 0; i < layer.Dirty.Count; i++)
        {
            var area = ToPixels(layer.Dirty[i], scale);
            if (area.Width <= 0 || area.Height <= 0)
                continue;
            canvas.Save();
            canvas.ClipRect(area, SKClipOperation.Intersect, false);
            canvas.Clear(SKColors.Transparent);
            canvas.Scale(scale);
            layer.Paint(painter);
            canvas.Restore();
            Painted(area);
            pixels += (long)area.Width * area.Height;
        }
        layer.Dirty.Clear();
        return pixels;
    }

    /// <summary>Paints something that floats, from the upper left corner of its extent.</summary>
    public void Paint(Element floating, Painter painter, float scale)
    {
        var canvas = painter.Canvas = Canvas;
        var extent = floating.Extent();
        canvas.Save();
        canvas.Clear(SKColors.Transparent);
        canvas.Scale(scale);
        canvas.Translate(-extent.Left, -extent.Top);
        floating.PaintFloating(painter);
        canvas.Restore();
        Painted(new SKRectI(0, 0, Width, Height));
    }

    public virtual void Dispose()
    {
        Surface.Dispose();
        Gl.DeleteTexture(Texture);
    }

    protected virtual void Painted(SKRectI area) { }

    private SKRectI ToPixels(SKRect area, float scale) =>
        new(
            Math.Max(0, (int)MathF.Floor(area.Left * scale) - 1),
            Math.Max(0, (int)MathF.Floor(area.Top * scale) - 1),
            Math.Min(Width, (int)MathF.Ceiling(area.Right * scale) + 1),
            Math.Min(Height, (int)MathF.Ceiling(area.Bottom * scale) + 1)
        );

    private static unsafe uint CreateTexture(GL gl, int width, int height)
    {
        var texture = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, texture);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        return texture;
    }
}

/// <summary>Skia draws with the GPU straight into the texture.</summary>
internal sealed class GpuLayerSurface : LayerSurface
{
    private readonly GRBackendTexture _target;

    public GpuLayerSurface(GL gl, GRContext context, int width, int height)
        : base(gl, width, height)
    {
        _target = new GRBackendTexture(width, height, false, new GRGlTextureInfo((uint)TextureTarget.Texture2D, Texture, (uint)InternalFormat.Rgba8));
        Surface = SKSurface.Create(
            context,
            _target,
            GRSurfaceOrigin.TopLeft,
            0,
            SKColorType.Rgba8888,
            new SKSurfaceProperties(SKPixelGeometry.Unknown)
        );
    }

    protected override SKSurface Surface { get; }

    public override void Dispose()
    {
        base.Dispose();
        _target.Dispose();
    }
}

/// <summary>Skia draws on the processor and the changed parts are uploaded: for machines where its GPU side fails.</summary>
internal sealed class RasterLayerSurface(GL gl, int width, int height) : LayerSurface(gl, width, height)
{
    protected override SKSurface Surface { get; } = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));

    protected override unsafe void Painted(SKRectI area)
    {
        using var pixels = Surface.PeekPixels();
        Gl.BindTexture(TextureTarget.Texture2D, Texture);
        Gl.PixelStore(PixelStoreParameter.UnpackRowLength, Width);
        Gl.TexSubImage2D(
            TextureTarget.Texture2D,
            0,
            area.Left,
            area.Top,
            (uint)area.Width,
            (uint)area.Height,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            (void*)pixels.GetPixels(area.Left, area.Top)
        );
        Gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
    }
}
