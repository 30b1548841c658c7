/*
 * Builds the small furniture of streets, parks and the water's edge, from hydrants to a boat.
 * AddTo goes through a table of names and methods, gives each method a new builder and stores the
 * finished mesh under the name. Most methods work through the helpers Box and Tube, which set the
 * builder's tint first; shapes added directly to the builder take whatever tint was set last. Thin
 * details stand a few millimetres proud of the surface behind them, so that they don't share its
 * plane.
 */
using Movaria.City.Props.Trees;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.City.Props;

/// <summary>What makes a pavement look used. Everything stands at the origin with its front towards -Z.</summary>
internal static class SmallThings
{
    public static void AddTo(Dictionary<string, MeshData[]> models)
    {
        foreach (
            var (name, build) in new (string, Action<MeshBuilder>)[]
            {
                ("Hydrant", Hydrant),
                ("Mailbox", Mailbox),
                ("RedMailbox", RedMailbox),
                ("Letterbox", Letterbox),
                ("Meter", Meter),
                ("NewsBox", NewsBox),
                ("BikeRack", BikeRack),
                ("CafeTable", CafeTable),
                ("TreeGrate", TreeGrate),
                ("FlowerBed", FlowerBed),
                ("Tub", Tub),
                ("Kiosk", Kiosk),
                ("Dumpster", Dumpster),
                ("PicnicTable", PicnicTable),
                ("Swing", Swing),
                ("FlagPole", FlagPole),
                ("Boat", Boat),
            }
        )
        {
            // A builder of its own keeps shapes and tint of one thing out of the next. Storing by
            // index replaces a model that already has the name.
            var mesh = new MeshBuilder();
            build(mesh);
            models[name] = [mesh.Mesh];
        }
    }

    /// <summary>
    /// Leaves its tint set on the builder, so set m.Tint again before adding a shape directly. The
    /// underside is included, since many of these boxes hang above the ground. Low must be the
    /// smaller corner on all three axes.
    /// </summary>
    private static void Box(MeshBuilder m, Vector3 tint, Vector3 low, Vector3 high, string material = "PaintedMetal")
    {
        m.Tint = tint;
        m.Box(material, Frame.Identity, low, high, bottom: true);
    }

    /// <summary>
    /// Leaves its tint behind just as Box does. It can't leave out the caps; for open tubes call
    /// the builder itself.
    /// </summary>
    private static void Tube(
        MeshBuilder m,
        Vector3 tint,
        Vector3 foot,
        Vector3 top,
        float r0,
        float r1,
        int sides = 10,
        string material = "PaintedMetal"
    )
    {
        m.Tint = tint;
        m.Tube(material, foot, top, r0, r1, sides);
    }

    private static void Hydrant(MeshBuilder m)
    {
        var red = Colour.Hex(0xC8321F);
        Tube(m, red, new(0, 0, 0), new(0, .08f, 0), .19f, .19f);
        Tube(m, red, new(0, .08f, 0), new(0, .58f, 0), .12f, .12f);
        Tube(m, red, new(0, .58f, 0), new(0, .74f, 0), .15f, .04f);
        // One tube right through the barrel makes both side outlets, each .08 m beyond its radius
        // of .12.
        Tube(m, new(.85f), new(-.2f, .42f, 0), new(.2f, .42f, 0), .06f, .06f, 8);
        Tube(m, new(.85f), new(0, .36f, 0), new(0, .36f, -.2f), .075f, .075f, 8);
    }

    private static void Mailbox(MeshBuilder m)
    {
        var blue = Colour.Hex(0x1D3F86);
        // These are the lower edges of legs .05 wide, so -.22 and .17 give outer faces at -.22 and
        // .22. The legs end at .25, inside the body that starts at .2.
        foreach (var x in new[] { -.22f, .17f })
        foreach (var z in new[] { -.2f, .15f })
            Box(m, blue, new(x, 0, z), new(x + .05f, .25f, z + .05f));
        Box(m, blue, new(-.26f, .2f, -.24f), new(.26f, 1.02f, .24f));
        m.Tint = blue;
        for (var i = 0; i < 6; i++) // rounded lid
        {
            float a = MathF.PI * i / 6,
                b = MathF.PI * (i + 1) / 6;
            // Goes over the lid in a half circle, from the front edge at -.24 through a top of
            // 1.28 to the back edge at .24. It starts and ends at 1.02, the body's top, so lid and
            // body meet.
            Vector3 P(float x, float t) => new(x, 1.02f + MathF.Sin(t) * .26f, -MathF.Cos(t) * .24f);
            m.Quad("PaintedMetal", P(-.26f, a), P(-.26f, b), P(.26f, b), P(.26f, a));
            // The gable is a fan around the middle of the body's top edge. The two ends list their
            // corners in opposite order, so that both face outwards.
            m.Triangle("PaintedMetal", new(-.26f, 1.02f, 0), P(-.26f, b), P(-.26f, a));
            m.Triangle("PaintedMetal", new(.26f, 1.02f, 0), P(.26f, a), P(.26f, b));
        }
        Box(m, new(.85f), new(-.16f, .72f, -.245f), new(.16f, .86f, -.24f));
    }

    /// <summary>A red one with a sloping front, as in Canada.</summary>
    private static void RedMailbox(MeshBuilder m)
    {
        Vector3 red = Colour.Hex(0xB01622),
            black = new(.03f);
        // The outline seen from the side: upright to the shoulder, then sloping back from front to
        // lip while rising to the top. The shapes and the flap below are all derived from these,
        // so they stay joined when one changes.
        const float side = .27f,
            foot = .14f,
            shoulder = .92f,
            top = 1.28f,
            front = -.26f,
            back = .26f,
            lip = -.05f;
        Box(m, new(.2f), new(-side + .03f, 0, front + .04f), new(side - .03f, foot, back - .04f));
        Box(m, red, new(-side, foot, front), new(side, shoulder, back));
        m.Tint = red;
        // Above the shoulder there are five faces: slope, top, back and two sides. A box won't do
        // here, as the sides narrow from .52 m to .31.
        m.Quad("PaintedMetal", new(-side, shoulder, front), new(-side, top, lip), new(side, top, lip), new(side, shoulder, front));
        m.Quad("PaintedMetal", new(-side, top, lip), new(-side, top, back), new(side, top, back), new(side, top, lip));
        m.Quad("PaintedMetal", new(side, shoulder, back), new(side, top, back), new(-side, top, back), new(-side, shoulder, back));
        m.Quad("PaintedMetal", new(-side, shoulder, back), new(-side, top, back), new(-side, top, lip), new(-side, shoulder, front));
        m.Quad("PaintedMetal", new(side, shoulder, front), new(side, top, lip), new(side, top, back), new(side, shoulder, back));
        // The flap with its handle lies on the slope.
        Vector3 OnSlope(float x, float share) => new(x, float.Lerp(shoulder, top, share) + .006f, float.Lerp(front, lip, share) - .01f);
        m.Tint = red * .7f;
        // OnSlope turns a share of the way up into a point just off the surface. At .2 the slope
        // is at a height of .992 and a depth of -.218; the flap's edge lies at .998 and -.228.
        m.Quad("PaintedMetal", OnSlope(-.2f, .2f), OnSlope(-.2f, .85f), OnSlope(.2f, .85f), OnSlope(.2f, .2f));
        // Both corners are taken at the same share, so they differ in x alone. The added vectors
        // give the handle its .03 of height and .04 of depth.
        Box(m, new(.75f), OnSlope(-.12f, .3f) - new Vector3(0, 0, .03f), OnSlope(.12f, .3f) + new Vector3(0, .03f, .01f));
        Box(m, new(.92f), new(-.2f, .62f, front - .004f), new(.2f, .74f, front)); // when it is emptied
        Box(m, black, new(-.2f, .2f, front - .004f), new(.2f, .22f, front));
        m.Tint = Vector3.One;
    }

    /// <summary>A yellow box on a post, as in Germany and Spain.</summary>
    private static void Letterbox(MeshBuilder m)
    {
        Vector3 yellow = Colour.Hex(0xF2B705),
            black = new(.02f);
        // The post goes .05 into the box, so no gap can show at the joint.
        Tube(m, new(.22f), Vector3.Zero, new(0, .8f, 0), .045f, .045f, 8);
        Box(m, yellow, new(-.24f, .75f, -.17f), new(.24f, 1.32f, .17f));
        // Overhangs the box by .03 at the sides, .04 in front and .02 at the back.
        Box(m, yellow * .92f, new(-.27f, 1.32f, -.21f), new(.27f, 1.39f, .19f)); // a lid that keeps the rain off
        Box(m, black, new(-.18f, 1.22f, -.175f), new(.18f, 1.26f, -.17f));
        Box(m, new(.9f), new(-.12f, .86f, -.175f), new(.12f, 1.04f, -.17f)); // when it is emptied
        m.Tint = Vector3.One;
    }

    private static void Meter(MeshBuilder m)
    {
        Tube(m, new(.32f), new(0, 0, 0), new(0, 1.1f, 0), .035f, .03f, 6);
        // The head begins at 1.1, where the pole ends. Its display is set .005 in front of it.
        Box(m, new(.24f, .26f, .28f), new(-.09f, 1.1f, -.07f), new(.09f, 1.42f, .07f));
        Box(m, new(.55f, .7f, .62f), new(-.055f, 1.28f, -.075f), new(.055f, 1.37f, -.07f));
    }

    private static void NewsBox(MeshBuilder m)
    {
        // Three boxes .4 wide at a spacing of .5 leave gaps of .1 between them. Each stands on a
        // foot of its own.
        foreach (var (x, colour) in new[] { (-.5f, 0xD0442C), (0, 0x2A6F57), (.5f, 0xE0B03A) })
        {
            Box(m, Colour.Hex(colour), new(x - .2f, .12f, -.18f), new(x + .2f, 1.02f, .2f));
            Box(m, new(.05f), new(x - .15f, .58f, -.19f), new(x + .15f, .9f, -.18f), "WindowGlass");
            Box(m, new(.12f), new(x - .04f, 0, -.04f), new(x + .04f, .12f, .04f));
        }
    }

    private static void BikeRack(MeshBuilder m)
    {
        for (var i = 0; i < 3; i++)
        {
            // Three hoops, at -.8, 0 and .8. The bicycles below stand .12 beside the first two,
            // and the third stays free.
            var z = -.8f + i * .8f;
            Tube(m, new(.5f), new(-.3f, 0, z), new(-.3f, .8f, z), .03f, .03f, 6);
            Tube(m, new(.5f), new(.3f, 0, z), new(.3f, .8f, z), .03f, .03f, 6);
            Tube(m, new(.5f), new(-.3f, .8f, z), new(.3f, .8f, z), .03f, .03f, 6);
        }
        foreach (var (z, colour) in new[] { (-.68f, 0xB8342A), (.12f, 0x2C6E8A) })
        {
            m.Tint = new(.03f);
            foreach (var x in new[] { -.52f, .52f })
                for (var i = 0; i < 10; i++)
                {
                    // A wheel is a ring of ten short tubes around a hub at .34. They need no caps,
                    // because each ends where the next begins and the last one closes the circle.
                    // The lowest corners lie at .026, which with a radius of .018 leaves the tyre
                    // just above the ground.
                    float a = i * MathF.Tau / 10,
                        b = (i + 1) * MathF.Tau / 10;
                    m.Tube(
                        "PaintedMetal",
                        new(x + MathF.Cos(a) * .33f, .34f + MathF.Sin(a) * .33f, z),
                        new(x + MathF.Cos(b) * .33f, .34f + MathF.Sin(b) * .33f, z),
                        .018f,
                        .018f,
                        4,
                        cap: false
                    );
                }
            var frame = Colour.Hex(colour);
            // The frame lies in the plane of the wheels. Its first and last tubes start at the
            // hubs, at -.52 and .52 and a height of .34, so they must move with the wheels.
            Tube(m, frame, new(-.52f, .34f, z), new(-.18f, .82f, z), .018f, .018f, 4);
            Tube(m, frame, new(-.18f, .78f, z), new(.40f, .80f, z), .018f, .018f, 4);
            Tube(m, frame, new(-.05f, .32f, z), new(.40f, .80f, z), .018f, .018f, 4);
            Tube(m, frame, new(.52f, .34f, z), new(.38f, .98f, z), .018f, .018f, 4);
            Tube(m, new(.04f), new(-.26f, .92f, z), new(-.08f, .92f, z), .05f, .04f, 5);
        }
    }

    private static void CafeTable(MeshBuilder m)
    {
        Tube(m, new(.10f), new(0, 0, 0), new(0, .72f, 0), .03f, .03f, 6);
        Tube(m, new(.82f, .80f, .76f), new(0, .72f, 0), new(0, .75f, 0), .38f, .38f, 16);
        foreach (var x in new[] { -.72f, .72f })
        {
            Box(m, Colour.Hex(0x2F5A4C), new(x - .2f, .42f, -.2f), new(x + .2f, .46f, .2f));
            // The back belongs on the side away from the table. Seats reach from .52 to .92 and
            // from -.92 to -.52, so the outer .04 is picked for each sign, with the smaller value
            // first as Box requires.
            Box(m, Colour.Hex(0x2F5A4C), new(x > 0 ? .88f : -.92f, .46f, -.2f), new(x > 0 ? .92f : -.88f, .9f, .2f));
            // Legs are .03 thick, so starting at -.17 and .14 puts them evenly around the seat's
            // middle.
            foreach (var z in new[] { -.17f, .14f })
            foreach (var leg in new[] { -.17f, .14f })
                Box(m, new(.08f), new(x + leg, 0, z), new(x + leg + .03f, .42f, z + .03f));
        }
        Tube(m, new(.75f), new(0, .75f, 0), new(0, 2.5f, 0), .022f, .022f, 6);
        for (var i = 0; i < 8; i++)
        {
            float a = i * MathF.Tau / 8,
                b = (i + 1) * MathF.Tau / 8;
            m.Tint = i % 2 == 0 ? Colour.Hex(0xB33A32) : new(.88f, .85f, .78f);
            Vector3 rim = new(MathF.Cos(a) * 1.3f, 2.12f, MathF.Sin(a) * 1.3f),
                next = new(MathF.Cos(b) * 1.3f, 2.12f, MathF.Sin(b) * 1.3f),
                peak = new(0, 2.6f, 0);
            // A panel of the parasol is added twice, with the corners in opposite order, so that
            // it shows from above and from below. The lower one's peak is .02 down, which keeps
            // the two apart except at the rim.
            m.Triangle("Fabric", next, rim, peak);
            m.Triangle("Fabric", rim, next, peak - new Vector3(0, .02f, 0));
        }
    }

    private static void TreeGrate(MeshBuilder m)
    {
        m.Tint = new(.30f, .28f, .26f);
        // The soil lies .012 above the ground so as not to share its plane. Its edges end halfway
        // under the bars of the frame.
        m.Quad("Soil", new(-.75f, .012f, -.6f), new(-.75f, .012f, .6f), new(.75f, .012f, .6f), new(.75f, .012f, -.6f));
        m.Tint = new(.10f);
        foreach (var x in new[] { -.78f, .72f })
            m.Box("PaintedMetal", Frame.Identity, new(x, 0, -.63f), new(x + .06f, .03f, .63f));
        foreach (var z in new[] { -.63f, .57f })
            m.Box("PaintedMetal", Frame.Identity, new(-.78f, 0, z), new(.78f, .03f, z + .06f));
    }

    private static void FlowerBed(MeshBuilder m)
    {
        m.Tint = new(.55f, .45f, .38f);
        m.Quad("Soil", new(-.62f, .03f, -1.6f), new(-.62f, .03f, 1.6f), new(.62f, .03f, 1.6f), new(.62f, .03f, -1.6f));
        // Adds to the same builder, which still has the soil's tint at this point.
        LeafTree.FlowerBed(m);
    }

    private static void Tub(MeshBuilder m)
    {
        Tube(m, new(.72f, .42f, .30f), Vector3.Zero, new(0, .45f, 0), .2f, .28f, 12, "Plaster");
        // Starts at .42, below the pot's rim at .45, and is a little narrower there, so the
        // greenery seems to grow out of it.
        Tube(m, new(.55f, .75f, .4f), new(0, .42f, 0), new(0, .7f, 0), .27f, .34f, 8, "Flowers");
        for (var i = 0; i < 11; i++)
        {
            // Steps of 2.4 radians, about 137.5 degrees, spread the blossoms in a spiral without
            // lining them up.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var reach = .06f + i * .023f;
            m.Tint = i % 3 == 0 ? new(.95f, .9f, .85f) : new(.85f, .22f, .36f);
            // Blossoms sit lower the further out they are: the first at a reach of .06 and a
            // height of .713, the last at .29 and about .61.
            m.Dome("Fabric", new(cos * reach, .74f - reach * .45f, sin * reach), .055f, .07f, 5, 2);
        }
    }

    private static void Kiosk(MeshBuilder m)
    {
        var green = Colour.Hex(0x24493F);
        Box(m, green, new(-1.7f, 0, -1.1f), new(1.7f, 1, 1.1f));
        // Above the counter, just the back part is solid. With the two posts at the front corners
        // this leaves the opening of the stall.
        Box(m, green, new(-1.7f, 1, .2f), new(1.7f, 2.5f, 1.1f));
        foreach (var x in new[] { -1.7f, 1.58f })
            Box(m, green, new(x, 1, -1.1f), new(x + .12f, 2.5f, -1f));
        Box(m, new(.75f, .62f, .42f), new(-1.8f, 1, -1.35f), new(1.8f, 1.06f, -.9f), "Wood");
        for (var i = 0; i < 12; i++)
            Box(
                m,
                new(.3f + i * 31 % 7 * .1f, .3f + i * 17 % 5 * .14f, .25f + i * 13 % 6 * .12f),
                new(-1.5f + i * .25f, 1.06f, -.85f),
                new(-1.3f + i * .25f, 1.34f + i % 3 * .08f, -.7f)
            );
        for (var i = 0; i < 9; i++)
        {
            m.Tint = i % 2 == 0 ? Colour.Hex(0xC94C3F) : new(.9f, .87f, .8f);
            float a = -1.9f + i * .42f,
                b = a + .42f;
            // The awning slopes from 2.75 at the stall down to 2.25 in front. The second quad is
            // its underside, .01 lower and with its corners reversed. Nine stripes of .42 reach
            // from -1.9 to 1.88.
            m.Quad("Fabric", new(a, 2.25f, -2), new(a, 2.75f, -.9f), new(b, 2.75f, -.9f), new(b, 2.25f, -2));
            m.Quad("Fabric", new(b, 2.24f, -2), new(b, 2.74f, -.9f), new(a, 2.74f, -.9f), new(a, 2.24f, -2));
        }
        Box(m, new(.2f, .23f, .22f), new(-1.95f, 2.7f, -1), new(1.95f, 2.85f, 1.25f));
        Box(m, Vector3.One, new(-1.3f, 2.6f, -.6f), new(1.3f, 2.68f, -.5f), "LampGlow");
    }

    private static void Dumpster(MeshBuilder m)
    {
        var green = Colour.Hex(0x2C5A42);
        Box(m, green, new(-1.1f, .12f, -.7f), new(1.1f, 1.15f, .7f));
        Box(m, new(.03f), new(-1.15f, 1.15f, -.72f), new(1.15f, 1.22f, .72f));
        // Ribs stand .04 out from the front, whose face is at -.7.
        foreach (var x in new[] { -1f, 0, 1f })
            Box(m, green * .8f, new(x - .04f, .2f, -.74f), new(x + .04f, 1.1f, -.7f));
    }

    private static void PicnicTable(MeshBuilder m)
    {
        Box(m, Vector3.One, new(-.9f, .72f, -.35f), new(.9f, .77f, .35f), "Wood");
        foreach (var z in new[] { -.85f, .6f })
            Box(m, Vector3.One, new(-.9f, .42f, z), new(.9f, .46f, z + .25f), "Wood");
        foreach (var x in new[] { -.65f, .6f })
        {
            // This beam carries both benches: it ends at .42, where their boards begin, and
            // reaches .8 to each side. The upright below goes to .72, the underside of the table.
            Box(m, new(.7f), new(x, .36f, -.8f), new(x + .05f, .42f, .8f), "Wood");
            Box(m, new(.7f), new(x, 0, -.1f), new(x + .05f, .72f, .1f), "Wood");
        }
    }

    private static void Swing(MeshBuilder m)
    {
        var red = Colour.Hex(0xCC4A32);
        // Two legs lean together at either end, from 1.1 in front and behind to the bar at 2.5.
        foreach (var x in new[] { -2f, 2f })
        foreach (var z in new[] { -1.1f, 1.1f })
            Tube(m, red, new(x, 0, z), new(x, 2.5f, 0), .05f, .05f, 6);
        Tube(m, red, new(-2.1f, 2.5f, 0), new(2.1f, 2.5f, 0), .05f, .05f, 6);
        foreach (var x in new[] { -.9f, .9f })
        {
            // Chains go down from the bar to the top of the seat at .5. They end at a depth of .1,
            // the middle of the seat.
            foreach (var side in new[] { -.22f, .22f })
                Tube(m, new(.5f), new(x + side, .5f, .1f), new(x + side, 2.5f, 0), .012f, .012f, 4);
            Box(m, new(.05f), new(x - .24f, .46f, 0), new(x + .24f, .5f, .2f));
        }
        Box(m, Colour.Hex(0x2F7FA8), new(3, 0, -.3f), new(3.1f, 1.7f, .3f));
        m.Tint = Colour.Hex(0xE3B030);
        m.Quad("PaintedMetal", new(3.1f, 1.7f, -.3f), new(3.1f, 1.7f, .3f), new(5.4f, .3f, .3f), new(5.4f, .3f, -.3f));
        // The underside of the slide, .02 below the top and with its corners in reverse.
        m.Quad("PaintedMetal", new(5.4f, .28f, -.3f), new(5.4f, .28f, .3f), new(3.1f, 1.68f, .3f), new(3.1f, 1.68f, -.3f));
    }

    private static void FlagPole(MeshBuilder m)
    {
        Tube(m, new(.8f), Vector3.Zero, new(0, 11, 0), .09f, .04f, 8);
        Tube(m, new(1, .75f, .3f), new(0, 11, 0), new(0, 11.2f, 0), .1f, .02f, 8);
        // The town's colours: blossom, white, river.
        foreach (var (y, colour) in new[] { (10.2f, 0xD9688E), (9.6f, 0xF6F1EA), (9f, 0x2D6A8C) })
            for (var i = 0; i < 6; i++)
            {
                // The cloth is made of six strips, and the wave at the end of one is the wave at
                // the start of the next, so there are no tears. It is zero at the pole. The three
                // colours use the same wave and are .6 apart and .6 high, so their edges meet too.
                float a = i * .45f,
                    b = (i + 1) * .45f,
                    wa = MathF.Sin(i * 1.1f) * .10f,
                    wb = MathF.Sin((i + 1) * 1.1f) * .10f;
                m.Tint = Colour.Hex(colour);
                // The .06 keeps the cloth clear of the pole, which is about .05 thick in radius at
                // that height.
                m.Quad("Fabric", new(a + .06f, y, wa), new(a + .06f, y + .6f, wa), new(b + .06f, y + .6f, wb), new(b + .06f, y, wb));
                m.Quad("Fabric", new(b + .06f, y, wb), new(b + .06f, y + .6f, wb), new(a + .06f, y + .6f, wa), new(a + .06f, y, wa));
            }
    }

    private static void Boat(MeshBuilder m)
    {
        Vector3 white = new(.93f),
            blue = Colour.Hex(0x23527A);
        (float Z, float W)[] hull = [(-4, 1.25f), (-1, 1.4f), (2.2f, 1.15f), (4, .45f), (5, .02f)];
        // Joins neighbouring cross-sections, each a position along the boat and half a width, so
        // five of them give four pieces. The bow is the narrow end, towards +Z.
        for (var i = 0; i + 1 < hull.Length; i++)
        {
            var (a, b) = (hull[i], hull[i + 1]);
            foreach (var s in new[] { -1, 1 })
            {
                // The letters l, h and m stand for the lower edge, the upper edge and the line
                // where the paint changes, at the sections a and b. The bottom has .7 of the
                // width. The line lies 40% up: at a, -.3 + .4 * 1.15 = .16.
                Vector3 la = new(s * a.W * .7f, -.3f, a.Z),
                    lb = new(s * b.W * .7f, -.3f, b.Z),
                    ha = new(s * a.W, .85f, a.Z),
                    hb = new(s * b.W, .95f, b.Z),
                    ma = Vector3.Lerp(la, ha, .4f),
                    mb = Vector3.Lerp(lb, hb, .4f);
                m.Tint = blue;
                // The two sides mirror each other, which would turn one of them inside out;
                // reversing the order of the corners keeps both facing outwards.
                if (s > 0)
                    m.Quad("PaintedMetal", la, ma, mb, lb);
                else
                    m.Quad("PaintedMetal", lb, mb, ma, la);
                m.Tint = white;
                if (s > 0)
                    m.Quad("PaintedMetal", ma, ha, hb, mb);
                else
                    m.Quad("PaintedMetal", mb, hb, ha, ma);
            }
            m.Quad("Wood", new(-a.W, .8f, a.Z), new(-b.W, .85f, b.Z), new(b.W, .85f, b.Z), new(a.W, .8f, a.Z));
        }
        // Closes the stern, as the pieces of the hull have no end faces. Its half-width of 1.25 is
        // that of the first section.
        Box(m, white, new(-1.25f, -.2f, -4.02f), new(1.25f, .85f, -4));
        Box(m, white, new(-.85f, .8f, -1.4f), new(.85f, 1.9f, 1.4f));
        // A box of glass slightly larger than the cabin, so it shows as a band of windows at the
        // sides and towards the bow. Its rear end at -1.1 stays inside the cabin, which goes back
        // to -1.4.
        Box(m, Vector3.One, new(-.88f, 1.25f, -1.1f), new(.88f, 1.7f, 1.43f), "WindowGlass");
        Box(m, white, new(-1, 1.9f, -2), new(1, 2, 1.6f));
    }
}
