/*
 * Shares pointer and focus handling between picker fields. A press, and each move while this field
 * holds the pointer, reaches Follow in local coordinates; these may lie outside the bounds, so a
 * subclass must clamp or wrap them.
 */
using SkiaSharp;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>A field with a marker that follows the pointer from a press until the release, also beyond its edge.</summary>
public abstract class PickerField : Element
{
    protected PickerField() => Solid = true;

    public override bool Focusable => true;

    public override bool KeepsPointer => true;

    protected override float Overhang => 14;

    protected bool ShowsFocus => Root?.Focus is { RingVisible: true } focus && focus.Current == this;

    protected abstract void Follow(SKPoint local);

    /// <summary>
    /// ShowsFocus changes with the focus, so the field has to be painted again.
    /// </summary>
    protected override void OnFocus(bool focused) => Invalidate();

    protected override void OnPointerDown(ref PointerEvent e)
    {
        e.Handled = true;
        Follow(FromLayer(e.Position));
    }

    protected override void OnPointerMove(ref PointerEvent e)
    {
        // Without this check mere hovering would change the value.
        if (Root?.Pointers.IsHeldBy(this) == true)
            Follow(FromLayer(e.Position));
    }

    protected static void PaintMarker(Painter painter, SKPoint at, SKColor color)
    {
        painter.Circle(at, 12, Palette.Ink.WithAlpha(110));
        painter.Circle(at, 10.5f, Palette.Paper);
        painter.Circle(at, 8, color);
    }
}
