/*
 * Lets the player choose saturation and value in a field tinted by the hue. Pointer and arrow keys
 * both end in Pick, which stores clamped values and then raises SaturationAndValueChanged. The hue
 * is only set from outside and raises nothing.
 */
using SkiaSharp;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>Value grows to the right, saturation upwards; both from 0 to 1.</summary>
public sealed class SaturationAndValuePicker : PickerField
{
    private const float KeyStep = 0.04f;

    private static readonly Brush Paleness = Brush.Linear(90, SKColors.White.WithAlpha(0), SKColors.White),
        Darkness = Brush.Linear(0, SKColors.Black, SKColors.Black.WithAlpha(0));

    public event Action? SaturationAndValueChanged;

    public float Saturation { get; private set; }

    public float Value { get; private set; }

    public float Hue
    {
        get;
        set
        {
            field = value;
            Invalidate();
        }
    }

    /// <summary>Tells nobody.</summary>
    public void SetSaturationAndValue(float saturation, float value)
    {
        (Saturation, Value) = (Math.Clamp(saturation, 0, 1), Math.Clamp(value, 0, 1));
        Invalidate();
    }

    /// <summary>
    /// In a field of 200 by 100 the point (50, 25) gives saturation 0.75 and value 0.25. Beyond the
    /// edge the clamping holds the marker at the border.
    /// </summary>
    protected override void Follow(SKPoint local) => Pick(1 - local.Y / Bounds.Height, local.X / Bounds.Width);

    protected override void OnKey(ref KeyEvent e)
    {
        var (right, up) = e.Key switch
        {
            UiKey.Left => (-1, 0),
            UiKey.Right => (1, 0),
            UiKey.Up => (0, 1),
            UiKey.Down => (0, -1),
            _ => (0, 0),
        };
        // Arrow keys count as handled even at the border, where the value no longer moves; other
        // keys are left for others.
        e.Handled = (right, up) != (0, 0);
        if (e.Handled)
            Pick(Saturation + up * KeyStep, Value + right * KeyStep);
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, HueCircle.ColorOf(Hue), Corner.Small);
        // White over the pure hue lowers the saturation towards the bottom. Black has to come
        // after it, so that the whole left edge, where value is 0, ends up black.
        painter.Fill(LocalBounds, Paleness, Corner.Small);
        painter.Fill(LocalBounds, Darkness, Corner.Small);
        painter.Outline(LocalBounds, Palette.Hairline, 1, Corner.Small);
        if (ShowsFocus)
            painter.Outline(SKRect.Inflate(LocalBounds, 4, 4), Palette.Signal, 2, Corner.Medium);
        PaintMarker(
            painter,
            new SKPoint(Value * Bounds.Width, (1 - Saturation) * Bounds.Height),
            SKColor.FromHsv(Hue * 360 % 360, Saturation * 100, Value * 100)
        );
    }

    private void Pick(float saturation, float value)
    {
        SetSaturationAndValue(saturation, value);
        SaturationAndValueChanged?.Invoke();
    }
}
