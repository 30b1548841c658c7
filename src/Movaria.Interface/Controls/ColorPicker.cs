/*
 * Holds a colour as hue, saturation and brightness and lets pointer and keys change them. Pointer
 * events pass through Follow, which turns a position into values; keys and Set compute values
 * directly. All of them end in Apply, which clamps saturation and brightness, renews the field's
 * gradient, repaints and raises Changed if asked. Paint derives both handles from the same three
 * numbers, so there is no separate handle state to keep in step.
 */
using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>Saturation and brightness on a field, hue on a bar. Keeps the hue while the colour is grey.</summary>
public sealed class ColorPicker : Element
{
    private const float BarHeight = 22,
        Gap = 18;
    /// <summary>
    /// Seven stops 60 degrees apart; the last wraps from 360 to 0, so the bar ends in the red it
    /// began with.
    /// </summary>
    private static readonly SKColor[] Rainbow = Enumerable.Range(0, 7).Select(i => SKColor.FromHsv(i * 60 % 360, 100, 100)).ToArray();
    private readonly Brush _rainbow = Brush.Linear(0, Rainbow);
    private readonly Brush _darkness = Brush.Linear(90, SKColors.Black.WithAlpha(0), SKColors.Black);
    private Brush _tint = Brush.Linear(0, SKColors.White, SKColors.Red);
    /// <summary>
    /// Hue is in degrees, the other two run from 0 to 1; SkiaSharp counts them to 100, hence the
    /// factors in Color and Set.
    /// </summary>
    private float _hue,
        _saturation,
        _brightness;
    /// <summary>
    /// Decided when the pointer goes down and kept for the whole drag, so straying from the bar
    /// onto the field still changes only the hue.
    /// </summary>
    private bool _onBar;

    public ColorPicker(SKColor color)
    {
        Solid = true;
        Set(color, notify: false);
    }

    public SKColor Color => SKColor.FromHsv(_hue, _saturation * 100, _brightness * 100);
    public event Action<SKColor>? Changed;
    public override bool Focusable => true;
    public override bool KeepsPointer => true;
    protected override float Overhang => 12;

    public void Set(SKColor color, bool notify = true)
    {
        color.ToHsv(out var h, out var s, out var v);
        // A grey has no hue of its own and would report 0; keeping the old one leaves the field
        // and the bar handle where they were.
        Apply(s > 0 ? h : _hue, s / 100, v / 100, notify);
    }

    protected internal override void OnPointerDown(ref PointerEvent e)
    {
        e.Handled = true;
        // The border lies in the middle of the gap: at height 200 the field is 160 high and the
        // bar takes over below 169.
        _onBar = FromLayer(e.Position).Y > FieldHeight + Gap / 2;
        Follow(e.Position);
    }

    protected internal override void OnPointerMove(ref PointerEvent e)
    {
        if (Root?.Pointers.IsHeldBy(this) == true)
            Follow(e.Position);
    }

    protected internal override void OnKey(ref KeyEvent e)
    {
        const float step = 0.02f;
        switch (e.Key)
        {
            case UiKey.PageLeft:
                // Adding 354 is a step back by 6 that cannot go negative: from 2 it leads to 356.
                Apply((_hue + 354) % 360, _saturation, _brightness, true);
                break;
            case UiKey.PageRight:
                Apply((_hue + 6) % 360, _saturation, _brightness, true);
                break;
            // At the edge of the range the guard fails and the key falls to the default, which
            // leaves it unhandled for others.
            case UiKey.Left when _saturation > 0:
                Apply(_hue, _saturation - step, _brightness, true);
                break;
            case UiKey.Right when _saturation < 1:
                Apply(_hue, _saturation + step, _brightness, true);
                break;
            case UiKey.Up when _brightness < 1:
                Apply(_hue, _saturation, _brightness + step, true);
                break;
            case UiKey.Down when _brightness > 0:
                Apply(_hue, _saturation, _brightness - step, true);
                break;
            default:
                return;
        }
        e.Handled = true;
    }

    protected override void Paint(Painter painter)
    {
        var field = SKRect.Create(0, 0, Bounds.Width, FieldHeight);
        painter.Fill(field, _tint, Corner.Small);
        // Tint runs from white to the pure hue across, darkness from clear to black downwards;
        // together they show each saturation and brightness at its spot.
        painter.Fill(field, _darkness, Corner.Small);
        painter.Outline(field, Palette.Hairline, 1, Corner.Small);
        var bar = SKRect.Create(0, FieldHeight + Gap, Bounds.Width, BarHeight);
        painter.Fill(bar, _rainbow, Corner.Small);

        var spot = new SKPoint(_saturation * Bounds.Width, (1 - _brightness) * FieldHeight);
        painter.Circle(spot, 11, Palette.Ink.WithAlpha(90));
        painter.Circle(spot, 9.5f, Palette.Paper);
        painter.Circle(spot, 7, Color);
        var x = _hue / 360 * Bounds.Width;
        painter.Fill(SKRect.Create(x - 6, bar.Top - 5, 12, BarHeight + 10), Palette.Ink.WithAlpha(90), 3, Corner.Lean);
        painter.Fill(SKRect.Create(x - 4.5f, bar.Top - 4, 9, BarHeight + 8), Palette.Paper, 2, Corner.Lean);
        if (Root?.Focus is { RingVisible: true } focus && focus.Current == this)
            painter.Outline(RectMath.Inflate(field, 5), Palette.Signal, 2, Corner.Medium);
    }

    private float FieldHeight => Math.Max(40, Bounds.Height - BarHeight - Gap);

    private void Follow(SKPoint position)
    {
        var local = FromLayer(position);
        var x = Math.Clamp(local.X / Math.Max(1, Bounds.Width), 0, 1);
        // Stays below 360, the same red as 0, so the hue keeps within the range the key steps use.
        if (_onBar)
            Apply(Math.Min(359.9f, x * 360), _saturation, _brightness, true);
        else
            Apply(_hue, x, 1 - Math.Clamp(local.Y / FieldHeight, 0, 1), true);
    }

    private void Apply(float newHue, float newSaturation, float newBrightness, bool notify)
    {
        // Compares with the old values, so it must come before the assignment. The gradient
        // depends on the hue alone and can stay while only the spot moves.
        if (newHue != _hue || _saturation == 0)
            _tint = Brush.Linear(0, SKColors.White, SKColor.FromHsv(newHue, 100, 100));
        (_hue, _saturation, _brightness) = (newHue, Math.Clamp(newSaturation, 0, 1), Math.Clamp(newBrightness, 0, 1));
        Invalidate();
        if (notify)
            Changed?.Invoke(Color);
    }
}
