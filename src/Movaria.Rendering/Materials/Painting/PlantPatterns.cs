using static Movaria.Rendering.Easing;
using static Movaria.Rendering.Materials.Painting.Patterns;
using static Movaria.Rendering.Materials.Painting.TileNoise;

namespace Movaria.Rendering.Materials.Painting;

/// <summary>Grass, bark and foliage.</summary>
internal static class PlantPatterns
{
    private static readonly (float X, float Y, float Cos, float Sin)[] LeafPlaces = Strew(260, .34f, .12f),
        BlossomPlaces = Strew(420, .36f, .10f);

    public static Texel Grass(float u, float v)
    {
        var blades = Fbm(u, v, 90, 3, 3) * .6f + Value(u, v, 200, 8) * .4f;
        var patch = Fbm(u, v, 4, 4, 30);
        var colour = Vector3.Lerp(Rgb(0x3F4E2B), Rgb(0x76814C), blades * .75f + patch * .35f);
        colour = Vector3.Lerp(colour, Rgb(0x9A8F58), Smooth(.62f, .85f, patch) * .08f);
        return new(colour, blades * .010f, .92f, 1, .55f + .45f * blades);
    }

    /// <summary>Grass that somebody mows, in stripes.</summary>
    public static Texel Lawn(float u, float v)
    {
        var blades = Fbm(u, v, 110, 3, 3);
        var stripe = MathF.Sin(u * MathF.Tau * 2) > 0 ? 1 : 0;
        var colour = Vector3.Lerp(Rgb(0x46602C), Rgb(0x728C46), blades * .8f + .12f * Fbm(u, v, 5, 4, 8)) * (.94f + .10f * stripe);
        return new(colour, blades * .008f, .9f, 1, .6f + .4f * blades);
    }

    public static Texel Bark(float u, float v)
    {
        var ridge = MathF.Abs(Fbm(u, v * .25f, 16, 4, 6) - .5f) * 2;
        return new(Vector3.Lerp(Rgb(0x3A2E24), Rgb(0x7E6C5A), ridge * 1.6f), ridge * .02f, .9f, 1, .5f + ridge);
    }

    public static Texel Hedge(float u, float v)
    {
        var (near, second, id) = Cells(u, v, 26, 4);
        var leaf = Smooth(.0f, .45f, second - near);
        return new(Vector3.Lerp(Rgb(0x26331B), Vector3.Lerp(Rgb(0x3A4A2A), Rgb(0x64784A), id), leaf), leaf * .02f, .75f, 1, .3f + .7f * leaf);
    }

    public static Texel Leaves(float u, float v)
    {
        // A spray of pointed leaves; the mask is what shows.
        float best = 0,
            tone = 0,
            rib = 0;
        for (var i = 0; i < LeafPlaces.Length; i++)
        {
            var (cx, cy, cos, sin) = LeafPlaces[i];
            float dx = u - cx,
                dy = v - cy,
                along = (dx * cos + dy * sin) / .050f,
                across = (-dx * sin + dy * cos) / .023f;
            if (MathF.Abs(along) >= 1)
                continue;
            var inside = (1 - along * along) * (1 - .25f * along) - MathF.Abs(across);
            if (inside <= 0)
                continue;
            best = MathF.Max(best, Smooth(0, .16f, inside));
            (tone, rib) = (Hash(i, 5), Smooth(.12f, .02f, MathF.Abs(across))); // later leaves lie on top
        }
        var colour = Vector3.Lerp(Rgb(0x3E5230), Rgb(0x75864C), tone) * (1 + .12f * rib);
        return new(colour, tone * .01f, .62f, best, .7f + .3f * tone);
    }

    /// <summary>Clusters of small petals with hardly a green leaf between them.</summary>
    public static Texel Blossom(float u, float v)
    {
        float best = 0,
            tone = 0,
            heart = 0;
        for (var i = 0; i < BlossomPlaces.Length; i++)
        {
            float dx = u - BlossomPlaces[i].X,
                dy = v - BlossomPlaces[i].Y,
                r = MathF.Sqrt(dx * dx + dy * dy) / .026f;
            if (r >= 1.2f)
                continue;
            var petal = 1 + .18f * MathF.Cos(MathF.Atan2(dy, dx) * 5 + i) - r;
            if (petal <= 0)
                continue;
            best = MathF.Max(best, Smooth(0, .2f, petal));
            (tone, heart) = (Hash(i, 5), Smooth(.3f, .1f, r));
        }
        var colour = Vector3.Lerp(Rgb(0xE59AB4), Rgb(0xFBDCE6), tone);
        if (tone < .07f)
            colour = Rgb(0x8E9A58);
        return new(Vector3.Lerp(colour, Rgb(0xC65F86), heart * .5f), tone * .01f, .7f, best, .78f + .22f * tone);
    }

    /// <summary>Strews things over a disc in the middle of the picture, each turned more or less outwards.</summary>
    private static (float X, float Y, float Cos, float Sin)[] Strew(int count, float radius, float raggedness) =>
        [
            .. Enumerable
                .Range(0, count)
                .Select(i =>
                {
                    float angle = Hash(i, 1) * MathF.Tau,
                        ring = MathF.Sqrt(Hash(i, 2)) * (radius + raggedness * Hash(i, 9)),
                        turn = angle + (Hash(i, 3) - .5f) * 1.8f;
                    return (.5f + MathF.Cos(angle) * ring, .5f + MathF.Sin(angle) * ring, MathF.Cos(turn), MathF.Sin(turn));
                }),
        ];
}
