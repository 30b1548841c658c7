using SkiaSharp;

namespace Movaria.Interface.Controls;

public enum PanelLook
{
    None,
    Glass,
    Solid,
    Veil,
}

/// <summary>The background of a group: frosted glass over the 3D world, solid, or a light veil on another panel.</summary>
public class Panel(PanelLook surface = PanelLook.Glass) : Element, IUnderlay
{
    public PanelLook Surface
    {
        get;
        set
        {
            field = value;
            Invalidate();
        }
    } = surface;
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

    public bool TryGetQuad(out UnderlayQuad quad)
    {
        quad = default;
        if (Surface != PanelLook.Glass || !TryGetPlacement(out var area, out var clip, out var opacity))
            return false;
        quad = new UnderlayQuad(area, clip, Radius, Lean, opacity, Tint ?? Palette.Glass, 0);
        return true;
    }

    protected override void Paint(Painter painter)
    {
        var area = LocalBounds;
        if (Shadow)
            painter.Shadow(area, Radius, 32, 10, Palette.Ink.WithAlpha(150));
        if (Surface == PanelLook.Solid)
            painter.Fill(area, Tint ?? Palette.Asphalt, Radius, Lean);
        if (Surface == PanelLook.Veil)
            painter.Fill(area, Tint ?? Palette.Veil, Radius, Lean);
        if (Brush is not null)
            painter.Fill(area, Brush, Radius, Lean);
        if (Edge && Surface != PanelLook.None)
            painter.Outline(area, Palette.Hairline, 1, Radius, Lean);
    }
}

/// <summary>A thin line between groups.</summary>
public sealed class Divider : Element
{
    public Divider() => Height = 1;

    protected override void Paint(Painter painter) => painter.Fill(LocalBounds, Palette.Hairline);
}
