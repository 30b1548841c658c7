using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>An entry of a big menu: a signal slab wipes in behind the words while it is chosen.</summary>
public sealed class MenuEntry : ClickControl
{
    // Pointer and keys move the same focus, so there is only one idea of "chosen".
    private readonly AnimatedValue _chosen;

    /// <param name="mark">Stands after the words.</param>
    public MenuEntry(string title, Symbol icon, Element? mark = null)
    {
        Width = 440;
        Height = 58;
        Padding = new Edges(18, 0, 36, 0);
        var picture = icon.Icon(30, Palette.Mist);
        var words = new Label(title, TypeScale.Title).Shrinking();
        var row = new Row(18) { picture, mark is null ? words.Grows() : words, mark }.Packs(Align.Center);
        Add(row);
        _chosen = new AnimatedValue(this, 0, chosen =>
        {
            row.ShiftX = chosen * 14;
            words.Color = ColorMixing.Mix(Palette.Paper, Palette.Ink, chosen);
            picture.Color = ColorMixing.Mix(Palette.Mist, Palette.Ink, chosen);
            Invalidate();
        });
    }

    protected override float Overhang => 12;

    protected internal override void OnHover(bool inside)
    {
        base.OnHover(inside);
        if (inside)
            Root?.Focus.Give(this);
    }

    // The slab stays where the pointer left it, so that a menu never looks dead.
    protected internal override void OnFocus(bool focused) => _chosen.To(focused ? 1 : 0, Tempo.Quick);

    protected override void Paint(Painter painter)
    {
        var chosen = _chosen.Value;
        if (chosen <= 0.01f)
            return;
        var slab = SKRect.Create(0, 0, Bounds.Width * (0.25f + 0.75f * chosen), Bounds.Height);
        slab.Inflate(-Press.Value * 3, -Press.Value * 1.5f);
        painter.Fill(slab, Palette.Signal.WithAlpha((byte)(255 * chosen)), Corner.Small, Corner.Lean);
    }
}
