/*
 * Draws a tapering banded tower, a lamp room on top of it and a small house beside it, all into
 * the solid mesh. Heights build on each other: the bands end at 6 * 4.6 = 27.6, and the gallery,
 * glowing core, bars, roof and lamp are placed from there.
 */
using Movaria.City.Blocks;
using Movaria.City.Props;
using Movaria.Rendering.Materials;

namespace Movaria.City.Landmarks;

/// <summary>A tower with red and white bands, and the keeper's house at its foot.</summary>
internal sealed class Lighthouse : Landmark
{
    private const int Bands = 6;
    private const float BandHeight = 4.6f;

    public override float Room => 16;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var m = chunk.SolidBuilder;
        for (var band = 0; band < Bands; band++)
        {
            m.Tint = band % 2 == 0 ? new Vector3(.94f, .93f, .9f) : Colour.Hex(0xB8281E);
            // The first band starts 6 below the site, so that the tower still meets ground that
            // falls away.
            float low = band == 0 ? -6 : band * BandHeight;
            // Each band ends at the radius where the next begins, 3.3 after the first, so the
            // taper has no steps.
            m.Tube("Plaster", site.At(0, low, 0), site.At(0, (band + 1) * BandHeight, 0), 3.6f - band * .3f, 3.3f - band * .3f, 20, cap: false);
        }
        const float top = Bands * BandHeight;
        m.Tint = new Vector3(.1f);
        m.Tube("PaintedMetal", site.At(0, top, 0), site.At(0, top + .4f, 0), 2.9f, 2.9f, 20);
        m.Tube("PaintedMetal", site.At(0, top + 3.2f, 0), site.At(0, top + 5, 0), 2.1f, .1f, 16, cap: false);
        m.Tint = Vector3.One;
        // White tint first, or the glow would take on the near black of the metal.
        m.Tube("LampGlow", site.At(0, top + .4f, 0), site.At(0, top + 3.2f, 0), 1.2f, 1.2f, 12, cap: false);
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8);
            m.Tint = new Vector3(.1f);
            m.Tube(
                "PaintedMetal",
                site.At(cos * 1.9f, top + .4f, sin * 1.9f),
                site.At(cos * 1.9f, top + 3.2f, sin * 1.9f),
                .06f,
                .06f,
                4,
                cap: false
            );
        }
        m.Tint = new Vector3(.94f, .93f, .9f);
        m.Box("Plaster", site, new Vector3(4.5f, -4, -4), new Vector3(12, 3.4f, 4));
        m.Tint = Colour.Hex(0xC0634A);
        m.Quad("RoofTiles", site.At(4, 3.3f, 4.5f), site.At(4, 6, 0), site.At(12.5f, 6, 0), site.At(12.5f, 3.3f, 4.5f));
        // Corners run so that this slope faces away from the other one.
        m.Quad("RoofTiles", site.At(12.5f, 3.3f, -4.5f), site.At(12.5f, 6, 0), site.At(4, 6, 0), site.At(4, 3.3f, -4.5f));
        m.Tint = Vector3.One;
        chunk.Lamps.Add(new StreetLamp(site.At(0, top + 2, 0), Place.Warm * 4, 60, Halo: 5));
    }
}
