/*
 * Draws a ring of hues and turns pointer positions and the left and right keys into a hue. Both
 * ways go through SetHue, which raises HueChanged; SetHueSilently only stores and repaints.
 */
using SkiaSharp;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>Red lies to the right, and the hue grows against the clock.</summary>
public sealed class HueCircle : PickerField
{
    private const float Thickness = 16,
        KeyStep = 1 / 72f;
    private const int Arcs = 120;

    public event Action<float>? HueChanged;

    /// <summary>0 to 1.</summary>
    public float Hue { get; private set; }

    private SKPoint Centre => new(Bounds.Width / 2, Bounds.Height / 2);

    private float Radius => (Bounds.Width - Thickness) / 2;

    public static SKColor ColorOf(float hue) => SKColor.FromHsv(hue * 360 % 360, 100, 100);

    public void SetHueSilently(float hue)
    {
        Hue = hue;
        Invalidate();
    }

    public void SetHue(float hue)
    {
        // Wraps into one turn: -0.25 becomes 0.75, and 1.25 becomes 0.25.
        SetHueSilently(hue - MathF.Floor(hue));
        HueChanged?.Invoke(Hue);
    }

    /// <summary>
    /// The band that can be pressed is twice as wide as the drawn one: 16 to either side of the
    /// radius, not 8.
    /// </summary>
    protected override bool Hits(SKPoint local) => MathF.Abs((local - Centre).Length - Radius) < Thickness;

    /// <summary>
    /// Y is flipped because it grows downwards on screen. A point straight below the centre gives
    /// -0.25, which SetHue wraps to 0.75.
    /// </summary>
    protected override void Follow(SKPoint local) => SetHue(MathF.Atan2(Centre.Y - local.Y, local.X - Centre.X) / MathF.Tau);

    protected override void OnKey(ref KeyEvent e)
    {
        if (e.Key is not (UiKey.Left or UiKey.Right))
            return;

        e.Handled = true;
        SetHue(Hue + (e.Key == UiKey.Left ? KeyStep : -KeyStep));
    }

    protected override void Paint(Painter painter)
    {
        const float Sweep = 360f / Arcs;
        // Each arc reaches under the next, or seams would show.
        for (int i = 0; i < Arcs; i++)
            painter.Arc(Centre, Radius, -i * Sweep - Sweep, Sweep * 1.5f, ColorOf((float)i / Arcs), Thickness);
        if (ShowsFocus)
            painter.Ring(Centre, Radius + Thickness / 2 + 5, Palette.Signal, 2);
        var (sin, cos) = MathF.SinCos(Hue * MathF.Tau);
        PaintMarker(painter, Centre + new SKPoint(cos * Radius, -sin * Radius), ColorOf(Hue));
    }
}
