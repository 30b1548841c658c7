/*
 * Shows a picture on a round ground and runs the given action on a click if the player owns it.
 * Otherwise the picture is dimmed under a lock, and a click starts a shake that Tick lets fade.
 */
using SkiaSharp;

namespace Movaria.Game.Multiplayer.Gestures;

/// <summary>One picture of a wheel. One that the player doesn't own has a lock, which only shakes.</summary>
internal sealed class WheelChoice : ClickControl, ITicker
{
    private const float Size = 62,
        ShakeSeconds = 0.4f;

    /// <summary>
    /// Null for an owned choice. Tick relies on it, which holds because only Shake registers the
    /// ticker, and only locked choices call Shake.
    /// </summary>
    private readonly Element? _lock;
    private float _shaking;

    public WheelChoice(string name, string? title, Element picture, bool isOwned, Action choose)
    {
        (Name, Tooltip, IsOwned) = (name, title, isOwned);
        this.Size(Size, Size);
        Add(picture.Pin(Anchor.Center));
        if (isOwned)
        {
            Clicked += choose;
            return;
        }

        picture.Opacity = 0.35f;
        Add(_lock = Symbol.Lock.Icon(26, Palette.Amber).Pin(Anchor.Center));
        Clicked += Shake;
    }

    public bool IsOwned { get; }

    public bool Tick(float seconds)
    {
        _shaking = MathF.Max(0, _shaking - seconds);
        // The swing shrinks with the time left: at most 12 with 0.2 s to go, and 0 at the end, so
        // the lock comes to rest straight.
        _lock!.Turn = 24 * MathF.Sin(_shaking * 40) * _shaking / ShakeSeconds;
        return _shaking > 0;
    }

    protected override void Paint(Painter painter)
    {
        var middle = new SKPoint(Bounds.Width / 2, Bounds.Height / 2);
        painter.Circle(middle, Size / 2, Palette.Paper.WithAlpha((byte)(30 + 60 * Hover.Value)));
        PaintRing(painter, Size / 2);
    }

    private void Shake()
    {
        _shaking = ShakeSeconds;
        Root!.AddTicker(this);
    }
}
