using static Movaria.Rendering.Easing;
using static Movaria.Rendering.Materials.Painting.TileNoise;

namespace Movaria.Rendering.Materials.Painting;

/// <summary>Bare ground, pale grey for a landscape's own colours.</summary>
internal static class EarthPatterns
{
    /// <summary>Wind has drawn it into soft waves, with pebbles and dry crusts between them.</summary>
    public static Texel Sand(float u, float v)
    {
        float bend = Fbm(u, v, 4, 4, 110),
            wave = .5f + .5f * MathF.Sin((v * 22 + bend * 5) * MathF.Tau),
            calm = Smooth(.42f, .62f, Fbm(u, v, 3, 3, 111));
        var (near, _, id) = Cells(u, v, 60, 112);
        var pebble = id > .82f ? Smooth(.3f, .2f, near) : 0;
        var tone = .74f + .10f * (Fbm(u, v, 8, 5, 113) - .5f) + .05f * (Value(u, v, 220, 114) - .5f) + .05f * (wave - .5f) * (1 - calm);
        tone *= 1 - .28f * pebble * (.4f + id * .6f);
        return new(new Vector3(tone), wave * (1 - calm) * .0022f + pebble * .003f, .94f, 1, 1 - .25f * pebble);
    }

    /// <summary>Beds of stone, broken by upright clefts.</summary>
    public static Texel Crag(float u, float v)
    {
        float bend = (Fbm(u, v, 3, 4, 120) - .5f) * .2f,
            bed = (v + bend) * 9,
            number = MathF.Floor(bed),
            inBed = bed - number,
            ledge = Smooth(0, .18f, inBed) * Smooth(1, .86f, inBed),
            rough = Fbm(u, v, 10, 5, 121),
            cleft = Smooth(.0f, .09f, MathF.Abs(Fbm(u, v, (7, 3), 4, 122) - .5f));
        var tone = (.62f + .16f * (Hash(((int)number + 9) % 9, 5, 123) - .5f) + .30f * (rough - .5f)) * (.70f + .30f * ledge) * (.62f + .38f * cleft);
        return new(new Vector3(tone * 1.06f), ledge * .008f + cleft * .010f + rough * .018f, .92f, 1, .45f + .55f * ledge * cleft);
    }
}
