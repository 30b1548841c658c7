using SkiaSharp;

namespace Movaria.Interface.Controls;

public enum PanelLook
{
    Glass,
    Solid,
    Veil,
}

/// <summary>The background of a group: frosted glass over the 3D world, solid, or a light veil on another panel.</summary>
public class Panel(PanelLook surface = PanelLook.Glass) : Element
{
    public float Radius { get; set; } = Corner.Medium;
    public float Lean { get; set; }
    public bool Edge { get; set; } = true;
    public bool Shadow { get; set; }
    public SKColor? Tint
    {
        get;
        set
        {
            field = value;
            Invalidate();
        }
    }
    public Brush? Brush
    {
        get;
        set
        {
            field = value;
            Invalidate();
        }
    }

    protected override float Overhang => Shadow ? 56 : 1 + MathF.Abs(Lean) * Bounds.Height / 2;

    /// <summary>Where the glass is on the layer now, with all that its ancestors do to it. False while nothing of it shows.</summary>
    internal bool TryGetPane(out SKRect area, out SKRect clip, out float opacity)
    {
        area = LocalBounds;
        clip = new SKRect(-Unlimited, -Unlimited, Unlimited, Unlimited);
        opacity = 1;
        for (Element? e = this; e is not null; e = e.Parent)
        {
            if (!e.Visible)
                return false;
            if (e.ClipsChildren && e != this)
                clip = RectMath.Intersect(clip, e.ClipArea);
            opacity *= e.Opacity;
            area = e.ToParent(area);
            clip = e.ToParent(clip);
        }
        return opacity > Unseen && !RectMath.Intersect(area, clip).IsEmpty;
    }

    protected override void OnAttached()
    {
        if (surface == PanelLook.Glass)
            Layer!.Glass.Add(this);
    }

    protected override void OnDetached() => Layer!.Glass.Remove(this);

    protected override void Paint(Painter painter)
    {
        var area = LocalBounds;
        if (Shadow)
            painter.Shadow(area, Radius, 32, 10, Palette.Ink.WithAlpha(150));
        if (surface == PanelLook.Solid)
            painter.Fill(area, Tint ?? Palette.Asphalt, Radius, Lean);
        if (surface == PanelLook.Veil)
            painter.Fill(area, Tint ?? Palette.Veil, Radius, Lean);
        if (Brush is not null)
            painter.Fill(area, Brush, Radius, Lean);
        if (Edge)
            painter.Outline(area, Palette.Hairline, 1, Radius, Lean);
    }
}
