/*
 * Builds a yard with a diner, a tall sign and four parked lorries. Build lays the yard and calls
 * House and Arrow, which draw into the same solid mesh and add their own lamps to the chunk. The
 * light tubes go through Tube, which leaves its colour behind as the builder's tint. Solid pieces
 * therefore set their own tint first, and Build ends by putting it back to white.
 */
using Movaria.City.Blocks;
using Movaria.City.Buildings;
using Movaria.City.Signs;
using Movaria.Rendering.Materials;

namespace Movaria.City.Landmarks;

/// <summary>A chrome diner with tubes of coloured light, and an arrow that lorry drivers see from the motorway. Big rigs rest beside it.</summary>
internal sealed class NeonDiner : Landmark
{
    private const float Half = 13,
        Deep = 8,
        High = 4.2f,
        Yard = .16f;

    private static readonly Vector3 Pink = Colour.Hex(0xFF2F8E),
        Blue = Colour.Hex(0x28C8F0),
        Gold = Colour.Hex(0xFFB43A);

    public override float Room => 44;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var m = chunk.SolidBuilder;
        chunk.GroundBuilder.Patch("Asphalt", site, -42, 42, -14, 26, Yard);
        m.Tint = new Vector3(.7f);
        // Its top stays .03 under the asphalt so that the two surfaces do not flicker, and its
        // sides go down to -2 to close the edge of the yard.
        m.Box("Concrete", site, new(-42.3f, -2, -14.3f), new(42.3f, Yard - .03f, 26));
        House(chunk, site);
        Arrow(chunk, site with { Origin = site.At(-24, 0, 17) });
        // Lorries stand 6 apart, at 20 to 38, with every other one set back by 1.5. Each takes one
        // number from the dice, so their count affects what is drawn later.
        for (var i = 0; i < 4; i++)
            chunk.ParkedCars.Add(new ParkedCar(site.At(20 + i * 6, Yard, 4 - i % 2 * 1.5f), site.Ahead, dice.Next()) { IsLorry = true });
        m.Tint = Vector3.One;
    }

    private static void House(CityChunk chunk, Frame f)
    {
        var m = chunk.SolidBuilder;
        var site = Footprint.Box(f, -Half, Half, -Deep, 0);
        m.Tint = new Vector3(.92f, .94f, .96f);
        m.Box("Steel", f, new(-Half, 0, -Deep), new(Half, High, -.3f));
        // Finds the front by direction and not by index: from the centre its middle lies along
        // Forward and gives 1, while the ends give 0 and the back -1.
        for (var side = 0; side < 4; side++)
            if (Vector2.Dot(Vector2.Normalize((site[side] + site[side + 1]) / 2 - site.Centre), f.Forward) > .9f)
                ShopFront.Windows(m, site[side], site[side + 1], 3.5f, Trade.Cafe, seed: 4);
        m.Tint = Colour.Hex(0xB8242E);
        m.Box("PaintedMetal", f, new(-Half - .3f, 3.5f, -Deep - .3f), new(Half + .3f, High + .3f, .5f), bottom: true);
        m.Tint = new Vector3(.85f);
        m.Box("Steel", f, new(-Half - .4f, High + .3f, -Deep - .4f), new(Half + .4f, High + .5f, .6f), bottom: true);
        // The tubes run at .62, just clear of the roof edge at .6, or they would be buried in it.
        foreach (var (y, colour) in new[] { (3.62f, Blue), (4.05f, Pink), (4.42f, Gold) })
            Tube(m, colour, f.At(-Half - .3f, y, .62f), f.At(Half + .3f, y, .62f));
        foreach (var x in new[] { -Half - .34f, Half + .34f })
            Tube(m, Pink, f.At(x, .3f, .3f), f.At(x, 4.4f, .3f));
        // A fin over the door, as on the cars of those days.
        m.Tint = Blue;
        // Five upright tubes, the middle one highest: the tops are at 5.8, 6.7, 7.6, 6.7 and 5.8.
        for (var i = 0; i < 5; i++)
            Tube(
                m,
                i % 2 == 0 ? Blue : Pink,
                f.At(-2.4f + i * 1.2f, High + .5f, .3f),
                f.At(-2.4f + i * 1.2f, High + 3.4f - MathF.Abs(i - 2) * .9f, .3f)
            );
        // The two inner lamps are pink and the outer ones blue, to go with the tubes.
        foreach (var x in new[] { -9f, -3, 3, 9 })
            chunk.Lamps.Add(new StreetLamp(f.At(x, 3.4f, 3), x is > -6 and < 6 ? new Vector3(150, 30, 95) : new Vector3(25, 105, 140), 15));
    }

    /// <summary>It bends down to the door.</summary>
    private static void Arrow(CityChunk chunk, Frame f)
    {
        var m = chunk.SolidBuilder;
        m.Tint = Colour.Hex(0x8E949A);
        foreach (var x in new[] { -1.4f, 1.4f })
            m.Tube("PaintedMetal", f.At(x, -1, 0), f.At(x, 19, 0), .3f, .22f, 8);
        m.Tint = Colour.Hex(0x141E3C);
        m.Box("PaintedMetal", f, new(-5.4f, 13, -.3f), new(5.4f, 18.6f, .3f), bottom: true);
        // Both faces of the board get the same drawing, .06 clear of the panel.
        foreach (var z in new[] { -.36f, .36f })
        {
            // A negative grow draws the rim further in, so the gold one runs .45 inside the pink
            // one.
            foreach (var (grow, colour) in new[] { (0f, Pink), (-.45f, Gold) })
            {
                Vector3[] rim =
                [
                    f.At(-5.4f - grow, 13 - grow, z),
                    f.At(-5.4f - grow, 18.6f + grow, z),
                    f.At(5.4f + grow, 18.6f + grow, z),
                    f.At(5.4f + grow, 13 - grow, z),
                ];
                for (var i = 0; i < 4; i++)
                    Tube(m, colour, rim[i], rim[(i + 1) % 4]);
            }
            // A cup that steams.
            (float X, float Y)[] cup = [(-1.7f, 16.6f), (-1.4f, 14.2f), (1.1f, 14.2f), (1.4f, 16.6f), (-1.7f, 16.6f)];
            // The first point of the cup is repeated at the end, so this closes the outline
            // without wrapping round.
            for (var i = 0; i + 1 < cup.Length; i++)
                Tube(m, Blue, f.At(cup[i].X, cup[i].Y, z), f.At(cup[i + 1].X, cup[i + 1].Y, z));
            Tube(m, Blue, f.At(1.35f, 16, z), f.At(2.4f, 15.8f, z));
            Tube(m, Blue, f.At(2.4f, 15.8f, z), f.At(1.2f, 14.9f, z));
            foreach (var x in new[] { -.9f, -.1f, .7f })
                Tube(m, Gold, f.At(x, 16.9f, z), f.At(x + .25f, 17.9f, z));
        }
        // A quarter curve from beside the board, at (5.8, 16.7), to (9.4, 8.5), then straight down
        // to 4.5. The last point repeats the 9.4 that On reaches at t = 1; change one and the
        // shaft slants.
        Vector3[] way = [.. Enumerable.Range(0, 7).Select(i => On(i / 6f, 8.2f)), f.At(9.4f, 4.5f, 0)];
        for (var i = 0; i + 1 < way.Length; i++)
            Tube(m, Gold, way[i], way[i + 1], .14f);
        // Two barbs go up and outwards from the tip, which is the last point of the way.
        foreach (var x in new[] { -1.5f, 1.5f })
            Tube(m, Gold, way[^1], way[^1] + f.Right * x + new Vector3(0, 1.7f, 0), .14f);
        chunk.Lamps.Add(new StreetLamp(f.At(0, 12, 4), new Vector3(190, 60, 90), 26));

        Vector3 On(float t, float reach)
        {
            var (sin, cos) = MathF.SinCos(t * MathF.PI / 2);
            return f.At(5.8f + sin * (reach - 4.6f), 8.5f + cos * reach, 0);
        }
    }

    private static void Tube(MeshBuilder m, Vector3 colour, Vector3 from, Vector3 to, float thick = .075f)
    {
        m.Tint = colour;
        m.Tube("Neon", from, to, thick, thick, 6, cap: false);
    }
}
