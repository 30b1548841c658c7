/*
 * Builds the meshes of street furniture, signs and a crane out of tubes, boxes and quads. All
 * gathers them in one dictionary, under the names by which placements ask for them, and lets other
 * classes add their own entries. The private builders here each fill a new MeshBuilder, whose Tint
 * holds until it is set again, so the order of their statements matters. Traffic lights get their
 * lenses from Lens and HeadOnArm, which LensOf uses too, so a caller's idea of a lens stays in
 * step with the mesh.
 */
using Movaria.City.Circuits;
using Movaria.City.Landmarks;
using Movaria.City.Props.Trees;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;

namespace Movaria.City.Props;

/// <summary>Street furniture. Everything stands at the origin; lamps, signals and signs face a driver who looks along +Z.</summary>
public static class PropModels
{
    /// <summary>
    /// Signal builds with these arms and LensOf reckons with them, so a change moves both. The
    /// visor is 12 mm wider than the lens to stay clear of it.
    /// </summary>
    private const float ShortArm = 4.4f,
        LongArm = 7.6f,
        LensSpacing = .33f,
        LensRadius = .15f,
        VisorRadius = LensRadius + .012f;

    private static readonly Vector3 HeadOnPost = new(0, 2.45f, -.18f),
        Pole = new(.20f, .22f, .22f),
        Housing = Colour.Hex(0xE0A21C);

    /// <summary>Levels of detail by name, finest first.</summary>
    public static Dictionary<string, MeshData[]> All()
    {
        // The index in an array is the level of detail: the lamp goes from 8 sides to 4, while the
        // others listed here have a single level.
        var models = new Dictionary<string, MeshData[]>
        {
            ["Lamp"] = [Lamp(8.2f, 2.6f, 8), Lamp(8.2f, 2.6f, 4)],
            ["Lantern"] = [Lantern()],
            ["SignalArm"] = [Signal(ShortArm, 1)],
            ["SignalWide"] = [Signal(LongArm, 2)],
            ["SignalPost"] = [Signal(0, 0)],
            ["Bench"] = [Bench()],
            ["Bin"] = [Bin()],
            ["Bollard"] = [Bollard()],
            ["Shelter"] = [Shelter()],
            ["Crane"] = [Crane()],
            ["Planter"] = [Planter()],
        };
        // OpenFurniture sets its entries by index, so a name used twice replaces the earlier model
        // without an error.
        SmallThings.AddTo(models);
        Sculptures.AddTo(models);
        ElevatedTrain.AddTo(models);
        FreightTrain.AddTo(models);
        RailBarrier.AddTo(models);
        Roadworks.AddTo(models);
        OpenFurniture.AddTo(models);
        VillageGardens.AddTo(models);
        CropModels.AddTo(models);
        ScrubModels.AddTo(models);
        Sites.AddTo(models);
        CircuitFurniture.AddTo(models);
        // Place.LimitSign puts together the same names from prefix and face. The member's number
        // picks the picture, so reordering the enum changes what the signs show.
        foreach (var face in Enum.GetValues<SignFace>())
            models["Sign" + face] = [Sign("SignFace", (int)face)];
        foreach (var face in Enum.GetValues<FrenchSign>())
            models["French" + face] = [Sign("FrenchSign", (int)face)];
        foreach (var face in Enum.GetValues<RoundSign>())
            models["Round" + face] = [Sign("RoundSign", (int)face)];
        // Trees go by number, because Place.Tree asks for "Tree" + species.
        foreach (var kind in TreeModel.Kinds)
            models["Tree" + (int)kind] = TreeModel.Build(kind);
        models["Bush"] = TreeModel.Bush();
        return models;
    }

    /// <summary>One kind of tree, finest level first, for places outside a city.</summary>
    public static MeshData[] Tree(int kind) => TreeModel.Build((TreeKind)kind);

    /// <summary>Where a lens of a traffic light's main head is.</summary>
    /// <param name="row">From the bottom.</param>
    public static Vector3 LensOf(string signal, int row) =>
        Lens(row)
        + signal switch
        {
            "SignalArm" => HeadOnArm(ShortArm, 0),
            "SignalWide" => HeadOnArm(LongArm, 1),
            _ => HeadOnPost,
        };

    /// <summary>
    /// Rows 0, 1 and 2 lie .18, .51 and .84 above the head's foot, 15 mm before the dark face that
    /// Head puts at z = -.1.
    /// </summary>
    private static Vector3 Lens(int row) => new(0, .18f + row * LensSpacing, -.115f);

    /// <summary>
    /// The arm reaches towards -X. The short one carries its head at -4.05; the long one has the
    /// head at its tip at -7.25 and the next, 3.3 m inwards, at -3.95.
    /// </summary>
    private static Vector3 HeadOnArm(float arm, int fromTip) => new(-arm + .35f + fromTip * 3.3f, 5.55f, -.18f);

    /// <summary>
    /// Place.Lamp sets its light at height 8.1, 2.73 along the arm. With a height of 8.2 and a
    /// reach of 2.6 the glowing plate runs from z = 2.42 to 3.04 with its underside at 8.145, so
    /// the light hangs just below its middle. Change both together.
    /// </summary>
    private static MeshData Lamp(float height, float reach, int sides)
    {
        var m = new MeshBuilder { Tint = new Vector3(.16f, .18f, .19f) };
        m.Tube("PaintedMetal", Vector3.Zero, new Vector3(0, 1.1f, 0), .11f, .10f, sides);
        m.Tube("PaintedMetal", new Vector3(0, 1.1f, 0), new Vector3(0, height - .6f, 0), .075f, .055f, sides, cap: false);
        m.Tube("PaintedMetal", new Vector3(0, height - .6f, 0), new Vector3(0, height - .1f, .5f), .055f, .05f, sides, cap: false);
        m.Tube("PaintedMetal", new Vector3(0, height - .1f, .5f), new Vector3(0, height + .05f, reach), .05f, .04f, sides);
        m.Box(
            "PaintedMetal",
            Frame.Identity,
            new Vector3(-.14f, height - .02f, reach - .25f),
            new Vector3(.14f, height + .08f, reach + .5f),
            bottom: false
        );
        m.Tint = Vector3.One;
        m.Box(
            "LampGlow",
            Frame.Identity,
            new Vector3(-.11f, height - .055f, reach - .18f),
            new Vector3(.11f, height - .02f, reach + .44f),
            bottom: true
        );
        return m.Mesh;
    }

    /// <summary>
    /// The glass spans heights 3.64 to 4.12, and Place.Lantern sets its light at 3.9, inside it.
    /// </summary>
    private static MeshData Lantern()
    {
        var m = new MeshBuilder { Tint = new Vector3(.035f, .045f, .042f) };
        m.Tube("PaintedMetal", Vector3.Zero, new Vector3(0, .5f, 0), .15f, .10f, 10);
        m.Tube("PaintedMetal", new Vector3(0, .5f, 0), new Vector3(0, 3.5f, 0), .055f, .042f, 8);
        m.Tube("PaintedMetal", new Vector3(0, 3.5f, 0), new Vector3(0, 3.62f, 0), .06f, .15f, 6);
        m.Tube("PaintedMetal", new Vector3(0, 4.12f, 0), new Vector3(0, 4.35f, 0), .27f, .03f, 6);
        m.Tint = Vector3.One;
        m.Tube("LampGlow", new Vector3(0, 3.64f, 0), new Vector3(0, 4.12f, 0), .13f, .21f, 6);
        return m.Mesh;
    }

    /// <param name="arm">Reach over the road; 0 is a post at the stop line.</param>
    private static MeshData Signal(float arm, int heads)
    {
        var m = new MeshBuilder();
        if (heads == 0)
        {
            m.Tint = Pole;
            m.Tube("PaintedMetal", Vector3.Zero, new Vector3(0, 3.6f, 0), .06f, .055f, 8);
            Head(m, HeadOnPost, "Signal");
            return m.Mesh;
        }
        m.Tint = Pole;
        m.Tube("PaintedMetal", Vector3.Zero, new Vector3(0, .35f, 0), .20f, .17f, 10);
        m.Tube("PaintedMetal", new Vector3(0, .35f, 0), new Vector3(0, 6.4f, 0), .13f, .10f, 10);
        m.Tube("PaintedMetal", new Vector3(0, 6.0f, 0), new Vector3(-arm, 6.35f, 0), .09f, .05f, 8);
        // A lower head on the mast itself; LensOf does not report this one.
        Head(m, new Vector3(0, 2.9f, -.24f), "Signal");
        // The head at the tip is an arrow only if there is a second one, which is why LensOf asks
        // for index 1 on the wide signal.
        for (var i = 0; i < heads; i++)
            Head(m, HeadOnArm(arm, i), i == 0 && heads > 1 ? "Arrow" : "Signal");
        return m.Mesh;
    }

    /// <summary>Three lamps in the yellow housing; an arrow head has its own slots, for the left turn's phase.</summary>
    private static void Head(MeshBuilder m, Vector3 foot, string slots)
    {
        var here = Frame.Identity with { Origin = foot };
        m.Tint = new Vector3(.02f);
        m.Box("PaintedMetal", here, new Vector3(-.29f, -.1f, .06f), new Vector3(.29f, 1.12f, .09f), bottom: true);
        m.Tint = Housing;
        m.Box("PaintedMetal", here, new Vector3(-.18f, 0, -.09f), new Vector3(.18f, 1.02f, .06f), bottom: true);
        // A dark face, or else the lamp drowns in the yellow from afar.
        m.Tint = new Vector3(.02f);
        m.Box("PaintedMetal", here, new Vector3(-.18f, 0, -.1f), new Vector3(.18f, 1.02f, -.09f), bottom: true);
        // Green is row 0 at the bottom and red row 2 at the top, the same count that LensOf takes.
        foreach (var (row, lamp) in new[] { "Green", "Amber", "Red" }.Index())
        {
            // Needed for each lamp, as the visor of the one before leaves the tint nearly black.
            m.Tint = Vector3.One;
            var centre = foot + Lens(row);
            if (slots == "Arrow")
            {
                // The arrow points to -X and lies 5 mm before the dark disc drawn below, or the
                // two would share one depth.
                Vector3 P(float x, float v) => centre + new Vector3(x, v, -.005f);
                m.Triangle("Arrow" + lamp, P(-.11f, 0), P(-.01f, .09f), P(-.01f, -.09f));
                m.Quad("Arrow" + lamp, P(-.02f, -.03f), P(-.02f, .03f), P(.10f, .03f), P(.10f, -.03f));
                m.Tint = new Vector3(.01f);
                m.Tube("PaintedMetal", centre + new Vector3(0, 0, .02f), centre, .12f, .12f, 14);
            }
            else
                m.Tube("Signal" + lamp, centre + new Vector3(0, 0, .015f), centre + new Vector3(0, 0, -.01f), LensRadius, LensRadius - .005f, 14);
            m.Tint = new Vector3(.015f);
            // Half a ring above the lens, from 0 to 180 degrees in steps of 30.
            for (var i = 0; i < 6; i++) // visor
            {
                float a = MathF.PI * i / 6,
                    b = MathF.PI * (i + 1) / 6;
                Vector3 P(float angle, float z) =>
                    foot + new Vector3(MathF.Cos(angle) * VisorRadius, Lens(row).Y + MathF.Sin(angle) * VisorRadius, z);
                m.Quad("PaintedMetal", P(a, -.1f), P(b, -.1f), P(b, -.30f), P(a, -.30f));
                // The same strip wound the other way, so the visor has one face outwards and one
                // towards the lens.
                m.Quad("PaintedMetal", P(a, -.30f), P(b, -.30f), P(b, -.1f), P(a, -.1f));
            }
        }
        m.Tint = Vector3.One;
    }

    /// <param name="number">Among the sixteen of the material.</param>
    private static MeshData Sign(string material, int number)
    {
        var m = new MeshBuilder();
        const float size = .36f,
            middle = 2.45f;
        m.Tube("Steel", Vector3.Zero, new Vector3(0, middle + size * .8f, 0), .032f, .032f, 6);
        // The picture is a cell in a sheet of four by four, counted from the top left while v runs
        // upwards. Number 5 is column 1, row 1: u = .25 and v = 1 - 2 / 4 = .5. number / 4 is a
        // whole division, and from 16 on v would fall below 0.
        float u = number % 4 / 4f,
            v = 1 - (number / 4 + 1) / 4f;
        m.Quad(
            material,
            new(-size, middle - size, -.04f),
            new(-size, middle + size, -.04f),
            new(size, middle + size, -.04f),
            new(size, middle - size, -.04f),
            new(u, v),
            new(u, v + .25f),
            new(u + .25f, v + .25f),
            new(u + .25f, v)
        );
        return m.Mesh;
    }

    private static MeshData Bench()
    {
        var m = new MeshBuilder();
        foreach (var x in new[] { -.75f, .7f })
            m.Box("SteelDark", Frame.Identity, new Vector3(x, 0, -.2f), new Vector3(x + .05f, .42f, .22f));
        for (var i = 0; i < 4; i++)
            m.Box("Wood", Frame.Identity, new Vector3(-.9f, .42f, -.24f + i * .12f), new Vector3(.9f, .46f, -.14f + i * .12f), bottom: true);
        // Each slat of the back is .13 higher and .03 further back than the one below, so the back
        // leans.
        for (var i = 0; i < 3; i++)
            m.Box(
                "Wood",
                Frame.Identity,
                new Vector3(-.9f, .54f + i * .13f, .24f + i * .03f),
                new Vector3(.9f, .64f + i * .13f, .27f + i * .03f),
                bottom: true
            );
        return m.Mesh;
    }

    private static MeshData Bin()
    {
        var m = new MeshBuilder { Tint = new Vector3(.07f, .10f, .09f) };
        m.Tube("PaintedMetal", new Vector3(0, .08f, 0), new Vector3(0, .85f, 0), .2f, .23f, 10);
        // The lid begins 10 cm above the rim at .85, which leaves the opening.
        m.Tube("PaintedMetal", new Vector3(0, .95f, 0), new Vector3(0, 1.02f, 0), .25f, .18f, 10);
        return m.Mesh;
    }

    private static MeshData Bollard()
    {
        var m = new MeshBuilder { Tint = new Vector3(.07f, .075f, .08f) };
        m.Tube("PaintedMetal", Vector3.Zero, new Vector3(0, .9f, 0), .06f, .055f, 8);
        m.Tint = new Vector3(.8f);
        // The post has narrowed to about .056 here, so a band of .062 stands out. It needs no
        // caps, as the post fills it.
        m.Tube("PaintedMetal", new Vector3(0, .72f, 0), new Vector3(0, .8f, 0), .062f, .062f, 8, cap: false);
        return m.Mesh;
    }

    private static MeshData Planter()
    {
        var m = new MeshBuilder();
        m.Box("Concrete", Frame.Identity, new Vector3(-.9f, 0, -.45f), new Vector3(.9f, .55f, .45f));
        // The hedge starts 5 cm below the box's top and keeps inside its walls, which hides its
        // underside.
        m.Box("Hedge", Frame.Identity, new Vector3(-.8f, .5f, -.36f), new Vector3(.8f, 1.05f, .36f));
        return m.Mesh;
    }

    private static MeshData Shelter()
    {
        var m = new MeshBuilder { Tint = new Vector3(.10f, .11f, .12f) };
        foreach (var x in new[] { -2f, 2f })
        foreach (var z in new[] { -.6f, .7f })
            m.Box("PaintedMetal", Frame.Identity, new Vector3(x - .04f, 0, z - .04f), new Vector3(x + .04f, 2.45f, z + .04f));
        m.Box("PaintedMetal", Frame.Identity, new Vector3(-2.3f, 2.45f, -.95f), new Vector3(2.3f, 2.6f, .9f), bottom: true);
        m.Tint = Vector3.One;
        m.Quad("Glass", new(-2, .25f, .7f), new(-2, 2.3f, .7f), new(2, 2.3f, .7f), new(2, .25f, .7f));
        m.Box("Wood", Frame.Identity, new Vector3(-1.6f, .45f, .25f), new Vector3(1.2f, .5f, .62f), bottom: true);
        m.Box("LampGlow", Frame.Identity, new Vector3(-1.5f, 2.41f, -.05f), new Vector3(1.5f, 2.45f, .05f), bottom: true);
        m.Tint = new Vector3(.10f, .11f, .12f);
        m.Box("PaintedMetal", Frame.Identity, new Vector3(1.97f, .34f, -.56f), new Vector3(2.05f, 2.16f, .66f), bottom: true);
        // The case has its faces at x = 1.97 and 2.05, and .045 puts the sheets 5 mm outside them.
        // The side also mirrors z, so that the picture is not reversed on one of them.
        foreach (var side in new[] { -1, 1 })
            Poster(m, (u, v, lift) => new Vector3(2.01f + side * (.045f + lift), .4f + 1.7f * v, .05f + side * (u - .5f) * 1.1f));
        return m.Mesh;
    }

    /// <summary>An advertisement for a drive at sunset, lit from behind.</summary>
    /// <param name="at">The place at a share of the width, from the left, and of the height, so many metres before the sheet.</param>
    private static void Poster(MeshBuilder m, Func<float, float, float, Vector3> at)
    {
        // Each area lies 2 mm before the last, so later ones cover earlier ones without flicker.
        // The ninth and last is 16 mm out.
        var layer = 0;
        void Area(int colour, params (float U, float V)[] corners)
        {
            m.Tint = Colour.Hex(colour) * .4f;
            // A fan from the first corner. The corners must go round in order and the first must
            // see all the others; the ridge of hills is not convex but meets this. Fewer than
            // three corners draw nothing.
            for (var i = 1; i + 1 < corners.Length; i++)
                m.Triangle("Neon", At(corners[0]), At(corners[i]), At(corners[i + 1]));
            layer++;

            Vector3 At((float U, float V) corner) => at(corner.U, corner.V, layer * .002f);
        }
        // Five bands of .12 fill the sheet from .4 up to 1, the lowest first; the dark ground
        // covers the part below.
        int[] sky = [0xF6A04A, 0xE8744C, 0xB44E62, 0x6A3C6E, 0x34305E];
        for (var i = 0; i < sky.Length; i++)
        {
            float low = .4f + .12f * i,
                high = low + .12f;
            Area(sky[i], (0, low), (0, high), (1, high), (1, low));
        }
        // Thirteen points from the left over the top to the right, such as (.4, .46), (.6, .59)
        // and (.8, .46). The unequal radii come out round, since the sheet is 1.1 wide and 1.7
        // high: both are about .22 m. The hills, drawn later, hide the flat base.
        Area(
            0xFFE08A,
            [.. Enumerable.Range(0, 13).Select(i => MathF.SinCos(MathF.PI * (1 - i / 12f))).Select(a => (.6f + .2f * a.Cos, .46f + .13f * a.Sin))]
        );
        Area(0x5A3658, (0, .4f), (0, .56f), (.22f, .62f), (.5f, .5f), (.78f, .53f), (1, .47f), (1, .4f));
        Area(0x241C34, (0, 0), (0, .47f), (1, .4f), (1, 0));
        Area(0xE9D9C0, (.3f, 0), (.47f, .425f), (.49f, .424f), (.62f, 0));
        m.Tint = Vector3.One;
    }

    private static MeshData Crane()
    {
        var m = new MeshBuilder { Tint = Colour.Hex(0xC8552A) };
        foreach (var x in new[] { -8f, 8f })
        foreach (var z in new[] { -7f, 7f })
        {
            m.Box("PaintedMetal", Frame.Identity, new Vector3(x - .6f, 1, z - .6f), new Vector3(x + .6f, 32, z + .6f));
            m.Tint = new Vector3(.05f);
            m.Box("PaintedMetal", Frame.Identity, new Vector3(x - 1.8f, 0, z - .5f), new Vector3(x + 1.8f, 1, z + .5f));
            // The next leg and the beams need the paint again after the black foot.
            m.Tint = Colour.Hex(0xC8552A);
        }
        foreach (var y in new[] { 12f, 30f })
        {
            foreach (var z in new[] { -7f, 7f })
                m.Box("PaintedMetal", Frame.Identity, new Vector3(-8, y, z - .5f), new Vector3(8, y + 1.2f, z + .5f), bottom: true);
            foreach (var x in new[] { -8f, 8f })
                m.Box("PaintedMetal", Frame.Identity, new Vector3(x - .5f, y, -7), new Vector3(x + .5f, y + 1.2f, 7), bottom: true);
        }
        // The girders rest on the upper beams, whose top is at 30 + 1.2 = 31.2, and run out to z =
        // -48, 41 m past the legs at -7.
        foreach (var x in new[] { -3f, 3f })
            m.Box("PaintedMetal", Frame.Identity, new Vector3(x - .5f, 31.2f, -48), new Vector3(x + .5f, 33, 20), bottom: true);
        m.Box("PaintedMetal", Frame.Identity, new Vector3(-3.5f, 33, 4), new Vector3(3.5f, 37, 14), bottom: true);
        m.Tube("PaintedMetal", new Vector3(0, 33, -6), new Vector3(0, 47, -6), .5f, .4f, 6);
        // Stays run from the mast's top at 47 down to the girders' top at 33, close to either end.
        foreach (var z in new[] { -44f, 18f })
            m.Tube("SteelDark", new Vector3(0, 47, -6), new Vector3(0, 33, z), .12f, .12f, 4);
        m.Tint = new Vector3(.8f);
        m.Box("PaintedMetal", Frame.Identity, new Vector3(-1.5f, 28, -24), new Vector3(1.5f, 31, -20), bottom: true);
        return m.Mesh;
    }
}
