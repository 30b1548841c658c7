using Movaria.Roads.Geometry;

namespace Movaria.City.Buildings;

/// <summary>A four-cornered footprint: front left, front right, back right, back left, seen from the street.</summary>
public readonly record struct Footprint(Vector2 A, Vector2 B, Vector2 C, Vector2 D)
{
    public static Footprint Box(Frame frame, float left, float right, float front, float back)
    {
        Vector2 P(float x, float z) => Ground.Flat(frame.At(x, 0, z));
        return new Footprint(P(left, front), P(right, front), P(right, back), P(left, back));
    }

    public Vector2 this[int corner] =>
        (corner & 3) switch
        {
            0 => A,
            1 => B,
            2 => C,
            _ => D,
        };
    public float Width => Vector2.Distance(A, B);
    public float Depth => Vector2.Distance((A + B) / 2, (C + D) / 2);
    public Vector2 Centre => (A + B + C + D) / 4;

    /// <summary>Axes on the front, so many metres from its left end, that look into the house.</summary>
    public Frame OnFront(float along, float height)
    {
        var run = Vector2.Normalize(B - A);
        return new Frame(Ground.Up(A + run * along, height), new Vector2(-run.Y, run.X));
    }

    /// <summary>The same axes in its middle.</summary>
    public Frame InMiddle(float height) => OnFront(0, height) with { Origin = Ground.Up(Centre, height) };

    /// <summary>Whether no side of either parts the two; both must be convex.</summary>
    public bool Overlaps(Footprint other) => !HasSideBetween(other) && !other.HasSideBetween(this);

    /// <summary>The same ground with another side as its front.</summary>
    public Footprint Turned(int side) => new(this[side], this[side + 1], this[side + 2], this[side + 3]);

    /// <summary>Grows (or, below zero, shrinks) all sides.</summary>
    public Footprint Grow(float by)
    {
        var p = Blocks.Polygon.Inset([A, B, C, D], -by);
        return new Footprint(p[0], p[1], p[2], p[3]);
    }

    private bool HasSideBetween(Footprint other)
    {
        for (var side = 0; side < 4; side++)
        {
            var edge = this[side + 1] - this[side];
            var (mine, theirs) = (Across(edge), other.Across(edge));
            if (mine.High <= theirs.Low || theirs.High <= mine.Low)
                return true;
        }
        return false;
    }

    private (float Low, float High) Across(Vector2 way)
    {
        var (a, b, c, d) = (Ground.Cross(way, A), Ground.Cross(way, B), Ground.Cross(way, C), Ground.Cross(way, D));
        return (MathF.Min(MathF.Min(a, b), MathF.Min(c, d)), MathF.Max(MathF.Max(a, b), MathF.Max(c, d)));
    }
}
