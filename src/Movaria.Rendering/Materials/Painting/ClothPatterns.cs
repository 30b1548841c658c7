using static Movaria.Rendering.Materials.Painting.TileNoise;

namespace Movaria.Rendering.Materials.Painting;

/// <summary>Hair and fabrics, nearly white so that the material gives the colour. A tile is about ten centimetres wide.</summary>
internal static class ClothPatterns
{
    public static Texel Paint(Pattern pattern, float u, float v) =>
        pattern switch
        {
            Pattern.Hair => Hair(u, v),
            Pattern.Denim => Denim(u, v),
            Pattern.Knit => Knit(u, v),
            _ => Weave(u, v),
        };

    /// <summary>Strands run along v and sway a little, thick locks over fine hair.</summary>
    private static Texel Hair(float u, float v)
    {
        float height = 0,
            sum = 0;
        foreach (var (count, weight) in (ReadOnlySpan<(int, float)>)[(5, 1f), (11, .9f), (23, .7f), (41, .6f), (67, .45f)])
        {
            var sway = MathF.Sin((v + Hash(count, 1)) * MathF.Tau) * .035f + MathF.Sin((v * 2 + Hash(count, 2)) * MathF.Tau) * .015f;
            height += weight * MathF.Abs(MathF.Sin(((u + sway) * count + Hash(count, 3)) * MathF.PI * 2));
            sum += weight;
        }
        height /= sum;
        var tone = .52f + .62f * height;
        return new(new Vector3(tone), height * .012f, .50f - height * .14f, 1, .62f + .38f * height);
    }

    private static Texel Weave(float u, float v)
    {
        float across = MathF.Sin(u * MathF.Tau * 48),
            along = MathF.Sin(v * MathF.Tau * 48),
            thread = .5f + .25f * (across * along + MathF.Abs(across));
        var heather = Fbm(u, v, 10, 4, 31) - .5f;
        return new(new Vector3(.93f + .07f * heather + .05f * thread), thread * .0011f + heather * .002f, .5f, 1, .9f + .1f * thread);
    }

    private static Texel Denim(float u, float v)
    {
        var twill = .5f + .5f * MathF.Sin((u * 40 + v * 40) * MathF.Tau);
        float slub = Fbm(u, v, 24, 3, 12) - .5f,
            worn = Fbm(u, v, 3, 4, 44) - .5f;
        var tone = .80f + .16f * twill + .20f * slub + .22f * worn;
        return new(new Vector3(tone, tone, tone * .985f), twill * .0013f, .5f, 1, .85f + .15f * twill);
    }

    /// <summary>Columns of V-shaped stitches.</summary>
    private static Texel Knit(float u, float v)
    {
        const int columns = 18,
            rows = 22;
        float x = u * columns,
            f = x - MathF.Floor(x),
            slant = MathF.Abs(f - .5f);
        float y = v * rows + slant * 1.1f,
            g = y - MathF.Floor(y);
        var stitch = MathF.Sin(g * MathF.PI) * MathF.Sin(Math.Clamp(f, 0, 1) * MathF.PI * 2 % MathF.PI);
        stitch = MathF.Sqrt(MathF.Max(stitch, 0));
        return new(new Vector3(.74f + .26f * stitch), stitch * .0042f, .5f, 1, .6f + .4f * stitch);
    }
}
