using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>A round dial: track, filled arc with an optional red zone, ticks and a needle. For revs, boost, fuel.</summary>
public sealed class RadialGauge(float max, float redFrom = float.PositiveInfinity) : Element
{
    private const float Start = 138,
        Sweep = 264,
        NeedleWidth = 3;
    private readonly Dictionary<int, string> _numbers = [];

    public float Value { get; private set; }

    /// <summary>Distance between labelled ticks; 0 shows none.</summary>
    public float LabelEvery { get; init; }

    /// <summary>Labels show the value divided by this, as revs are read in thousands.</summary>
    public float LabelUnit { get; init; } = 1;
    public float Thickness { get; init; } = 8;

    private SKPoint Center => new(Bounds.Width / 2, Bounds.Height / 2);
    private float Radius => Math.Min(Center.X, Center.Y) - Thickness / 2;

    /// <summary>Repaints only when the needle would move visibly.</summary>
    public void Set(float value)
    {
        value = Math.Clamp(value, 0, max);
        if (MathF.Abs(value - Value) < max * 0.0008f)
            return;
        var before = Value;
        Value = value;
        // A needle mostly creeps: what lies around it is a fiftieth of the dial, and holds none of its texts.
        if (before >= redFrom == value >= redFrom && MathF.Abs(value - before) < max * 0.05f)
            InvalidateArea(RectMath.Union(AroundNeedle(before), AroundNeedle(value)));
        else
            Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        var (center, radius) = (Center, Radius);
        var turned = Sweep * Value / max;
        painter.Arc(center, radius, Start, Sweep, Palette.Paper.WithAlpha(36), Thickness);
        if (redFrom < max)
            painter.Arc(center, radius, Start + Sweep * redFrom / max, Sweep * (1 - redFrom / max), Palette.Brake.WithAlpha(150), Thickness);
        painter.Arc(center, radius, Start, turned, Value >= redFrom ? Palette.Brake : Palette.Signal, Thickness);
        if (LabelEvery > 0)
            PaintScale(painter, center, radius);
        var (foot, tip) = NeedleAt(Value);
        painter.Line(foot.X, foot.Y, tip.X, tip.Y, Palette.Paper, NeedleWidth);
    }

    private (SKPoint Foot, SKPoint Tip) NeedleAt(float value)
    {
        var (sin, cos) = MathF.SinCos((Start + Sweep * value / max) * MathF.PI / 180);
        var (inner, outer) = (Radius - Thickness * 2.2f, Radius + Thickness / 2);
        return (Center + new SKPoint(cos * inner, sin * inner), Center + new SKPoint(cos * outer, sin * outer));
    }

    private SKRect AroundNeedle(float value)
    {
        var (foot, tip) = NeedleAt(value);
        return RectMath.Inflate(new SKRect(foot.X, foot.Y, tip.X, tip.Y).Standardized, NeedleWidth);
    }

    private void PaintScale(Painter painter, SKPoint center, float radius)
    {
        for (var value = 0f; value <= max + 0.01f; value += LabelEvery)
        {
            var (sin, cos) = MathF.SinCos((Start + Sweep * value / max) * MathF.PI / 180);
            var inner = radius - Thickness * 0.5f - 4;
            var color = value >= redFrom ? Palette.Brake : Palette.Mist;
            painter.Line(center.X + cos * inner, center.Y + sin * inner, center.X + cos * (inner - 5), center.Y + sin * (inner - 5), color, 1.5f);
            painter.TextAt(
                Number((int)(value / LabelUnit)),
                TypeScale.Label,
                new SKPoint(center.X + cos * (inner - 16), center.Y + sin * (inner - 16)),
                color
            );
        }
    }

    private string Number(int value)
    {
        if (!_numbers.TryGetValue(value, out var text))
            _numbers[value] = text = value.ToString();
        return text;
    }
}
