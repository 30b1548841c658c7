/*
 * Builds a pier from z = -30 to 300 and places everything on it by fixed distances from the
 * origin. Build lays the deck, railings and lanterns, then hands Hall and Wheel frames whose
 * origin is moved to the deck's top at .6, so that both can count their heights from 0. All parts
 * go into the chunk's solid builder, whose tint carries over from one part to the next; Build
 * resets it to white at the end.
 */
using Movaria.City.Blocks;
using Movaria.City.Props;

namespace Movaria.City.Landmarks;

/// <summary>A pier with halls and a giant wheel, which reaches out into the lake from its origin.</summary>
internal sealed class WheelPier : Landmark
{
    private const float Length = 300,
        Half = 17,
        Radius = 27,
        Hub = 33,
        WheelAhead = 145;

    private static readonly Vector3 White = new(.92f, .93f, .95f),
        Brick = new(.85f, .55f, .45f);

    public override LoudPlaceKind? Sound => LoudPlaceKind.Fair;

    /// <summary>
    /// The sound has to come from the wheel, so it shares the constant that places it.
    /// </summary>
    public override float SoundAhead => WheelAhead;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var mesh = chunk.SolidBuilder;
        mesh.Tint = new Vector3(.8f);
        mesh.Box("Concrete", site, new Vector3(-Half, -6, -30), new Vector3(Half, .6f, Length));
        mesh.Tint = Vector3.One;
        foreach (var x in new[] { -Half + .3f, Half - .3f })
            for (var z = -8f; z < Length; z += 12)
                mesh.Railing(site.At(x, .6f, z), site.At(x, .6f, MathF.Min(z + 12, Length)));
        for (var z = 0f; z < Length; z += 26)
            foreach (var x in new[] { -Half + 1.5f, Half - 1.5f })
                chunk.Lantern(site.At(x, .6f, z));
        // Along the pier the halls cover 30 to 85 and 205 to 265, which leaves the middle free for
        // the wheel at 145 and the end for the towers at 268.
        Hall(mesh, site with { Origin = site.At(0, .6f, 30) }, 9, 55, 9);
        Hall(mesh, site with { Origin = site.At(0, .6f, 205) }, 10, 60, 12);
        foreach (var x in new[] { -9f, 9f })
        {
            mesh.Tint = Brick;
            mesh.Box("Brick", site, new Vector3(x - 3, .6f, 268), new Vector3(x + 3, 24, 274));
            mesh.Tint = new Vector3(.32f, .52f, .45f);
            mesh.Tube("PaintedMetal", site.At(x, 24, 271), site.At(x, 31, 271), 4.6f, .2f, 4);
        }
        Wheel(chunk, site with { Origin = site.At(0, .6f, WheelAhead) });
        mesh.Tint = Vector3.One;
    }

    /// <summary>
    /// Walls reach .6 of the height and a half-round roof of eight strips covers the rest: for tall
    /// = 9 the walls end at 5.4 and P(4, z) lies at 9. It leaves the roof's green tint on the
    /// builder.
    /// </summary>
    private static void Hall(MeshBuilder mesh, Frame f, float half, float length, float tall)
    {
        mesh.Tint = Brick;
        mesh.Box("Brick", f, new Vector3(-half, 0, 0), new Vector3(half, tall * .6f, length));
        mesh.Tint = Vector3.One;
        // The glass box sticks out .05 beyond the side walls, so that one box shows as a band of
        // windows on both sides.
        mesh.Box("WindowGlass", f, new Vector3(-half - .05f, 1.2f, 2), new Vector3(half + .05f, tall * .5f, length - 2));
        mesh.Tint = new Vector3(.34f, .56f, .48f);
        const int ribs = 8;
        for (var i = 0; i < ribs; i++)
        {
            Vector3 P(int k, float z)
            {
                var (sin, cos) = MathF.SinCos(k * MathF.PI / ribs);
                return f.At(-cos * (half + .6f), tall * (.6f + .4f * sin), z);
            }
            mesh.Quad("PaintedMetal", P(i, -.5f), P(i, length + .5f), P(i + 1, length + .5f), P(i + 1, -.5f));
        }
    }

    private static void Wheel(CityChunk chunk, Frame f)
    {
        var mesh = chunk.SolidBuilder;
        const int spokes = 24;
        // Gives a point on a circle that stands upright along the pier, x being the offset across
        // it. Index 24 comes back to index 0, so i + 1 closes the rim without a wrap.
        Vector3 On(int i, float radius, float x)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / spokes);
            return f.At(x, Hub + sin * radius, cos * radius);
        }
        foreach (var x in new[] { -2.6f, 2.6f })
        {
            for (var i = 0; i < spokes; i++)
            {
                mesh.Tint = White;
                mesh.Tube("PaintedMetal", On(i, Radius, x), On(i + 1, Radius, x), .28f, .28f, 5, cap: false);
                mesh.Tube("PaintedMetal", On(i, Radius - 3, x), On(i + 1, Radius - 3, x), .18f, .18f, 4, cap: false);
                mesh.Tint = i % 2 == 0 ? new Vector3(.25f, .55f, 1) : new Vector3(1, .85f, .6f);
                mesh.Tube("Neon", f.At(x * .5f, Hub, 0), On(i, Radius, x), .11f, .11f, 4, cap: false);
            }
            mesh.Tint = White;
            // The legs spread from 3.12 at the hub to 5.98 at the deck, outside the rims at 2.6,
            // so the wheel and its cabins have room between them.
            foreach (var z in new[] { -13f, 13f })
                mesh.Tube("PaintedMetal", f.At(x * 2.3f, 0, z), f.At(x * 1.2f, Hub, 0), .7f, .5f, 8);
        }
        for (var i = 0; i < spokes; i++)
        {
            mesh.Tint = new Vector3(.08f, .16f, .35f);
            // Only the origin moves round the rim while the axes stay those of the pier, so each
            // cabin hangs upright. The lowest one ends at 33 - 27 - 2.4 - .9 = 2.7 above the deck.
            var seat = On(i, Radius, 0) - Vector3.UnitY * 2.4f;
            mesh.Box("PaintedMetal", f with { Origin = seat }, new Vector3(-1.5f, -.9f, -1.1f), new Vector3(1.5f, 1.4f, 1.1f), bottom: true);
            mesh.Tint = new Vector3(.05f);
            mesh.Box("WindowGlass", f with { Origin = seat }, new Vector3(-1.52f, .1f, -1.12f), new Vector3(1.52f, 1.1f, 1.12f));
        }
        mesh.Tint = White;
        mesh.Tube("PaintedMetal", f.At(-4, Hub, 0), f.At(4, Hub, 0), 1.4f, 1.4f, 14);
        chunk.Lamps.Add(new StreetLamp(f.At(0, Hub, 0), new Vector3(160, 190, 260), 45));
    }
}
