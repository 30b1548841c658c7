using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>An entry of a big menu: a signal slab wipes in behind the words while it is chosen.</summary>
public sealed class MenuEntry : ClickControl
{
    private readonly ShapedText _title;
    private readonly ShapedText? _note;
    private readonly Symbol _icon;

    public MenuEntry(string title, Symbol icon, string? note = null)
    {
        _icon = icon;
        _title = TextShaper.Shape(title, TypeScale.Title);
        _note = note is null ? null : TextShaper.Shape(note, TypeScale.Small);
        Width = 430;
        Height = 58;
    }

    protected override float Overhang => 12;

    protected internal override void OnHover(bool inside)
    {
        base.OnHover(inside);
        if (inside)
            Root?.Focus.Set(this, Root.Focus.RingVisible);
    }

    protected internal override void OnFocus(bool focused)
    {
        // The slab stays where the pointer left it, so that a menu never looks dead.
        Ring.To(focused ? 1 : 0, Tempo.Quick);
    }

    protected override void Paint(Painter painter)
    {
        // Pointer and keys move the same focus, so there is only one idea of "chosen".
        var chosen = Ring.Value;
        var ink = Mix(Palette.Paper, Palette.Ink, chosen);
        var slide = chosen * 14 - Press.Value * 4;
        if (chosen > 0.01f)
            painter.Fill(
                SKRect.Create(0, 0, Bounds.Width * (0.25f + 0.75f * chosen), Bounds.Height),
                Palette.Signal.WithAlpha((byte)(255 * chosen)),
                Corner.Small,
                Corner.Lean
            );
        painter.Icon(_icon, SKRect.Create(18 + slide, Bounds.Height / 2 - 15, 30, 30), Mix(Palette.Mist, Palette.Ink, chosen));
        painter.Text(_title, 66 + slide, Bounds.Height / 2 + 15, ink);
        if (_note is not null)
            painter.Text(
                _note,
                Bounds.Width - _note.Width - 22,
                Bounds.Height / 2 + 5,
                Mix(Palette.Mist, Palette.Ink, chosen).WithAlpha((byte)(215 + 40 * chosen))
            );
    }

    private static SKColor Mix(SKColor a, SKColor b, float t) =>
        new((byte)(a.Red + (b.Red - a.Red) * t), (byte)(a.Green + (b.Green - a.Green) * t), (byte)(a.Blue + (b.Blue - a.Blue) * t));
}
