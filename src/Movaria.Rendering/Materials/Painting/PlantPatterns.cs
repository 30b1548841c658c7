using static Movaria.Rendering.Easing;
using static Movaria.Rendering.Materials.Painting.Patterns;
using static Movaria.Rendering.Materials.Painting.TileNoise;

namespace Movaria.Rendering.Materials.Painting;

/// <summary>Grass, bark and foliage.</summary>
internal static class PlantPatterns
{
    public static readonly Pattern[] Foliage = [Pattern.Leaves, Pattern.Blossom, Pattern.Needles, Pattern.Frond, Pattern.TallGrass];

    private static readonly (float X, float Y, float Cos, float Sin)[] LeafPlaces = OnTwigs(14, 20),
        BlossomPlaces = OnTwigs(13, 28);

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

    /// <summary>Stalks that grow from v = 0, grey for a landscape's own colours.</summary>
    public static Texel TallGrass(float u, float v)
    {
        const int stalks = 46;
        // Seen from afar the gaps lend the stalks their colour.
        float best = 0,
            tone = .6f;
        for (var row = 0; row < 2; row++)
        for (var i = -5; i <= 5; i++)
        {
            var number = ((int)MathF.Floor(u * stalks) + i + stalks) % stalks;
            float height = .35f + .62f * Hash(number, row, 31) * (.55f + .45f * MathF.Sin((number / (float)stalks * 3 + row * .3f) * MathF.Tau)),
                share = v / height;
            if (share >= 1)
                continue;
            float bend = (Hash(number, row, 32) - .5f) * 5,
                x = (u * stalks + stalks) % 1 - i - Hash(number, row, 33) - bend * share * share,
                ear = row == 0 && share > .74f ? 1.9f : 1,
                inside = Smooth(.34f * ear * (1.15f - share), .2f * ear * (1.15f - share), MathF.Abs(x));
            // The blades begin at different heights.
            inside *= Smooth(.01f, .05f + .14f * Hash(number, row, 35), v);
            if (inside <= best)
                continue;
            (best, tone) = (inside, (.45f + .5f * share) * (.75f + .35f * Hash(number, row, 34)));
        }
        return new(new Vector3(tone, tone, tone * .86f) * .95f, tone * .004f, .85f, best, .5f + .5f * v);
    }

    /// <summary>Crops in rows along u, grey for the colour of each field.</summary>
    public static Texel Rows(float u, float v)
    {
        const int rows = 6;
        float fromRow = MathF.Abs(v * rows % 1 - .5f) * 2,
            leaves = Fbm(u, v, 64, 3, 51),
            plant = Smooth(.75f, .35f, fromRow + .7f * (leaves - .5f)),
            tone = float.Lerp(.50f + .08f * leaves, .76f + .16f * (Value(u, v, 150, 52) - .5f), plant);
        return new(new Vector3(tone * 1.01f, tone, tone * .98f), plant * .008f, .9f, 1, .6f + .4f * plant);
    }

    public static Texel Bark(float u, float v)
    {
        var ridge = MathF.Abs(Fbm(u, v, (16, 4), 4, 6) - .5f) * 2;
        return new(Vector3.Lerp(Rgb(0x3A2E24), Rgb(0x7E6C5A), ridge * 1.6f), ridge * .02f, .9f, 1, .5f + ridge);
    }

    public static Texel Hedge(float u, float v)
    {
        var (near, second, id) = Cells(u, v, 26, 4);
        var leaf = Smooth(.0f, .45f, second - near);
        return new(Vector3.Lerp(Rgb(0x26331B), Vector3.Lerp(Rgb(0x3A4A2A), Rgb(0x64784A), id), leaf), leaf * .02f, .75f, 1, .3f + .7f * leaf);
    }

    /// <summary>A spray of pointed leaves on its twigs, with sky between them; the mask is what shows.</summary>
    public static Texel Leaves(float u, float v)
    {
        float best = 0,
            tone = 0,
            rib = 0;
        for (var i = 0; i < LeafPlaces.Length; i++)
        {
            var (cx, cy, cos, sin) = LeafPlaces[i];
            var size = .8f + .45f * Hash(i, 11);
            float dx = u - cx,
                dy = v - cy,
                along = (dx * cos + dy * sin) / (.036f * size),
                across = (-dx * sin + dy * cos) / (.0185f * size);
            if (MathF.Abs(along) >= 1)
                continue;
            var inside = (1 - along * along) * (1 - .25f * along) - MathF.Abs(across);
            if (inside <= 0)
                continue;
            best = MathF.Max(best, Smooth(0, .16f, inside));
            (tone, rib) = (Hash(i, 5), Smooth(.12f, .02f, MathF.Abs(across))); // later leaves lie on top
        }
        var colour = Vector3.Lerp(Rgb(0x3E5230), Rgb(0x7C8E50), tone) * (1 + .12f * rib);
        return new(colour, tone * .01f, .62f, best, .7f + .3f * tone);
    }

    /// <summary>A fir's branch: it grows from v = 0, and its side twigs bend forwards.</summary>
    public static Texel Needles(float u, float v)
    {
        float x = MathF.Abs(u - .5f),
            width = .47f * MathF.Pow(MathF.Sin(MathF.Min(v * 1.35f + .12f, 1.25f) * 2.1f), .8f) * Smooth(1, .8f, v);
        // Along a side twig v grows with the distance from the middle.
        float twig = (v - x * .75f) * 13 + (u > .5f ? .5f : 0),
            fromTwig = MathF.Abs(twig - MathF.Round(twig)),
            needles = .5f + .5f * MathF.Sin((x * 1.6f + v) * 210),
            stem = Smooth(.014f, .006f, x),
            solid = x < width ? Smooth(.46f, .26f, fromTwig + .20f * needles * (.5f + x)) : 0;
        var tone = Hash((int)MathF.Round(twig), u > .5f ? 3 : 4) * .5f + .5f * (1 - fromTwig * 2);
        var colour = Vector3.Lerp(Rgb(0x2C3C28), Rgb(0x6E8450), tone * .8f + .2f * needles);
        return new(Vector3.Lerp(colour, Rgb(0x4A3B2A), stem * .7f), tone * .008f, .7f, MathF.Max(solid, stem * Smooth(1, .9f, v)), .6f + .4f * tone);
    }

    /// <summary>A palm's leaf, from its stalk at v = 0 to the tip.</summary>
    public static Texel Frond(float u, float v)
    {
        float x = MathF.Abs(u - .5f),
            width = .48f * MathF.Sqrt(MathF.Max(0, MathF.Sin(MathF.Min(1, v * .92f + .08f) * MathF.PI))) * Smooth(.06f, .2f, v),
            leaflet = (v - x * .9f) * 34 + (u > .5f ? .4f : 0),
            fromRib = MathF.Abs(leaflet - MathF.Round(leaflet)),
            stem = Smooth(.018f * (1 - .7f * v), .010f * (1 - .7f * v), x),
            solid = x < width ? Smooth(.36f, .28f, fromRib + .16f * x / MathF.Max(width, .01f)) : 0;
        var tone = Hash((int)MathF.Round(leaflet), u > .5f ? 5 : 6);
        var colour = Vector3.Lerp(Rgb(0x44582E), Rgb(0x8A9A58), tone * .7f + .3f * (1 - fromRib * 2));
        return new(Vector3.Lerp(colour, Rgb(0x9A9A62), stem), tone * .006f, .5f, MathF.Max(solid, stem), .7f + .3f * tone);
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

    /// <summary>Leaves by turns on both sides of bent twigs that spread from the middle.</summary>
    private static (float X, float Y, float Cos, float Sin)[] OnTwigs(int twigs, int leaves)
    {
        var places = new List<(float, float, float, float)>();
        for (var twig = 0; twig < twigs; twig++)
        {
            float angle = (twig + .7f * Hash(twig, 21)) * MathF.Tau / twigs,
                bend = (Hash(twig, 22) - .5f) * 1.6f,
                length = .34f + .13f * Hash(twig, 23),
                x = .5f,
                y = .5f;
            for (var leaf = 0; leaf < leaves; leaf++)
            {
                var way = angle + bend * leaf / leaves;
                (x, y) = (x + MathF.Cos(way) * length / leaves, y + MathF.Sin(way) * length / leaves);
                var turn = way + (leaf % 2 == 0 ? 1 : -1) * (.6f + .5f * Hash(leaf, twig, 24));
                places.Add((x + MathF.Cos(turn) * .027f, y + MathF.Sin(turn) * .027f, MathF.Cos(turn), MathF.Sin(turn)));
            }
        }
        return [.. places];
    }
}
