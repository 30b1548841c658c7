using SkiaSharp;

namespace Movaria.Game.Menus.Parts;

/// <summary>A stretch of a line. Its ends are shares of the area that the line runs through.</summary>
/// <param name="Weight">How much of the whole it is.</param>
public readonly record struct ImageElement(SKPoint From, SKPoint To, float Weight = 1);

/// <summary>A line of several stretches that fills as one, with a spark on its edge.</summary>
public sealed class ImagesSequenceFill(params ImageElement[] elements) : Element
{
    private const float Thickness = 3,
        Spark = 5;

    private readonly float _totalWeight = elements.Sum(element => element.Weight);
    private float _amount;

    protected override float Overhang => 2 * Spark;

    public void SetFillPercentage(float amount)
    {
        _amount = Math.Clamp(amount, 0, 1);
        Invalidate();
    }

    /// <summary>How much of one stretch is filled, from 0 to 1.</summary>
    public float FillOf(int index)
    {
        float start = 0;
        for (int i = 0; i < index; i++)
            start += elements[i].Weight;
        return Math.Clamp((_amount * _totalWeight - start) / elements[index].Weight, 0, 1);
    }

    protected override void Paint(Painter painter)
    {
        SKPoint? edge = null;
        for (int i = 0; i < elements.Length && FillOf(i) is > 0 and var fill; i++)
        {
            var (from, to) = (Place(elements[i].From), Place(elements[i].To));
            var end = new SKPoint(float.Lerp(from.X, to.X, fill), float.Lerp(from.Y, to.Y, fill));
            painter.Line(from.X, from.Y, end.X, end.Y, Palette.Signal, Thickness, round: true);
            edge = end;
        }

        if (edge is not { } spark || _amount == 1)
            return;
        painter.Glow(SKRect.Create(spark.X - Spark, spark.Y - Spark, 2 * Spark, 2 * Spark), Palette.Signal, Spark, Spark);
        painter.Circle(spark, Spark / 2, Palette.Paper);
    }

    private SKPoint Place(SKPoint share) => new(share.X * Bounds.Width, share.Y * Bounds.Height);
}
