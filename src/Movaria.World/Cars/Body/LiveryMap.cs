using Movaria.Cars.Design;

namespace Movaria.Cars.Body;

/// <summary>
/// The flat picture a livery is painted on: left side, right side and top above each other, front and back at the
/// right edge, all to one scale. Each view is a straight projection, so nothing stretches or breaks inside it.
/// </summary>
public sealed class LiveryMap
{
    private const float LongShare = 0.74f;
    private const float Margin = 0.008f;
    private readonly Proportions _size;

    public LiveryMap(Proportions size)
    {
        _size = size;
        Scale = MathF.Min(LongShare / size.Length, 0.97f / (2f * size.Height + 2f * size.Width));
    }

    /// <summary>Part of the picture's width that one metre takes.</summary>
    public float Scale { get; }

    public Vector2 At(UvRegion region, bool left, Vector3 p)
    {
        float along = Margin + (_size.NoseZ - p.Z) * Scale;
        float up = (_size.Height - p.Y) * Scale;
        float side = _size.Height * Scale + Margin,
            width = _size.Width * Scale + Margin;
        float column = Margin * 2f + _size.Length * Scale;
        return region switch
        {
            UvRegion.Side when left => new(along, Margin + up),
            UvRegion.Side => new(Margin + (p.Z - _size.TailZ) * Scale, Margin + side + up),
            UvRegion.Top => new(along, Margin + 2f * side + (_size.Width / 2f + p.X) * Scale),
            UvRegion.Front => new(column + up, Margin + (_size.Width / 2f - p.X) * Scale),
            _ => new(column + up, Margin + width + (_size.Width / 2f + p.X) * Scale),
        };
    }
}
