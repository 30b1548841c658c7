/*
 * Builds a hall along the site's z axis, all into the chunk's solid builder: brick side and gate
 * walls first, then lintels and gables, the roof, and last a row of inner frames with lamps. The
 * builder's tint holds until it is set again, so each group of parts sets its own before drawing,
 * and the method ends by putting back white for whatever is built next.
 */
using Movaria.City.Blocks;
using Movaria.City.Props;
using Movaria.Rendering.Materials;

namespace Movaria.City.Landmarks;

/// <summary>A harbour hall with its gates open at both ends, so that a race track runs through it. Its front looks along the road.</summary>
internal sealed class Warehouse : Landmark
{
    private const float Half = 14,
        Long = 62,
        Eaves = 9,
        Ridge = 13,
        Gate = 9.5f,
        GateTop = 6.4f,
        Bay = 12.4f;

    public override float Room => Long;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var m = chunk.SolidBuilder;
        m.Tint = Colour.Hex(0x8A4A3A);
        foreach (var side in new[] { -1, 1 })
        {
            float inner = side * Half,
                outer = side * (Half + .5f);
            m.Box("Brick", site, new Vector3(MathF.Min(inner, outer), -2, -Long), new Vector3(MathF.Max(inner, outer), Eaves, Long));
            // Closes the end wall from the gate at 9.5 to the outer face at 14.5 on each side,
            // which leaves an opening 19 wide.
            foreach (var z in new[] { -Long, Long - .5f })
                m.Box("Brick", site, new Vector3(MathF.Min(side * Gate, outer), -2, z), new Vector3(MathF.Max(side * Gate, outer), Eaves, z + .5f));
        }
        foreach (var z in new[] { -Long, Long - .5f })
        {
            // The lintel needs its bottom face, because the track passes beneath it.
            m.Box("Brick", site, new Vector3(-Gate, GateTop, z), new Vector3(Gate, Eaves, z + .5f), bottom: true);
            m.Triangle("Brick", site.At(-Half - .5f, Eaves, z), site.At(0, Ridge, z), site.At(Half + .5f, Eaves, z));
            m.Triangle("Brick", site.At(Half + .5f, Eaves, z + .5f), site.At(0, Ridge, z + .5f), site.At(-Half - .5f, Eaves, z + .5f));
        }
        m.Tint = new Vector3(.5f, .53f, .56f);
        foreach (var side in new[] { -1, 1 })
        {
            Vector3 eave = site.At(side * (Half + 1), Eaves - .3f, -Long - 1),
                eaveEnd = site.At(side * (Half + 1), Eaves - .3f, Long + 1),
                ridge = site.At(0, Ridge, -Long - 1),
                ridgeEnd = site.At(0, Ridge, Long + 1);
            var (a, b, c, d) = side < 0 ? (eave, eaveEnd, ridgeEnd, ridge) : (ridge, ridgeEnd, eaveEnd, eave);
            // Each slope is drawn in both corner orders, since the open gates let the roof be seen
            // from inside as well.
            m.Quad("Corrugated", a, b, c, d);
            m.Quad("Corrugated", d, c, b, a);
        }
        m.Tint = new Vector3(.25f);
        // Frames stand at -49.6, -37.2 and so on up to 49.6. The next step would fall on the end
        // wall at 62; the margin of 1 keeps it out even if the float sum lands slightly short.
        for (var z = -Long + Bay; z < Long - 1; z += Bay)
        {
            m.Box("PaintedMetal", site, new Vector3(-Half, Eaves - .6f, z - .15f), new Vector3(Half, Eaves - .2f, z + .15f), bottom: true);
            foreach (var side in new[] { -1, 1 })
            {
                m.Box(
                    "PaintedMetal",
                    site,
                    new Vector3(side * (Half - .3f) - .2f, 0, z - .2f),
                    new Vector3(side * (Half - .3f) + .2f, Eaves, z + .2f)
                );
                // The lamp is drawn untinted; the dark tint has to come back afterwards for the
                // next post and the next beam.
                m.Tint = Vector3.One;
                m.Box(
                    "TunnelLamp",
                    site,
                    new Vector3(side * 5 - .8f, Eaves - .75f, z - .2f),
                    new Vector3(side * 5 + .8f, Eaves - .62f, z + .2f),
                    bottom: true
                );
                m.Tint = new Vector3(.25f);
            }
            // One light in the middle serves both lamp boxes of the frame.
            chunk.Lamps.Add(new StreetLamp(site.At(0, Eaves - 1.6f, z), Place.Warm * 1.1f, 24, IsInTunnel: true));
        }
        m.Tint = Vector3.One;
    }
}
