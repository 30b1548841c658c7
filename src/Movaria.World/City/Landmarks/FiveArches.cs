using Movaria.City.Blocks;
using Movaria.City.Buildings;
using Movaria.City.Props;
using Movaria.Rendering.Materials;

namespace Movaria.City.Landmarks;

/// <summary>An old city gate of pale granite that now stands alone: three round arches between two smaller ones, and trophies on its roof.</summary>
internal sealed class FiveArches : Landmark
{
    private const float Deep = 3.2f,
        Middle = 13.4f,
        High = 14.6f,
        Low = 11.4f;

    private static readonly Vector3 Granite = Colour.Hex(0xDCCFBB),
        Shaded = Colour.Hex(0xB4A48E);

    private readonly record struct Arch(float X, float Half, float Spring, float Left, float Right, float Top);

    private static readonly Arch[] Arches =
    [
        new(-16.9f, 2.2f, 5.2f, -20.6f, -Middle, Low),
        new(-8.6f, 2.9f, 7.6f, -Middle, -4.4f, High),
        new(0, 3, 7.6f, -4.4f, 4.4f, High),
        new(8.6f, 2.9f, 7.6f, 4.4f, Middle, High),
        new(16.9f, 2.2f, 5.2f, Middle, 20.6f, Low),
    ];

    public override float Room => 23;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var m = chunk.SolidBuilder;
        foreach (var arch in Arches)
        {
            m.Tint = Granite;
            Span(m, site, arch);
            foreach (var (from, to) in new[] { (arch.Left, arch.X - arch.Half), (arch.X + arch.Half, arch.Right) })
            {
                m.Box("FloodlitStone", site, new Vector3(from, 0, -Deep), new Vector3(to, arch.Top, Deep));
                chunk.Colliders.Add(new BuildingCollider(Footprint.Box(site, from, to, -Deep, Deep), arch.Top));
            }
            m.Tint = Shaded;
            // The mouldings on which the arch rests, its rim, and the keystone.
            foreach (var (from, to) in new[] { (arch.Left, arch.X - arch.Half + .12f), (arch.X + arch.Half - .12f, arch.Right) })
                m.Box("Stone", site, Corner(from, arch.Spring - .45f, .14f), Far(to, arch.Spring, .14f), bottom: true);
            Rim(m, site, arch);
        }
        foreach (var (half, top) in new[] { (20.6f, Low), (Middle, High) })
        {
            m.Tint = Shaded;
            m.Box("Stone", site, Corner(-half - .5f, top, .7f), Far(half + .5f, top + .7f, .7f), bottom: true);
            m.Tint = Granite;
            m.Box("FloodlitStone", site, Corner(-half, top + .7f, 0), Far(half, top + 1.7f, 0));
        }
        Columns(m, site);
        Attic(m, site);
        m.Tint = Vector3.One;
        foreach (var (x, z) in new[] { (-12f, 9f), (12f, 9f), (-12f, -9f), (12f, -9f) })
        {
            chunk.Lamps.Add(new StreetLamp(site.At(x, 1.2f, z), new Vector3(230, 180, 120), 26));
            chunk.Add("FlowerBed", site.At(x, 0, z), site.Forward);
        }
    }

    private static Vector3 Corner(float x, float y, float beyond) => new(x, y, -Deep - beyond);

    private static Vector3 Far(float x, float y, float beyond) => new(x, y, Deep + beyond);

    /// <summary>The wall above an opening, and its vault.</summary>
    private static void Span(MeshBuilder m, Frame site, Arch arch)
    {
        const int stones = 12;
        var back = site.Ahead * (2 * Deep);
        for (var i = 0; i < stones; i++)
        {
            Vector3 a = On(i),
                b = On(i + 1),
                topA = a + Vector3.UnitY * (arch.Top - (a.Y - site.Origin.Y)),
                topB = b + Vector3.UnitY * (arch.Top - (b.Y - site.Origin.Y));
            m.Quad("FloodlitStone", a, topA, topB, b);
            m.Quad("FloodlitStone", b + back, topB + back, topA + back, a + back);
            m.Quad("Stone", b, a, a + back, b + back);
        }

        Vector3 On(int stone)
        {
            var (sin, cos) = MathF.SinCos(stone * MathF.PI / stones);
            return site.At(arch.X - cos * arch.Half, arch.Spring + sin * arch.Half, -Deep);
        }
    }

    /// <summary>A band of stones round the opening, on both fronts.</summary>
    private static void Rim(MeshBuilder m, Frame site, Arch arch)
    {
        const int stones = 11;
        foreach (var z in new[] { -Deep - .1f, Deep + .1f })
            for (var i = 0; i < stones; i++)
            {
                m.Tint = (i == stones / 2 ? Granite : Shaded) * (i % 2 == 0 ? 1 : .9f);
                float thick = i == stones / 2 ? 1.15f : .65f;
                Vector3 a = On(i, 0),
                    b = On(i, thick),
                    c = On(i + 1, thick),
                    d = On(i + 1, 0);
                if (z < 0)
                    m.Quad("Stone", a, b, c, d);
                else
                    m.Quad("Stone", d, c, b, a);

                Vector3 On(int stone, float beyond)
                {
                    var (sin, cos) = MathF.SinCos(stone * MathF.PI / stones);
                    return site.At(arch.X - cos * (arch.Half + beyond), arch.Spring + sin * (arch.Half + beyond), z);
                }
            }
    }

    private static void Columns(MeshBuilder m, Frame site)
    {
        m.Tint = Granite;
        foreach (var x in new[] { -12.6f, -5.2f, -3.6f, 3.6f, 5.2f, 12.6f })
        foreach (var z in new[] { -Deep - .35f, Deep + .35f })
        {
            m.Box("Stone", site, new Vector3(x - .75f, 0, z - .6f), new Vector3(x + .75f, 1.6f, z + .6f));
            m.Tube("FloodlitStone", site.At(x, 1.6f, z), site.At(x, High - 1, z), .56f, .48f, 12, cap: false);
            m.Box("Stone", site, new Vector3(x - .75f, High - 1, z - .6f), new Vector3(x + .75f, High, z + .6f), bottom: true);
        }
    }

    /// <summary>The raised middle with its shield, and a group of flags and armour at each end of the roof.</summary>
    private static void Attic(MeshBuilder m, Frame site)
    {
        const float foot = High + 1.7f,
            half = 4.6f,
            top = foot + 2.6f;
        m.Tint = Granite;
        m.Box("FloodlitStone", site, Corner(-half, foot - 1, 0), Far(half, top, 0));
        foreach (var z in new[] { -Deep - .02f, Deep + .02f })
        {
            Vector3 a = site.At(half + .4f, top, z),
                b = site.At(0, top + 2, z),
                c = site.At(-half - .4f, top, z);
            if (z < 0)
                (a, c) = (c, a);
            m.Triangle("FloodlitStone", a, b, c);
        }
        foreach (var side in new[] { -1, 1 })
        {
            Vector3 eaves = site.At(side * (half + .4f), top, -Deep - .3f),
                ridge = site.At(0, top + 2, -Deep - .3f),
                back = site.Ahead * (2 * Deep + .6f);
            if (side < 0)
                m.Quad("Stone", eaves, eaves + back, ridge + back, ridge);
            else
                m.Quad("Stone", ridge, ridge + back, eaves + back, eaves);
        }
        m.Tint = Shaded;
        m.Tube("Stone", site.At(0, top + 1.8f, 0), site.At(0, top + 4.4f, 0), 1.3f, .5f, 8);
        foreach (var x in new[] { -11.6f, -6.6f, 6.6f, 11.6f })
        {
            m.Tube("Stone", site.At(x, foot, 0), site.At(x, foot + 2, 0), .75f, .45f, 8);
            m.Tube("Stone", site.At(x, foot + 2, 0), site.At(x, foot + 2.7f, 0), .32f, .26f, 8);
            foreach (var lean in new[] { -1f, 1f })
                m.Tube("Stone", site.At(x, foot + .6f, 0), site.At(x + lean * 1.2f, foot + 3, 0), .09f, .06f, 5);
        }
    }
}
