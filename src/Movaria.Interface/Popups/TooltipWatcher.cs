using SkiaSharp;

namespace Movaria.Interface.Popups;

/// <summary>Shows the tooltip of an element after the pointer or the focus has rested there for a moment.</summary>
public sealed class TooltipWatcher(UiRoot root) : ITicker
{
    private const float Delay = 0.55f,
        Distance = 10;
    private Element? _watched,
        _bubble;
    private float _rested;

    internal void Watch(Element? target)
    {
        while (target is { Tooltip: null })
            target = target.Parent;
        if (target == _watched)
            return;
        _bubble?.RemoveFromParent();
        _bubble = null;
        _watched = target;
        _rested = 0;
        if (target is not null)
            root.AddTicker(this);
    }

    public bool Tick(float seconds)
    {
        // What has come over it, such as a popup, stays free of it.
        if (_watched is not { Tooltip: { } text, Root: not null } || !IsShown(_watched) || root.Foreground is { } above && !_watched.IsInside(above))
        {
            Watch(null);
            return false;
        }

        _rested += seconds;
        if (_bubble is null && _rested >= Delay)
            Show(_watched, text);
        return true;
    }

    /// <summary>An element that is fading away is inert from the start of it, and doesn't count as shown.</summary>
    private static bool IsShown(Element element)
    {
        for (var part = element; part is not null; part = part.Parent)
            if (!part.Visible || part.Inert)
                return false;
        return true;
    }

    private void Show(Element target, string text)
    {
        var label = new Label(text, TypeScale.Small).Wraps().AtMost(280);
        _bubble = new Panel(PanelLook.Solid) { Shadow = true, Tint = Palette.Slate };
        _bubble.Add(label);
        _bubble.Pad(12, 8);
        var area = target.ToLayer(target.LocalBounds);
        var size = _bubble.Measure(new SKSize(304, 400));
        var left = Math.Clamp(area.MidX - size.Width / 2, 8, Math.Max(8, root.Size.Width - size.Width - 8));
        float above = area.Top - size.Height - Distance,
            below = area.Bottom + Distance;
        var isBelow = above < 8 || (IsOverControl(above) && !IsOverControl(below) && below + size.Height < root.Size.Height - 8);
        root.Overlay.Content.Add(_bubble.Pin(Anchor.TopLeft, left, isBelow ? below : above).EnterFrom(0, 6));

        bool IsOverControl(float top) => root.HitTest(new SKPoint(left + size.Width / 2, top + size.Height / 2)) is { Focusable: true };
    }
}
