/*
 * Makes one mesh for each kind of site and stores it under the name that ModelOf gives. AddTo
 * starts a new builder per kind and lets Build pick the shapes, which are drawn about the origin
 * with the ground at height 0. House serves the church, barn, farmhouse and castle; Turbine,
 * Castle and Windows draw the rest of the larger pieces. Fronts look towards -Z, so doors, porch
 * and church tower lie on the negative side.
 */
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;

namespace Movaria.City.Landmarks;

/// <summary>Models of what stands in open land. Their foundations reach below the ground, so that they may stand on a slope.</summary>
internal static class Sites
{
    private const float Foundation = -4;

    private static readonly Vector3 White = new(.9f, .89f, .86f),
        RedRoof = Colour.Hex(0xF0B49A),
        BarnRed = Colour.Hex(0xA23A2C);

    /// <summary>
    /// Anything that looks up a site's model should get the name here, as AddTo uses it for the
    /// keys.
    /// </summary>
    public static string ModelOf(SiteKind kind) => "Site" + kind;

    public static void AddTo(Dictionary<string, MeshData[]> models)
    {
        foreach (var kind in Enum.GetValues<SiteKind>())
        {
            var mesh = new MeshBuilder();
            Build(mesh, kind);
            // Replaces an entry that already has this name. A kind without a case in Build would
            // still get an entry, with nothing drawn in it.
            models[ModelOf(kind)] = [mesh.Mesh];
        }
    }

    private static void Build(MeshBuilder m, SiteKind kind)
    {
        switch (kind)
        {
            case SiteKind.WindTurbine:
                Turbine(m);
                break;
            case SiteKind.Castle:
                Castle(m);
                break;
            case SiteKind.Church:
                House(m, Vector3.Zero, 11, 22, 7, 6, "Plaster", White, RedRoof);
                m.Tint = White;
                // The tower begins at -11, where the front wall of the 22 deep nave stands, so the
                // two touch.
                m.Box("Plaster", Frame.Identity, new Vector3(-3, Foundation, -17), new Vector3(3, 19, -11));
                m.Tint = new Vector3(.35f, .36f, .38f);
                // The spire's radius of 4.4 is a little more than the 4.24 from the tower's middle
                // to its corners.
                m.Tube("RoofTiles", new Vector3(0, 19, -14), new Vector3(0, 32, -14), 4.4f, .1f, 8, cap: false);
                break;
            case SiteKind.Barn:
                House(m, Vector3.Zero, 14, 24, 5.5f, 6, "Wood", BarnRed, new Vector3(.6f));
                m.Tint = White;
                // The door is a thin slab that stands .15 out from the front wall.
                m.Box("Wood", Frame.Identity, new Vector3(-2.6f, 0, -12.15f), new Vector3(2.6f, 4.4f, -12));
                break;
            case SiteKind.FarmHouse:
                House(m, Vector3.Zero, 9, 13, 5.6f, 3.6f, "Wood", White, new Vector3(.62f, .6f, .6f));
                m.Tint = White;
                // The porch roof starts at the front wall, and its underside is drawn because
                // people can look up at it.
                m.Box("Wood", Frame.Identity, new Vector3(-4.5f, 2.7f, -9), new Vector3(4.5f, 2.9f, -6.5f), bottom: true);
                foreach (var x in new[] { -4.3f, -1.5f, 1.5f, 4.3f })
                    m.Tube("Wood", new Vector3(x, Foundation, -8.8f), new Vector3(x, 2.7f, -8.8f), .1f, .1f, 6, cap: false);
                // Half the width of 4.5 plus .03, so that the panes show just outside the walls.
                Windows(m, 4.53f, 13, 5.6f);
                break;
            case SiteKind.Silo:
                m.Tint = new Vector3(.82f, .84f, .86f);
                foreach (var x in new[] { -3.6f, 3.6f })
                {
                    m.Tube("Corrugated", new Vector3(x, Foundation, 0), new Vector3(x, 13, 0), 3.2f, 3.2f, 18, cap: false);
                    m.Dome("Steel", new Vector3(x, 13, 0), 3.25f, 2, 18, 4);
                }
                break;
            case SiteKind.WaterTower:
                m.Tint = new Vector3(.75f, .82f, .84f);
                // The legs lean inwards, from 5.2 off the middle at the foot to 4 under the tank.
                foreach (var (x, z) in new[] { (-4f, -4f), (-4, 4), (4, 4), (4, -4) })
                    m.Tube("PaintedMetal", new Vector3(x * 1.3f, Foundation, z * 1.3f), new Vector3(x, 27, z), .3f, .25f, 8, cap: false);
                m.Tube("PaintedMetal", new Vector3(0, Foundation, 0), new Vector3(0, 27, 0), .6f, .6f, 10, cap: false);
                m.Tube("PaintedMetal", new Vector3(0, 24.5f, 0), new Vector3(0, 27, 0), 2, 6.4f, 20, cap: false);
                m.Tube("PaintedMetal", new Vector3(0, 27, 0), new Vector3(0, 33, 0), 6.4f, 6.4f, 20, cap: false);
                m.Tube("PaintedMetal", new Vector3(0, 33, 0), new Vector3(0, 35.5f, 0), 6.5f, .2f, 20);
                break;
        }
        m.Tint = Vector3.One;
    }

    private static void Turbine(MeshBuilder m)
    {
        const float hub = 84,
            blade = 40;
        m.Tint = White;
        m.Tube("PaintedMetal", new Vector3(0, Foundation, 0), new Vector3(0, hub, 0), 2.2f, 1.2f, 14, cap: false);
        m.Box("PaintedMetal", Frame.Identity, new Vector3(-1.7f, hub - .4f, -3), new Vector3(1.7f, hub + 3, 6), bottom: true);
        for (var i = 0; i < 3; i++)
        {
            // The turn of .35, about 20 degrees, keeps a blade from standing straight up.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 3 + .35f);
            Vector3 way = new(sin, cos, 0),
                across = new(cos, -sin, 0),
                root = new(0, hub + 1.3f, -3.8f);
            Vector3 P(float along, float aside, float deep) => root + way * along + across * aside + Vector3.UnitZ * deep;
            // A blade is two sheets .24 apart. The back one takes its corners in reverse, so that
            // each sheet faces outwards.
            foreach (var (deep, isFront) in new[] { (-.12f, true), (.12f, false) })
            {
                Vector3 a = P(1, -.9f, deep),
                    b = P(9, -1.9f, deep),
                    c = P(blade, -.2f, deep),
                    d = P(blade, .2f, deep),
                    e = P(9, 1, deep),
                    f = P(1, .9f, deep);
                foreach (var (p, q, r, s) in new[] { (a, b, e, f), (b, c, d, e) })
                    if (isFront)
                        m.Quad("PaintedMetal", p, q, r, s);
                    else
                        m.Quad("PaintedMetal", s, r, q, p);
            }
        }
        // The nose cone is about 1.3 wide in radius where the blades sit, which hides their roots,
        // as they start 1 from the middle.
        m.Tube("PaintedMetal", new Vector3(0, hub + 1.3f, -5.6f), new Vector3(0, hub + 1.3f, -3), .4f, 1.7f, 12);
    }

    private static void Castle(MeshBuilder m)
    {
        m.Tint = new Vector3(.93f, .86f, .74f);
        (float X, float Z)[] corners = [(-24, -18), (-24, 18), (24, 18), (24, -18)];
        for (var i = 0; i < 4; i++)
        {
            var (a, b) = (corners[i], corners[(i + 1) % 4]);
            Vector2 way = new(b.X - a.X, b.Z - a.Z);
            // Points the frame along the wall, so that wall and battlements are measured from one
            // corner to the next.
            var frame = new Frame(new Vector3(a.X, 0, a.Z), Vector2.Normalize(way));
            m.Tint = new Vector3(.93f, .86f, .74f);
            // Goes down three times as deep as other foundations, to -12, since the ground can
            // fall further over a castle 48 long.
            m.Box("Stone", frame, new Vector3(-1, Foundation * 3, 0), new Vector3(1, 10, way.Length()));
            // Blocks of 1.3 at steps of 2.6 leave gaps as wide as themselves.
            for (var s = 1f; s < way.Length() - 1; s += 2.6f)
                m.Box("Stone", frame, new Vector3(-1, 10, s), new Vector3(1, 11.3f, s + 1.3f));
            // Covers the joint of two walls; the four towers are 16, 18, 20 and 22 high. It leaves
            // the roof colour as tint, which is why each round sets the stone colour again.
            Tower(new Vector3(a.X, 0, a.Z), 4, 16 + i * 2);
        }
        Tower(new Vector3(9, 0, 6), 5.5f, 34);
        House(m, new Vector3(-8, 0, 4), 14, 22, 14, 8, "Stone", new Vector3(.93f, .86f, .74f), RedRoof);

        void Tower(Vector3 foot, float radius, float height)
        {
            m.Tint = new Vector3(.93f, .86f, .74f);
            m.Tube("Stone", foot + Vector3.UnitY * Foundation * 3, foot + Vector3.UnitY * height, radius, radius, 14, cap: false);
            m.Tint = RedRoof;
            m.Tube("RoofTiles", foot + Vector3.UnitY * height, foot + Vector3.UnitY * (height + radius * 2.2f), radius * 1.18f, .1f, 14, cap: false);
        }
    }

    /// <summary>Four walls and a steep roof; the front looks towards -Z.</summary>
    private static void House(
        MeshBuilder m,
        Vector3 at,
        float wide,
        float deep,
        float walls,
        float roof,
        string material,
        Vector3 colour,
        Vector3 tiles
    )
    {
        var frame = Frame.Identity with { Origin = at };
        float x = wide / 2,
            z = deep / 2,
            eaves = .6f;
        m.Tint = colour;
        m.Box(material, frame, new Vector3(-x, Foundation, -z), new Vector3(x, walls, z));
        m.Triangle(material, frame.At(-x, walls, -z), frame.At(0, walls + roof, -z), frame.At(x, walls, -z));
        m.Triangle(material, frame.At(x, walls, z), frame.At(0, walls + roof, z), frame.At(-x, walls, z));
        m.Tint = tiles;
        // Carries the slope on past the wall. For the church 6 / 5.5 * .6 is about .65, so the
        // eaves hang that much lower than the wall top, before the .15 that lifts the tiles off
        // the gables.
        var drop = roof / x * eaves;
        Vector3 Ridge(float way) => frame.At(0, walls + roof + .15f, way * (z + eaves));
        Vector3 Eave(float side, float way) => frame.At(side * (x + eaves), walls - drop + .15f, way * (z + eaves));
        m.Quad("RoofTiles", Eave(-1, -1), Eave(-1, 1), Ridge(1), Ridge(-1));
        m.Quad("RoofTiles", Ridge(-1), Ridge(1), Eave(1, 1), Eave(1, -1));
        // The same two slopes again with their corners reversed, so that the roof can also be seen
        // from below the eaves.
        m.Quad("RoofTiles", Ridge(-1), Ridge(1), Eave(-1, 1), Eave(-1, -1));
        m.Quad("RoofTiles", Eave(1, -1), Eave(1, 1), Ridge(1), Ridge(-1));
    }

    private static void Windows(MeshBuilder m, float x, float deep, float walls)
    {
        m.Tint = new Vector3(.05f, .06f, .08f);
        // Storeys are 2.8 high, and the last needs a little over half of that: walls of 5.6 give
        // 1.5, so storeys 0 and 1 get windows.
        for (var storey = 0; storey < walls / 2.8f - .5f; storey++)
        for (var z = -deep / 2 + 2; z < deep / 2 - 1; z += 3)
        {
            float low = .9f + storey * 2.8f;
            // One box runs right through the house and shows as a window on both long sides.
            m.Box("PaintedMetal", Frame.Identity, new Vector3(-x, low, z - .5f), new Vector3(x, low + 1.4f, z + .5f));
        }
    }
}
