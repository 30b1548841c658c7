using Movaria.City.Blocks;
using Movaria.City.Buildings;
using static Movaria.City.Buildings.Shell;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Landmarks;

/// <summary>A greystone church with two tall towers under spires of green copper.</summary>
internal sealed class CopperSpires : Landmark
{
    private const float Half = 13,
        Length = 46,
        Eaves = 17,
        Belfry = 37;

    private static readonly Vector3 Grey = new(.74f, .73f, .70f),
        Copper = new(.34f, .62f, .52f);

    public override float Room => 34;

    public override LoudPlaceKind? Sound => LoudPlaceKind.Church;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        // The nave lies behind the towers.
        var nave = Footprint.Box(site, -Half, Half, -Length / 2, Length / 2 - 4);
        foreach (var mesh in new[] { chunk.FineBuilder, chunk.CoarseBuilder })
        {
            mesh.Tint = Grey;
            for (var side = 0; side < 4; side++)
                Wall(mesh, "FacadeStone", nave[side], nave[side + 1], 0, Eaves, 1, 4.4f, 3);
            GableRoof(mesh, nave.Turned(1), Eaves, 1.1f, .6f, new Vector3(.5f, .68f, .62f), "Stone", Grey);
            foreach (var x in new[] { -Half + 1, Half - 1 })
                Tower(mesh, site with { Origin = site.At(x, 0, Length / 2 - 3) });
            Front(mesh, site with { Origin = site.At(0, 0, Length / 2 - 2) });
            mesh.Tint = Vector3.One;
        }
        chunk.Colliders.Add(new BuildingCollider(nave, Eaves));
        foreach (var x in new[] { -Half + 1, Half - 1 })
        {
            chunk.Colliders.Add(new BuildingCollider(Footprint.Box(site, x - 4.6f, x + 4.6f, Length / 2 - 7.6f, Length / 2 + 1.6f), Belfry));
            chunk.Lamps.Add(new StreetLamp(site.At(x, 2, Length / 2 + 8), new Vector3(190, 170, 130), 34));
        }
    }

    private static void Tower(MeshBuilder m, Frame f)
    {
        const float half = 4.4f;
        var foot = Footprint.Box(f, -half, half, -half, half);
        m.Tint = Grey;
        for (var side = 0; side < 4; side++)
        {
            Wall(m, "FacadeStone", foot[side], foot[side + 1], 0, Belfry, 4, half * 2, 5);
            foreach (var height in new[] { Eaves, 27, Belfry })
                Ledge(m, "Stone", foot[side], foot[side + 1], height - .7f, height, .5f);
            // A pinnacle on each corner.
            m.Tube("Stone", Up(foot[side], Belfry), Up(foot[side], Belfry + 4.5f), .75f, .05f, 6);
        }
        m.Tint = Copper;
        var tip = f.At(0, Belfry + 27, 0);
        const int sides = 8;
        for (var i = 0; i < sides; i++)
            m.Triangle("PaintedMetal", On(i + 1), tip, On(i));
        m.Tint = new Vector3(1, .8f, .35f);
        m.Tube("PaintedMetal", tip - Vector3.UnitY, tip + new Vector3(0, 3.4f, 0), .14f, .1f, 5);
        m.Tube("PaintedMetal", tip + new Vector3(0, 2, 0) - f.Right, tip + new Vector3(0, 2, 0) + f.Right, .1f, .1f, 5);

        Vector3 On(int corner)
        {
            var (sin, cos) = MathF.SinCos((corner + .5f) * MathF.Tau / sides);
            return f.At(cos * half * 1.12f, Belfry, sin * half * 1.12f);
        }
    }

    /// <summary>Three doors under pointed arches, a round window above them, and a gable.</summary>
    private static void Front(MeshBuilder m, Frame f)
    {
        const float half = 8.4f,
            top = 24;
        m.Tint = Grey;
        m.Box("Stone", f, new Vector3(-half, 0, -2), new Vector3(half, top, 1.6f));
        Vector3 left = f.At(half, top, 1.6f),
            right = f.At(-half, top, 1.6f),
            peak = f.At(0, top + 8, 1.6f),
            back = f.Ahead * -3.6f;
        m.Triangle("Stone", left, peak, right);
        m.Tint = Copper;
        m.Quad("PaintedMetal", peak, left, left + back, peak + back);
        m.Quad("PaintedMetal", right, peak, peak + back, right + back);
        m.Tint = new Vector3(.10f, .09f, .09f);
        foreach (var x in new[] { -5.2f, 0, 5.2f })
        {
            var tall = x == 0 ? 7.5f : 6;
            m.Quad("PaintedMetal", f.At(x + 1.6f, 0, 1.66f), f.At(x + 1.6f, tall, 1.66f), f.At(x - 1.6f, tall, 1.66f), f.At(x - 1.6f, 0, 1.66f));
            m.Triangle("PaintedMetal", f.At(x + 1.6f, tall, 1.66f), f.At(x, tall + 2.4f, 1.66f), f.At(x - 1.6f, tall, 1.66f));
        }
        m.Tint = new Vector3(.35f, .45f, .75f);
        m.Tube("WindowGlass", f.At(0, 16, 1.5f), f.At(0, 16, 1.75f), 3, 3, 20);
        m.Tint = Grey;
        for (var i = 0; i < 12; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
            m.Tube("Stone", f.At(0, 16, 1.8f), f.At(cos * 3, 16 + sin * 3, 1.8f), .12f, .12f, 4, cap: false);
        }
    }
}
