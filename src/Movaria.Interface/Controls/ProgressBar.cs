using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>A plain progress bar whose filling glides to its value.</summary>
public sealed class ProgressBar : Element
{
    private readonly AnimatedValue _shown;

    public ProgressBar(float value = 0, SKColor? color = null)
    {
        Color = color ?? Palette.Signal;
        _shown = new AnimatedValue(this, value);
        Height = 8;
    }

    public SKColor Color { get; set; }

    public void Set(float value, bool animated = true)
    {
        if (animated)
            _shown.To(value, Tempo.Slow);
        else
            _shown.Jump(value);
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha(30), 2, Corner.Lean);
        if (_shown.Value > 0)
            painter.Fill(SKRect.Create(0, 0, Bounds.Width * Math.Clamp(_shown.Value, 0, 1), Bounds.Height), Color, 2, Corner.Lean);
    }
}
