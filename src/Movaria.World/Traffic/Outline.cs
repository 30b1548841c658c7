using Movaria.Roads.Geometry;

namespace Movaria.Traffic;

/// <summary>The rectangle that a car covers on the ground.</summary>
public readonly record struct Outline(Vector3 Middle, Vector3 Heading, float Length, float Width)
{
    /// <summary>Less than from any road to a bridge over it.</summary>
    private const float Height = 3;

    private Vector3 Right => Ground.Right(Heading);

    public Outline Grown(float metres) => this with { Length = Length + 2 * metres, Width = Width + 2 * metres };

    /// <summary>With all that it covers while it drives so far straight on; backwards if negative.</summary>
    public Outline Swept(float metres) => this with { Middle = Middle + Heading * metres / 2, Length = Length + MathF.Abs(metres) };

    public bool Covers(Vector3 point) => MathF.Abs(point.Y - Middle.Y) < Height && DistanceTo(point) == 0;

    /// <summary>Two rectangles overlap when no side of either separates them.</summary>
    public bool Touches(Outline other)
    {
        var way = other.Middle - Middle;
        if (MathF.Abs(way.Y) > Height || way.Length() > (Length + Width + other.Length + other.Width) / 2)
            return false;
        foreach (var side in (ReadOnlySpan<Vector3>)[Heading, Right, other.Heading, other.Right])
            if (MathF.Abs(Vector3.Dot(way, side)) > ReachAlong(side) + other.ReachAlong(side))
                return false;
        return true;
    }

    /// <summary>Cars can't lie across each other, so one of the two nearest points is a corner.</summary>
    public float DistanceTo(Outline other) => MathF.Min(FromNearestCornerOf(other), other.FromNearestCornerOf(this));

    private float DistanceTo(Vector3 point)
    {
        var way = point - Middle;
        var outside = Vector2.Abs(new(Vector3.Dot(way, Heading), Vector3.Dot(way, Right))) - new Vector2(Length, Width) / 2;
        return Vector2.Max(outside, Vector2.Zero).Length();
    }

    private float FromNearestCornerOf(Outline other)
    {
        var least = float.MaxValue;
        foreach (var end in (ReadOnlySpan<float>)[-0.5f, 0.5f])
        foreach (var side in (ReadOnlySpan<float>)[-0.5f, 0.5f])
            least = MathF.Min(least, DistanceTo(other.Middle + other.Heading * other.Length * end + other.Right * other.Width * side));
        return least;
    }

    private float ReachAlong(Vector3 direction) =>
        MathF.Abs(Vector3.Dot(Heading, direction)) * Length / 2 + MathF.Abs(Vector3.Dot(Right, direction)) * Width / 2;
}
