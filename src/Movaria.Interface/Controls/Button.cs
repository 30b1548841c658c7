/*
 * Shows an icon, a text or both on a slab whose colours depend on its kind. The properties write
 * straight through to the icon and label, which hold the state, while clicks, keys and the hover,
 * press and ring values come from ClickControl. Paint blends those values into the slab each time
 * it is drawn.
 */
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
public class Button : ClickControl
{
    private readonly Brush _signal = Brush.Linear(90, new SKColor(0xFFE6FF74), Palette.Signal);
    private readonly Icon _icon = new(default, 22);
    private readonly Label _label = new("", TypeScale.Button) { Shrinks = true };

    public Button(string text, ButtonKind kind = ButtonKind.Secondary, Symbol? icon = null)
    {
        (Text, Kind, Symbol) = (text, kind, icon);
        Height = 48;
        MinWidth = 48;
        // Taken from the constructor's text; setting Text later leaves it. With an icon alone, 12
        // + 22 + 12 makes 46, so MinWidth decides and the button is a 48 square.
        Padding = new Edges(text.Length == 0 ? 12 : 24, 0);
        Add(
            new Row(Space.S) { _icon, _label }
                .Packs(Align.Center)
                .Pin(Anchor.Center)
        );
    }

    public string Text
    {
        get => _label.Text;
        // An empty text hides the label, leaving the icon alone in the row.
        set => (_label.Text, _label.Visible) = (value, value.Length > 0);
    }

    public ButtonKind Kind
    {
        get;
        set
        {
            field = value;
            _icon.Color = _label.Color = value == ButtonKind.Primary ? Palette.Ink : Palette.Paper;
            Invalidate();
        }
    }

    public Symbol? Symbol
    {
        get => _icon.Visible ? _icon.Kind : null;
        // The icon's kind cannot be null, so its visibility records whether there is a symbol, and
        // the getter reads it back from there.
        set => (_icon.Kind, _icon.Visible) = (value ?? default, value is not null);
    }

    /// <summary>Degrees, clockwise.</summary>
    protected float SymbolTurn
    {
        get => _icon.Turn;
        set => _icon.Turn = value;
    }

    protected override float Overhang => 30;

    protected override void Paint(Painter painter)
    {
        var area = LocalBounds;
        // Negative inflation shrinks the slab while pressed, by up to 3 at each side and 1.5 at
        // top and bottom. The layout and the content keep their size.
        area.Inflate(-Press.Value * 3, -Press.Value * 1.5f);
        var hover = Hover.Value;
        switch (Kind)
        {
            case ButtonKind.Primary:
                if (hover > 0)
                    painter.Glow(area, Palette.Signal.WithAlpha((byte)(70 * hover)), Corner.Small, 18, Corner.Lean);
                painter.Fill(area, _signal, Corner.Small, Corner.Lean);
                painter.Fill(area, SKColors.White.WithAlpha((byte)(70 * hover)), Corner.Small, Corner.Lean);
                break;
            case ButtonKind.Danger:
                // Alpha runs from 60 at rest to 190 under the pointer, within the range of a byte.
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
