using SkiaSharp;

namespace Movaria.Interface.Controls;

public sealed class Icon : Element
{
    public Icon(Symbol kind, float size = 24, SKColor? color = null)
    {
        Kind = kind;
        Color = color ?? Palette.Paper;
        Width = Height = size;
    }

    public Symbol Kind
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Invalidate();
            }
        }
    }
    public SKColor Color
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Invalidate();
            }
        }
    }

    protected override void Paint(Painter painter) => painter.Icon(Kind, LocalBounds, Color);
}

public enum ImageFit
{
    Contain,
    Cover,
}

public sealed class Picture(SKImage? image, ImageFit fit = ImageFit.Contain) : Element
{
    public SKImage? Image
    {
        get;
        set
        {
            field = value;
            Invalidate();
        }
    } = image;

    protected override void Paint(Painter painter)
    {
        if (Image is null)
            return;
        var source = new SKRect(0, 0, Image.Width, Image.Height);
        if (fit == ImageFit.Contain)
        {
            painter.Image(Image, source, LocalBounds.AspectFit(source.Size));
            return;
        }
        var zoom = Math.Max(Bounds.Width / Image.Width, Bounds.Height / Image.Height);
        float width = Bounds.Width / zoom,
            height = Bounds.Height / zoom;
        painter.Image(Image, SKRect.Create((Image.Width - width) / 2, (Image.Height - height) / 2, width, height), LocalBounds);
    }
}

/// <summary>A hole in the interface through which a texture of the 3D renderer shows: a turning car, a live camera.</summary>
public sealed class Viewport3D : Element, IUnderlay
{
    /// <summary>An OpenGL texture of the same context, first row at the top. It may change every frame.</summary>
    public uint Texture { get; set; }
    public float Radius { get; set; } = Corner.Medium;

    public bool TryGetQuad(out UnderlayQuad quad)
    {
        quad = default;
        if (Texture == 0 || !TryGetPlacement(out var area, out var clip, out var opacity))
            return false;
        quad = new UnderlayQuad(area, clip, Radius, 0, opacity, SKColors.Transparent, Texture);
        return true;
    }
}
