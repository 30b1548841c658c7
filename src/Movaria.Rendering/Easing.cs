namespace Movaria.Rendering;

/// <summary>Soft changes from 0 to 1, as a shader's <c>smoothstep</c> makes them.</summary>
public static class Easing
{
    public static float Smooth(float share)
    {
        float t = Math.Clamp(share, 0, 1);
        return t * t * (3 - 2 * t);
    }

    public static float Smooth(float from, float to, float x) => Smooth((x - from) / (to - from));

    public static float Square(float x) => x * x;
}
