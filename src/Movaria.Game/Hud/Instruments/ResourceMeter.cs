using SkiaSharp;

namespace Movaria.Game.Hud.Instruments;

/// <summary>An arc along the speedometer that fills upwards from its icon. It turns amber when little is left, and red at the end.</summary>
/// <param name="side">-1 lies left of the dial, 1 right of it.</param>
internal sealed class ResourceMeter(Symbol symbol, int side) : Element
{
    /// <summary>How far it stands out from the dial.</summary>
    public const float Reach = 24;

    private const float Band = 20,
        Radius = Speedometer.Diameter / 2 + Reach - Band / 2;

    // Degrees up from the bottom of the dial.
    private const float IconAt = 36,
        Empty = 44,
        Full = 84;

    private float _value;

    protected override float Overhang => 1;

    public static SKColor ColorOf(float value) =>
        value switch
        {
            <= 0.1f => Palette.Brake,
            <= 0.25f => Palette.Amber,
            _ => Palette.Paper,
        };

    public Symbol Symbol
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Invalidate();
        }
    } = symbol;

    /// <param name="value">0 to 1; null hides the meter.</param>
    public void Show(float? value)
    {
        Visible = value is not null;
        // The arc is 70 pixels long: less is not worth painting the whole dial again.
        if (value is not { } now || (MathF.Abs(now - _value) < 0.004f && ColorOf(now) == ColorOf(_value) && now > 0 == _value > 0))
            return;
        _value = now;
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        var color = ColorOf(_value);
        var middle = new SKPoint(Bounds.Width / 2, Bounds.Height / 2);
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(IconAt));
        Arc(IconAt, Full, HudPlate.Ground, Band);
        painter.Icon(Symbol, SKRect.Create(middle.X + side * sin * Radius - 7, middle.Y + cos * Radius - 7, 14, 14), color);
        Arc(Empty, Full, Palette.Paper.WithAlpha(40), 4);
        if (_value > 0)
            Arc(Empty, float.Lerp(Empty, Full, _value), color, 4);

        void Arc(float from, float to, SKColor ink, float thickness) =>
            painter.Arc(middle, Radius, side < 0 ? 90 + from : 90 - to, to - from, ink, thickness, round: true);
    }
}
