using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>A ready-made colour to pick; the chosen one wears a frame.</summary>
public sealed class Swatch : ClickControl
{
    public Swatch(SKColor color, float size = 40)
    {
        Color = color;
        Height = size;
    }

    public SKColor Color
    {
        get;
        set
        {
            field = value;
            Invalidate();
        }
    }

    public bool Chosen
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

    protected override float Overhang => 14;

    protected override bool LeavesConfirmKey => Chosen;

    protected override void Paint(Painter painter)
    {
        var area = RectMath.Inflate(LocalBounds, Hover.Value * 1.5f - Press.Value * 2);
        painter.Fill(area, Color, Corner.Small, Corner.Lean);
        painter.Outline(area, Palette.Paper.WithAlpha(50), 1, Corner.Small, Corner.Lean);
        if (Chosen)
        {
            painter.Outline(RectMath.Inflate(area, 4), Palette.Signal, 2, Corner.Medium, Corner.Lean);
            // The ring of the focus lies just where this frame is.
            var ring = Palette.Signal.WithAlpha((byte)(255 * Math.Clamp(Ring.Value, 0, 1)));
            painter.Outline(RectMath.Inflate(area, 8), ring, 2, Corner.Medium, Corner.Lean);
        }
        PaintRing(painter, Corner.Small, Corner.Lean);
    }
}
