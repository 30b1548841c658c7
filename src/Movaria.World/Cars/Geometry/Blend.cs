using System.Runtime.CompilerServices;

namespace Movaria.Cars.Geometry;

/// <summary>Smooth scalar functions; all are twice differentiable, so reflections run through joints without a kink.</summary>
public static class Blend
{
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float Max(float a, float b, float radius)
    {
        float h = MathF.Max(radius - MathF.Abs(a - b), 0f) / radius;
        return MathF.Max(a, b) + h * h * h * radius * (1f / 6f);
    }

    public static float Min(float a, float b, float radius) => -Max(-a, -b, radius);

    /// <summary>max(0, t) with its corner rounded over the given width: the shape of a pressed crease.</summary>
    public static float Ramp(float t, float width) => Max(t, 0f, width);

    /// <summary>1 inside, 0 beyond the width, smooth between.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float Falloff(float distance, float width)
    {
        float t = Math.Clamp(1f - distance / width, 0f, 1f);
        return t * t * t * (t * (t * 6f - 15f) + 10f);
    }

    public static float Step(float from, float to, float t) => 1f - Falloff(t - from, to - from);

    /// <summary>A smooth hill of height 1 around a centre.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float Hill(float t, float centre, float width)
    {
        float d = (t - centre) / width;
        float q = 1f - d * d;
        return q <= 0f ? 0f : q * q * q;
    }
}
