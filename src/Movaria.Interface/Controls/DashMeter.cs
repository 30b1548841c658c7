/*
 * Draws a value as a row of twenty slanted dashes, lit up to an animated copy of it that starts at
 * 0 and glides to the value on attachment and after Set.
 */
using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>A car figure from 0 to 1 as lane dashes, which fill when they appear.</summary>
public sealed class DashMeter : Element
{
    private const int Dashes = 20;
    private const float Gap = 3;
    private readonly AnimatedValue _shown;

    public DashMeter(float value)
    {
        Value = value;
        _shown = new AnimatedValue(this, 0);
        Height = 10;
        WhenAttached(_ => _shown.To(Value, Tempo.Slow));
    }

    public float Value { get; private set; }

    public void Set(float value)
    {
        Value = value;
        _shown.To(value, Tempo.Slow);
    }

    protected override void Paint(Painter painter)
    {
        var width = (Bounds.Width - Gap * (Dashes - 1)) / Dashes;
        for (var i = 0; i < Dashes; i++)
        {
            // A dash lights once the value passes its middle: at 0.5 the tenth, with middle 0.475,
            // is lit and the eleventh, at 0.525, is not.
            var color = (i + 0.5f) / Dashes < _shown.Value ? Palette.Paper : Palette.Paper.WithAlpha(34);
            painter.Fill(SKRect.Create(i * (width + Gap), 0, width, Bounds.Height), color, 1, Corner.Lean * 1.5f);
        }
    }
}
