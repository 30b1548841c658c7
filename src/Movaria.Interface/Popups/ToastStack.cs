/*
 * Each call builds its own panel and adds it to one shared column, so several toasts can stand
 * together while each counts down its own time.
 */
using SkiaSharp;

namespace Movaria.Interface.Popups;

/// <summary>Short notes at the top that leave by themselves.</summary>
public sealed class ToastStack(UiRoot root)
{
    private const float ShownSeconds = 4;
    private readonly Column _column = new Column(Space.S) { Align = Align.Center }.Pin(Anchor.Top, top: 88);

    public void Show(string text, Symbol icon, SKColor? color = null)
    {
        // Only the first toast attaches the column; adding it again would give it a second place.
        if (_column.Parent is null)
            root.Overlay.Content.Add(_column);
        var toast = new Panel(Surface.Solid) { Shadow = true, Tint = Palette.Slate };
        toast.Add(new Row(12) { icon.Icon(22, color ?? Palette.Signal), new Label(text, TypeScale.BodyStrong).Marked() }.Packs(Align.Center));
        _column.Add(toast.Pad(20, 0).High(48).EnterFrom(0, -24).LeaveAfter(ShownSeconds));
    }
}
