using SkiaSharp;

namespace Movaria.Interface.Controls;

public enum ButtonKind
{
    Primary,
    Secondary,
    Quiet,
    Danger,
}

/// <summary>A leaning slab: solid signal colour for the one thing to do, glassy for the rest.</summary>
public sealed class Button : ClickControl
{
    private readonly ButtonKind _kind;
    private readonly Brush _signal = Brush.Linear(90, new SKColor(0xFFE6FF74), Palette.Signal);
    private readonly Label? _label;

    public Button(string text, ButtonKind kind = ButtonKind.Secondary, Symbol? icon = null)
    {
        _kind = kind;
        var ink = kind == ButtonKind.Primary ? Palette.Ink : Palette.Paper;
        Height = 48;
        Padding = new Edges(text.Length == 0 ? 12 : 24, 0);
        MinWidth = 48;
        var row = new Row(Space.S) { Anchor = Anchor.Center };
        row.Align = Align.Center;
        if (icon is { } picture)
            row.Add(picture.Icon(22, ink));
        if (text.Length > 0)
            row.Add(_label = new Label(text, TypeScale.Button, ink) { Shrinks = true });
        Add(row);
    }

    public string Text
    {
        get => _label?.Text ?? "";
        set
        {
            if (_label is not null)
                _label.Text = value;
        }
    }

    protected override float Overhang => 30;

    protected override void Paint(Painter painter)
    {
        var area = LocalBounds;
        area.Inflate(-Press.Value * 3, -Press.Value * 1.5f);
        var hover = Hover.Value;
        switch (_kind)
        {
            case ButtonKind.Primary:
                if (hover > 0)
                    painter.Glow(area, Palette.Signal.WithAlpha((byte)(70 * hover)), Corner.Small, 18, Corner.Lean);
                painter.Fill(area, _signal, Corner.Small, Corner.Lean);
                painter.Fill(area, SKColors.White.WithAlpha((byte)(70 * hover)), Corner.Small, Corner.Lean);
                break;
            case ButtonKind.Danger:
                painter.Fill(area, Palette.Brake.WithAlpha((byte)(60 + 130 * hover)), Corner.Small, Corner.Lean);
                painter.Outline(area, Palette.Brake, 1, Corner.Small, Corner.Lean);
                break;
            case ButtonKind.Secondary:
                painter.Fill(area, Palette.Paper.WithAlpha((byte)(22 + 30 * hover)), Corner.Small, Corner.Lean);
                painter.Outline(area, Palette.Paper.WithAlpha((byte)(34 + 60 * hover)), 1, Corner.Small, Corner.Lean);
                break;
            default:
                if (hover > 0)
                    painter.Fill(area, Palette.Paper.WithAlpha((byte)(24 * hover)), Corner.Small, Corner.Lean);
                break;
        }
        PaintRing(painter, Corner.Small, Corner.Lean);
    }
}
