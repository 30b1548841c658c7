using static Movaria.Rendering.Easing;
using static Movaria.Rendering.Materials.Painting.Patterns;
using static Movaria.Rendering.Materials.Painting.TileNoise;

namespace Movaria.Rendering.Materials.Painting;

/// <summary>What traffic and weather do to a road. The masks are how much of it covers the asphalt.</summary>
internal static class RoadPatterns
{
    /// <summary>Road paint of which a fifth has chipped off, here more and there less.</summary>
    public static Texel Marking(float u, float v)
    {
        var chips = Fbm(u, v, 34, 4, 41) * .8f + Value(u, v, 240, 45) * .2f;
        var left = Smooth(-.015f, .045f, chips - .375f - .16f * (Fbm(u, v, 5, 3, 40) - .5f));
        var tone = .96f - .22f * Smooth(.45f, .8f, Fbm(u, v, 12, 4, 46));
        return new(new Vector3(tone, tone * .99f, tone * .96f), left * .0006f, .8f, left, .8f + .2f * left);
    }

    /// <summary>Four strips beside each other, each a metre wide and four long: a tarred crack, a lane's oil and wheel tracks, a gutter, and single things.</summary>
    public static Texel Wear(float u, float v)
    {
        var strip = (int)(u * 4);
        var x = u * 4 - strip;
        var worn = strip switch
        {
            0 => Crack(x, v),
            1 => Lane(x, v),
            2 => Gutter(x, v),
            _ => Thing((int)(v * 4), x, v * 4 % 1),
        };
        // Smaller copies must not mix neighbours.
        return worn with { Mask = worn.Mask * Smooth(0, .05f, MathF.Min(x, 1 - x)) };
    }

    private static Texel Crack(float x, float v)
    {
        float way = .5f + .55f * (Fbm(.31f, v, 4, 4, 61) - .5f),
            branch = way + .5f * (Value(.7f, v, 3, 62) - .3f),
            width = .018f + .020f * Value(.2f, v, 24, 63);
        var tar = Smooth(width + .012f, width - .012f, MathF.Abs(x - way));
        tar = MathF.Max(tar, Smooth(width * .7f + .012f, width * .7f - .012f, MathF.Abs(x - branch)) * Smooth(.25f, .3f, v) * Smooth(.75f, .7f, v));
        return new(Rgb(0x1A1A1B) * (.9f + .3f * Value(x, v, 60, 64)), tar * .0008f, .42f, tar * .93f);
    }

    /// <summary>Engines drip in the middle of the lane, and tyres polish the stones on both sides of it.</summary>
    private static Texel Lane(float x, float v)
    {
        const float width = 2.6f,
            wheels = .76f;
        float aside = MathF.Abs(x - .5f) * width,
            frayed = Fbm(x * .25f, v, (32, 16), 3, 70) - .5f,
            cloud = .55f + .9f * (Fbm(x * .25f, v, (16, 8), 4, 71) - .5f),
            oil = Smooth(0, .42f, .5f - aside * .8f + .14f * frayed) * cloud * .5f;
        var (near, _, id) = Cells(x * .25f, v, (96, 48), 72);
        if (id > .84f)
            oil += .4f * Smooth(.36f * id, .12f * id, near) * Smooth(.5f, .3f, aside);
        var polish = .26f * Smooth(.30f, .10f, MathF.Abs(aside - wheels) + .12f * frayed);
        return oil > polish ? new(Rgb(0x151412), 0, .45f, MathF.Min(1, oil)) : new(Rgb(0x2B2B2C), 0, .45f, polish);
    }

    /// <summary>Grit and leaves, thickest at the kerb, which is at 0.</summary>
    private static Texel Gutter(float x, float v)
    {
        var dirt = Smooth(1, 0, x + .5f * (Fbm(x * .25f, v, 12, 4, 80) - .5f)) * (.55f + .7f * Fbm(x * .25f, v, 32, 3, 81));
        var (near, _, id) = Cells(x * .25f, v, 72, 82);
        var leaf = id > .5f + .6f * x ? Smooth(.34f, .24f, near) : 0;
        var colour = Vector3.Lerp(Rgb(0x2B2721), id > .8f ? Rgb(0x7A6138) : Rgb(0x54462F), leaf);
        return new(colour, leaf * .001f, .9f, MathF.Min(1, MathF.Max(dirt * .9f, leaf * .85f)));
    }

    /// <param name="number">0 a manhole cover, 1 a drain, 2 a hatch, 3 a blot of oil.</param>
    private static Texel Thing(int number, float x, float y)
    {
        float dx = x - .5f,
            dy = y - .5f,
            r = MathF.Sqrt(dx * dx + dy * dy);
        switch (number)
        {
            case 0:
                var rim = Smooth(.46f, .45f, r);
                var groove = Smooth(.012f, .004f, MathF.Abs(r - .40f));
                var stud = r < .37f && (x * 13 % 1 is > .25f and < .75f) == (y * 13 % 1 is > .25f and < .75f) ? 1 : 0;
                return new(Rgb(0x45423E) * (1 - .65f * groove) * (.8f + .28f * stud), stud * .001f, .5f, rim);
            case 1:
                var edge = MathF.Min(.5f - MathF.Abs(dx) - .07f, .5f - MathF.Abs(dy) - .07f);
                var isSlot = edge > .06f && y * 9 % 1 is > .28f and < .80f && MathF.Abs(dx) > .02f;
                return new(isSlot ? Rgb(0x060606) : Rgb(0x4A4641), isSlot ? -.004f : 0, isSlot ? 1 : .5f, Smooth(0, .015f, edge));
            case 2:
                var side = MathF.Min(.38f - MathF.Abs(dx), .26f - MathF.Abs(dy));
                var gap = Smooth(.012f, .004f, MathF.Abs(side - .035f));
                return new(Rgb(0x57534D) * (1 - .7f * gap), 0, .55f, Smooth(0, .015f, side));
            default:
                var blot = Smooth(0, .16f, .34f - r + .5f * (Fbm(x, y, 4, 4, 90) - .5f));
                return new(Rgb(0x121110), 0, .35f, blot * .72f);
        }
    }
}
