using SkiaSharp;

namespace Movaria.Game.Driving.Controls;

/// <summary>A stick to push with a finger or the mouse; it springs back when let go.</summary>
public sealed class Joystick : HeldControl
{
    private const float Knob = 30;

    public Joystick() => Width = Height = 168;

    /// <summary>Right and up are positive; never longer than 1.</summary>
    public Vector2 Value { get; private set; }

    private float Reach => Bounds.Width / 2 - Knob;

    protected override void OnDragged(SKPoint local)
    {
        var way = new Vector2(local.X - Bounds.Width / 2, Bounds.Height / 2 - local.Y) / Reach;
        Value = way.Length() > 1 ? Vector2.Normalize(way) : way;
        Invalidate();
    }

    protected override void OnReleased() => Value = default;

    protected override void Paint(Painter painter)
    {
        var middle = new SKPoint(Bounds.Width / 2, Bounds.Height / 2);
        painter.Ring(middle, Bounds.Width / 2 - 6, Palette.Ink.WithAlpha(110), 10);
        painter.Ring(middle, Bounds.Width / 2 - 6, Palette.Paper.WithAlpha(60), 2);
        var at = SKRect.Create(middle.X + Value.X * Reach - Knob, middle.Y - Value.Y * Reach - Knob, 2 * Knob, 2 * Knob);
        painter.Fill(at, Rubber, Knob);
        painter.Outline(at, IsHeld ? Palette.Signal : Palette.Paper.WithAlpha(90), 2, Knob);
    }
}
