/*
 * Builds a board on two posts, with one of three pictures on its front and a shelf with three
 * lamps under it. Build lets the dice choose between Sunset, Burger and Motel, which lay flat
 * coloured shapes from Field and Disc over one another. What is on top is decided by z, from 0 for
 * the background to .04, and not by the order of calls. Field and Disc leave their colour in the
 * builder's tint, so Build sets it back to white after the picture.
 */
using Movaria.City.Blocks;
using Movaria.Rendering.Materials;

namespace Movaria.City.Landmarks;

/// <summary>A tall board beside the motorway that promises shade, food or a view. Its front looks at who comes.</summary>
internal sealed class Billboard : Landmark
{
    /// <summary>
    /// Half the width, then the lower and upper edge: the picture is 15 wide and 6.5 high.
    /// </summary>
    private const float Half = 7.5f,
        Foot = 6,
        Top = 12.5f;

    private static readonly Vector3 Cream = Colour.Hex(0xF4E6C8);

    public override float Room => 9;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var m = chunk.SolidBuilder;
        m.Tint = Colour.Hex(0x4A4440);
        foreach (var x in new[] { -4.5f, 4.5f })
            m.Tube("PaintedMetal", site.At(x, -1, -.7f), site.At(x, Top, -.7f), .28f, .24f, 8);
        // The panel's front is at z -.05, so the pictures, which start at z 0, lie clear of it.
        m.Box("PaintedMetal", site, new(-Half - .2f, Foot - .2f, -.4f), new(Half + .2f, Top + .2f, -.05f), bottom: true);
        m.Box("PaintedMetal", site, new(-Half, Foot - .75f, .1f), new(Half, Foot - .65f, 1.1f), bottom: true);
        switch (dice.Whole(0, 2))
        {
            case 0:
                Sunset(m, site);
                break;
            case 1:
                Burger(m, site);
                break;
            default:
                Motel(m, site);
                break;
        }
        m.Tint = Vector3.One;
        foreach (var x in new[] { -5f, 0, 5f })
        {
            // The shelf ends at Foot - .65, just under these boxes. The light itself stands
            // farther out, at z 3.
            m.Box("LampGlow", site, new(x - .25f, Foot - .62f, .9f), new(x + .25f, Foot - .5f, 1.1f), bottom: true);
            chunk.Lamps.Add(new StreetLamp(site.At(x, Foot + .4f, 3), new Vector3(70, 55, 38), 9));
        }
    }

    private static void Field(MeshBuilder m, Frame f, int hex, float x0, float y0, float x1, float y1, float z = 0)
    {
        // The corners run from the lower right over the top to the lower left. Swapping x0 with
        // x1, or y0 with y1, would turn the face round.
        m.Tint = Colour.Hex(hex);
        m.Quad("PaintedMetal", f.At(x1, y0, z), f.At(x1, y1, z), f.At(x0, y1, z), f.At(x0, y0, z));
    }

    /// <param name="to">1 for a whole disc, .5 for its upper half.</param>
    private static void Disc(MeshBuilder m, Frame f, int hex, float x, float y, float wide, float high, float z, float to = 1)
    {
        // The parts share the arc: 15 degrees each for a whole disc, 7.5 for a half.
        const int parts = 24;
        m.Tint = Colour.Hex(hex);
        for (var i = 0; i < parts; i++)
            m.Triangle("PaintedMetal", f.At(x, y, z), On(i), On(i + 1));

        Vector3 On(int i)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau * to / parts);
            return f.At(x + cos * wide, y + sin * high, z);
        }
    }

    /// <summary>Striped like an old postcard.</summary>
    private static void Sunset(MeshBuilder m, Frame f)
    {
        // Five stripes of 1.3 fill the height of 6.5 exactly: the last runs from 7.3 down to 6,
        // which is Foot.
        foreach (var (i, hex) in new[] { 0x5B2A5E, 0xA33A56, 0xE0603C, 0xF29A3E, 0xF8C765 }.Index())
            Field(m, f, hex, -Half, Top - (i + 1) * 1.3f, Half, Top - i * 1.3f);
        Disc(m, f, 0xFFF0B8, 1.5f, Foot + 1.6f, 2.6f, 2.6f, .02f, .5f);
        Field(m, f, 0x3A1C30, -Half, Foot, Half, Foot + 1.6f, .03f);
        // Both start .1 below the upper edge of the dark ground, so no gap shows between them.
        foreach (var (x, wide, high) in new[] { (-4.6f, 1.9f, 2.4f), (5f, 1.3f, 1.7f) })
            Field(m, f, 0x3A1C30, x - wide, Foot + 1.5f, x + wide, Foot + 1.6f + high, .04f);
    }

    private static void Burger(MeshBuilder m, Frame f)
    {
        Field(m, f, 0xC9302A, -Half, Foot, Half, Top);
        Disc(m, f, 0xF8C765, -2.6f, Foot + 3.2f, 4.2f, 2.9f, .02f);
        // The flat side of this half disc, at Foot + 3.5, meets the top of the green strip.
        Disc(m, f, 0xC98640, -2.6f, Foot + 3.5f, 3, 1.9f, .03f, .5f);
        Field(m, f, 0x6FA03C, -5.8f, Foot + 3.1f, .6f, Foot + 3.5f, .04f);
        Field(m, f, 0x5A2E1C, -5.5f, Foot + 2.5f, .3f, Foot + 3.1f, .04f);
        // Its top stays .1 below the brown strip, and the yellow disc shows through as a thin
        // line.
        Field(m, f, 0xC98640, -5.4f, Foot + 1.7f, .2f, Foot + 2.4f, .04f);
        // An arrow to the next exit.
        Field(m, f, 0xF4E6C8, 2.6f, Foot + 2.9f, 5.2f, Foot + 3.7f, .02f);
        m.Tint = Cream;
        // The head goes in twice with opposite winding, so one of the two faces the front.
        m.Triangle("PaintedMetal", f.At(5.2f, Foot + 1.9f, .02f), f.At(6.9f, Foot + 3.3f, .02f), f.At(5.2f, Foot + 4.7f, .02f));
        m.Triangle("PaintedMetal", f.At(5.2f, Foot + 4.7f, .02f), f.At(6.9f, Foot + 3.3f, .02f), f.At(5.2f, Foot + 1.9f, .02f));
    }

    /// <summary>A pool, a palm and the moon.</summary>
    private static void Motel(MeshBuilder m, Frame f)
    {
        Field(m, f, 0x16606A, -Half, Foot, Half, Top);
        Disc(m, f, 0xF4E6C8, 4.2f, Top - 2, 1.2f, 1.2f, .02f);
        // A smaller disc in the background's colour hides the upper right of the moon and leaves a
        // crescent. It has to change together with the background.
        Disc(m, f, 0x16606A, 4.8f, Top - 1.7f, 1.05f, 1.05f, .03f);
        Disc(m, f, 0x5AC8D0, -.5f, Foot + 1.4f, 5.6f, .95f, .02f);
        Field(m, f, 0xF0A04A, -5.2f, Foot + .9f, -4.8f, Top - 2.2f, .03f);
        for (var leaf = -2; leaf <= 2; leaf++)
        {
            m.Tint = Colour.Hex(0xF0A04A);
            // The tips fan out from x -6.9 to -3.1, and the outer ones hang lower.
            Vector3 root = f.At(-5, Top - 2.4f, .04f),
                tip = f.At(-5 + leaf * .95f, Top - 1.2f - MathF.Abs(leaf) * .75f, .04f),
                back = f.At(-5 + leaf * .5f + .2f, Top - 1.2f - MathF.Abs(leaf) * .2f, .04f);
            // Seen from the root, tip and back change sides between leaf 0 and leaf 1, which turns
            // the winding round. With both orders every leaf has a face to the front.
            m.Triangle("PaintedMetal", root, tip, back);
            m.Triangle("PaintedMetal", root, back, tip);
        }
    }
}
