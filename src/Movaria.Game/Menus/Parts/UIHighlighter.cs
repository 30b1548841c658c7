using SkiaSharp;

namespace Movaria.Game.Menus.Parts;

/// <summary>
/// Dims all of the interface but one element, to point the player at it, and lets presses through to that one only. While it is
/// out of sight, all is dimmed alike.
/// </summary>
public sealed class UIHighlighter : Element, ITicker
{
    private const float Room = 8;

    private Element? _target;
    private SKRect _window;

    public UIHighlighter(Element? target) => (_target, Solid) = (target, true);

    /// <summary>How dark the rest becomes; at 0 it only takes no presses.</summary>
    public float OverlayAlpha { get; init; } = 0.5f;

    /// <summary>Points at the element no longer.</summary>
    /// <param name="keepOtherElements">The rest stays dark and locked, as between two elements.</param>
    public void Reset(bool keepOtherElements)
    {
        _target = null;
        if (!keepOtherElements)
            RemoveFromParent();
    }

    bool ITicker.Tick(float seconds)
    {
        var now = IsShown(_target) ? FromLayer(_target!.ToLayer(_target.LocalBounds)) : default;
        if (now != _window)
        {
            _window = now;
            Invalidate();
        }

        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    protected override bool Hits(SKPoint local) => base.Hits(local) && !_window.Contains(local);

    protected override void Paint(Painter painter)
    {
        var dark = Palette.Ink.WithAlpha((byte)(255 * OverlayAlpha));
        if (_window.IsEmpty)
        {
            painter.Fill(LocalBounds, dark);
            return;
        }

        var window = _window;
        window.Inflate(Room, Room);
        painter.Fill(new SKRect(0, 0, Bounds.Width, window.Top), dark);
        painter.Fill(new SKRect(0, window.Bottom, Bounds.Width, Bounds.Height), dark);
        painter.Fill(new SKRect(0, window.Top, window.Left, window.Bottom), dark);
        painter.Fill(new SKRect(window.Right, window.Top, Bounds.Width, window.Bottom), dark);
        painter.Outline(window, Palette.Signal, 2, Corner.Medium);
    }

    private static bool IsShown(Element? element)
    {
        if (element?.Root is null)
            return false;

        for (var part = element; part is not null; part = part.Parent)
        {
            if (part is not { Visible: true, Inert: false, Opacity: > 0.5f })
                return false;
        }

        return true;
    }

    private SKRect FromLayer(SKRect area)
    {
        var corner = FromLayer(new SKPoint(area.Left, area.Top));
        var opposite = FromLayer(new SKPoint(area.Right, area.Bottom));
        return new SKRect(corner.X, corner.Y, opposite.X, opposite.Y);
    }
}
