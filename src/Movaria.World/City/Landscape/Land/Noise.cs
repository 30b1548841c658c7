using System.Runtime.CompilerServices;
using static Movaria.Rendering.Easing;

namespace Movaria.City.Landscape.Land;

/// <summary>Soft random heights between 0 and 1, one hill a metre; divide the place by the size that is wanted.</summary>
internal static class Noise
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static float At(Vector2 p)
    {
        int x = (int)MathF.Floor(p.X),
            y = (int)MathF.Floor(p.Y);
        float fx = Smooth(p.X - x),
            fy = Smooth(p.Y - y);
        static float Corner(int i, int j) => new Dice(i * 7919 + j * 104729).Next();
        return float.Lerp(float.Lerp(Corner(x, y), Corner(x + 1, y), fx), float.Lerp(Corner(x, y + 1), Corner(x + 1, y + 1), fx), fy);
    }

    /// <summary>Sharp crests between round hollows.</summary>
    public static float Ridges(Vector2 p)
    {
        var (sum, weight, size) = (0f, .5f, 1f);
        for (var i = 0; i < 5; i++, size *= 2.1f, weight *= .5f)
        {
            var crest = 1 - MathF.Abs(2 * At(p * size + new Vector2(i * 17.3f, i * 9.1f)) - 1);
            // Valleys stay smooth: the small crests only break up the large ones.
            sum += weight * crest * crest * (i == 0 ? 1 : .4f + sum);
        }
        return sum;
    }
}
