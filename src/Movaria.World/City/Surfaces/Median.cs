using static Movaria.Rendering.Easing;

namespace Movaria.City.Surfaces;

/// <summary>
/// The ground between two motorway roads that run side by side. Two verges with their ditches would meet in a sharp
/// furrow there and throw a car; this is a shallow dish from one edge to the other.
/// </summary>
/// <param name="Rise">So much higher than this edge lies the other one.</param>
internal readonly record struct Median(float Width, float Rise)
{
    /// <summary>A wide one has room for a ditch.</summary>
    private const float Dish = .1f,
        Ditch = .43f;

    /// <summary>Each side is built up to the middle, and a little farther, under the other one.</summary>
    private const float Lap = .5f,
        LapDepth = .03f;

    /// <summary>Rise a metre that throws a car which crosses it at the limit.</summary>
    private const float Steep = .12f;

    public bool IsSteep => MathF.Abs(Rise) > Steep * Width;

    /// <summary>So much lower than the edge lies the ground at this distance from it.</summary>
    public float DepthAt(float distance)
    {
        var dish = MathF.Min(float.Lerp(Dish, Ditch, Smooth(7, 12, Width)), Verge.DepthAt(MathF.Min(distance, Width - distance)));
        return dish - Rise * Smooth(0, Width, distance);
    }

    /// <summary>The half on this side, from the edge outwards.</summary>
    public Vector3[] Surface(Vector3 edge, Vector3 outwards)
    {
        const float gravel = .45f;
        var (median, half) = (this, Width / 2);
        return
        [
            edge,
            At(gravel),
            At(float.Lerp(gravel, half, .33f)),
            At(float.Lerp(gravel, half, .67f)),
            At(half),
            At(half + Lap) - Vector3.UnitY * LapDepth,
        ];

        Vector3 At(float distance) => edge + outwards * distance - Vector3.UnitY * median.DepthAt(distance);
    }
}
