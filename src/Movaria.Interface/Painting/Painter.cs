using System.Collections.Concurrent;
using SkiaSharp;

namespace Movaria.Interface.Painting;

/// <summary>
/// The drawing vocabulary of the interface. Paints are reused and every colour is faded by the opacity of the
/// ancestors, so a repaint allocates nothing and fading a panel needs no extra buffer.
/// </summary>
public sealed class Painter
{
    private static readonly ConcurrentDictionary<float, SKMaskFilter> Blurs = [];
    private readonly SKPaint _fill = new() { IsAntialias = true };
    private readonly SKPaint _stroke = new() { IsAntialias = true, Style = SKPaintStyle.Stroke };
    private readonly SKPaint _soft = new() { IsAntialias = true };
    private readonly SKPaint _picture = new() { IsAntialias = true };
    private readonly SKRoundRect _hole = new();
    private readonly SKPaint _eraser = new()
    {
        BlendMode = SKBlendMode.DstIn,
        Shader = SKShader.CreateLinearGradient(
            new SKPoint(-0.5f, 0),
            new SKPoint(0.5f, 0),
            [SKColors.Transparent, SKColors.White],
            null,
            SKShaderTileMode.Clamp
        ),
    };

    public SKCanvas Canvas { get; internal set; } = null!;
    public float Alpha { get; internal set; } = 1;

    /// <summary>For pictures that are prepared outside a repaint.</summary>
    public static Painter For(SKCanvas canvas) => new() { Canvas = canvas };

    public void Fill(SKRect area, SKColor color, float radius = 0, float lean = 0)
    {
        _fill.Color = Fade(color);
        Shape(area, radius, lean, _fill);
    }

    public void Fill(SKRect area, Brush brush, float radius = 0, float lean = 0, float opacity = 1)
    {
        _fill.Color = Fade(SKColors.White, opacity);
        _fill.Shader = brush.For(area);
        Shape(area, radius, lean, _fill);
        _fill.Shader = null;
    }

    public void Outline(SKRect area, SKColor color, float thickness = 1, float radius = 0, float lean = 0)
    {
        // Drawn inside the edge, so that neighbours never overlap.
        area.Inflate(-thickness / 2, -thickness / 2);
        _stroke.Color = Fade(color);
        _stroke.StrokeWidth = thickness;
        Shape(area, Math.Max(0, radius - thickness / 2), lean, _stroke);
    }

    /// <summary>A soft shadow around the shape, left out under it: the shape may be glass.</summary>
    public void Shadow(SKRect area, float radius, float blur, float drop, SKColor color)
    {
        Canvas.Save();
        _hole.SetRect(area, radius, radius);
        Canvas.ClipRoundRect(_hole, SKClipOperation.Difference, true);
        Glow(SKRect.Create(area.Left, area.Top + drop, area.Width, area.Height), color, radius, blur);
        Canvas.Restore();
    }

    public void Glow(SKRect area, SKColor color, float radius, float blur, float lean = 0)
    {
        if (!Blurs.TryGetValue(blur, out var filter))
            Blurs[blur] = filter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur / 2);
        _soft.MaskFilter = filter;
        _soft.Color = Fade(color);
        Shape(area, radius, lean, _soft);
    }

    /// <summary>What is painted until <see cref="EndMask"/> can fade out at the ends.</summary>
    public void BeginMask(SKRect area) => Canvas.SaveLayer(area, null);

    public void EndMask(SKRect area, bool horizontal, float start, float end)
    {
        Canvas.Save();
        if (start > 0)
            Erase(
                horizontal
                    ? new SKRect(area.Left, area.Top, area.Left + start, area.Bottom)
                    : new SKRect(area.Left, area.Top, area.Right, area.Top + start),
                horizontal ? 0 : 90
            );
        if (end > 0)
            Erase(
                horizontal
                    ? new SKRect(area.Right - end, area.Top, area.Right, area.Bottom)
                    : new SKRect(area.Left, area.Bottom - end, area.Right, area.Bottom),
                horizontal ? 180 : 270
            );
        Canvas.Restore();
        Canvas.Restore();
    }

    private void Erase(SKRect area, float degrees)
    {
        // One unit wide and scaled to size, so that a single shader serves every mask.
        Canvas.Save();
        Canvas.Translate(area.MidX, area.MidY);
        Canvas.RotateDegrees(degrees);
        var (along, across) = degrees % 180 == 0 ? (area.Width, area.Height) : (area.Height, area.Width);
        Canvas.Scale(along, across);
        Canvas.DrawRect(-0.5f, -0.5f, 1, 1, _eraser);
        Canvas.Restore();
    }

    public void Line(float x0, float y0, float x1, float y1, SKColor color, float thickness = 1, bool round = false)
    {
        _stroke.Color = Fade(color);
        _stroke.StrokeWidth = thickness;
        _stroke.StrokeCap = round ? SKStrokeCap.Round : SKStrokeCap.Butt;
        Canvas.DrawLine(x0, y0, x1, y1, _stroke);
        _stroke.StrokeCap = SKStrokeCap.Butt;
    }

    /// <param name="start">Degrees clockwise from the right.</param>
    public void Arc(SKPoint center, float radius, float start, float sweep, SKColor color, float thickness, bool round = false)
    {
        _stroke.Color = Fade(color);
        _stroke.StrokeWidth = thickness;
        _stroke.StrokeCap = round ? SKStrokeCap.Round : SKStrokeCap.Butt;
        Canvas.DrawArc(new SKRect(center.X - radius, center.Y - radius, center.X + radius, center.Y + radius), start, sweep, false, _stroke);
        _stroke.StrokeCap = SKStrokeCap.Butt;
    }

    public void Circle(SKPoint center, float radius, SKColor color)
    {
        _fill.Color = Fade(color);
        Canvas.DrawCircle(center, radius, _fill);
    }

    public void Ring(SKPoint center, float radius, SKColor color, float thickness)
    {
        _stroke.Color = Fade(color);
        _stroke.StrokeWidth = thickness;
        Canvas.DrawCircle(center, radius, _stroke);
    }

    public void Path(SKPath path, SKColor color)
    {
        _fill.Color = Fade(color);
        Canvas.DrawPath(path, _fill);
    }

    public void PathOutline(SKPath path, SKColor color, float thickness)
    {
        _stroke.Color = Fade(color);
        _stroke.StrokeWidth = thickness;
        _stroke.StrokeCap = SKStrokeCap.Round;
        _stroke.StrokeJoin = SKStrokeJoin.Round;
        Canvas.DrawPath(path, _stroke);
        _stroke.StrokeCap = SKStrokeCap.Butt;
        _stroke.StrokeJoin = SKStrokeJoin.Miter;
    }

    public void Text(ShapedText text, float x, float baseline, SKColor color)
    {
        if (text.Blob is null)
            return;
        _fill.Color = Fade(color);
        Canvas.DrawText(text.Blob, x, baseline, _fill);
    }

    /// <summary>A short text centred on a point, for gauges and badges.</summary>
    public void TextAt(string text, TextStyle style, SKPoint center, SKColor color)
    {
        // These digits have no kerning, so they can be drawn one by one. That leaves no garbage when an instrument shows a
        // new number in every frame.
        if ((style.Tabular || text.Length == 1) && text.AsSpan().TrimStart("0123456789").IsEmpty)
        {
            var digits = TextShaper.Digits(style);
            var width = -style.Tracking;
            foreach (var digit in text)
                width += digits[digit - TextShaper.FirstDigit].Width + style.Tracking;
            Figure(text, style, center.X - width / 2, center.Y, color);
            return;
        }

        var shaped = TextShaper.Shape(text, style);
        Text(shaped, center.X - shaped.Width / 2, Baseline(style, center.Y), color);
    }

    /// <summary>A number or a time ("1:02.34") that begins at the left and is centred on a height. It leaves no garbage.</summary>
    public void Figure(ReadOnlySpan<char> figure, TextStyle style, float left, float middle, SKColor color)
    {
        var digits = TextShaper.Digits(style);
        foreach (var sign in figure)
        {
            var digit = digits[sign - TextShaper.FirstDigit];
            Text(digit, left, Baseline(style, middle), color);
            left += digit.Width + style.Tracking;
        }
    }

    private static float Baseline(TextStyle style, float middle) => middle + style.Size * 0.355f;

    public void Icon(Symbol kind, SKRect area, SKColor color)
    {
        var size = Math.Min(area.Width, area.Height);
        Canvas.Save();
        Canvas.Translate(area.MidX - size / 2, area.MidY - size / 2);
        Canvas.Scale(size / IconShapes.Grid);
        Path(IconShapes.Get(kind), color);
        Canvas.Restore();
    }

    /// <summary>Fills the area with a picture of about its size, which needs no smaller copies made of it.</summary>
    public void Photo(SKImage image, SKRect area, float opacity = 1)
    {
        _picture.Color = Fade(SKColors.White, opacity);
        Canvas.DrawImage(
            image,
            SKRect.Create(image.Width, image.Height).AspectFit(area.Size),
            area,
            new SKSamplingOptions(SKFilterMode.Linear),
            _picture
        );
    }

    /// <summary>The same for a part of a larger picture: with hard edges the parts meet without a seam, at any angle.</summary>
    public void Piece(SKImage image, SKRect area)
    {
        _picture.IsAntialias = false;
        Photo(image, area);
        _picture.IsAntialias = true;
    }

    /// <summary>Smooth at any scale.</summary>
    public void Image(SKImage image, SKRect source, SKRect target)
    {
        _picture.Color = Fade(SKColors.White);
        Canvas.DrawImage(image, source, target, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), _picture);
    }

    private void Shape(SKRect area, float radius, float lean, SKPaint paint)
    {
        if (lean == 0)
        {
            if (radius > 0)
                Canvas.DrawRoundRect(area, radius, radius, paint);
            else
                Canvas.DrawRect(area, paint);
            return;
        }
        // A skewed canvas slants rounded corners too, and needs no path object.
        Canvas.Save();
        Canvas.Translate(0, area.MidY);
        Canvas.Skew(-lean, 0);
        Canvas.Translate(0, -area.MidY);
        Shape(area, radius, 0, paint);
        Canvas.Restore();
    }

    private SKColor Fade(SKColor color, float opacity = 1) =>
        Alpha * opacity >= 1 ? color : color.WithAlpha((byte)(color.Alpha * Math.Clamp(Alpha * opacity, 0, 1) + 0.5f));
}
