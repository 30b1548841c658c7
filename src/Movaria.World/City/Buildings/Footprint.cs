using Movaria.City.Surfaces;

namespace Movaria.City.Buildings;

/// <summary>A four-cornered footprint: front left, front right, back right, back left, seen from the street.</summary>
public readonly record struct Footprint(Vector2 A, Vector2 B, Vector2 C, Vector2 D)
{
    public static Footprint Box(Frame frame, float left, float right, float front, float back)
    {
        Vector2 P(float x, float z)
        {
            var p = frame.At(x, 0, z);
            return new Vector2(p.X, p.Z);
        }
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

    /// <summary>The same ground with another side as its front.</summary>
    public Footprint Turned(int side) => new(this[side], this[side + 1], this[side + 2], this[side + 3]);

    /// <summary>Grows (or, below zero, shrinks) all sides.</summary>
    public Footprint Grow(float by)
    {
        var p = Blocks.Polygon.Inset([A, B, C, D], -by);
        return new Footprint(p[0], p[1], p[2], p[3]);
    }
}
