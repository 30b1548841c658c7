using Movaria.Modelling;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Lessons.Decorations;

/// <summary>What a lesson's file may put beside the road for show. None of it has a body.</summary>
internal sealed class DecorationsFeature : Feature
{
    private const string Painted = "PaintedMetal";

    private static readonly Vector3 Lime = Colour.Hex(0xD8FF3D),
        Dark = new(0.03f),
        String = new(0.5f);

    public override void AddAssets(Assets assets)
    {
        assets.Add<Template>("decorations/flag", flag => flag.Add(new MeshView { Mesh = Flag() }));
        assets.Add<Template>("decorations/balloons", bunch => bunch.Add(new MeshView { Mesh = Balloons() }));
    }

    /// <summary>A tall narrow banner on a bent pole, striped like the game's own sign.</summary>
    private static MeshData Flag()
    {
        const int Rows = 14;
        const float Foot = 0.7f,
            Height = 2.6f;
        var flag = new MeshBuilder { Tint = Dark };
        flag.Tube(Painted, Vector3.Zero, new Vector3(0, 0.08f, 0), 0.2f, 0.16f, sides: 10);
        flag.Tube(Painted, Vector3.Zero, new Vector3(0, Foot + Height, 0), 0.022f, 0.012f, sides: 6);
        for (int row = 0; row < Rows; row++)
        {
            flag.Tint = row % 4 == 3 ? Dark : Lime;
            var (low, high) = (Edge(row), Edge(row + 1));
            Vector3 lowPole = new(0, low.Y, 0),
                highPole = new(0, high.Y, 0);
            flag.Quad(Painted, lowPole, highPole, high, low);
            flag.Quad(Painted, low, high, highPole, lowPole);
        }

        return flag.Mesh;

        // Across the road, so that drivers see its face; it narrows in a curve towards the tip.
        static Vector3 Edge(int row)
        {
            float up = row / (float)Rows;
            return new Vector3(0.12f + 0.52f * MathF.Sqrt(MathF.Max(0, 1 - up * up)), Foot + Height * up, 0.05f * MathF.Sin(up * 7));
        }
    }

    private static MeshData Balloons()
    {
        var bunch = new MeshBuilder();
        foreach (
            var (place, colour) in ((Vector3, Vector3)[])
                [(new(-0.24f, 2, 0.05f), Lime), (new(0.22f, 2.15f, -0.08f), Colour.Hex(0x4FC3FF)), (new(0, 2.5f, 0.1f), Colour.Hex(0xFFB429))]
        )
        {
            bunch.Tint = String;
            bunch.Tube(Painted, Vector3.Zero, place, 0.004f, 0.004f, sides: 4);
            bunch.Tint = colour;
            Balloon(bunch, place);
        }

        return bunch.Mesh;
    }

    private static void Balloon(MeshBuilder mesh, Vector3 foot)
    {
        const int Bands = 9;
        for (int band = 0; band < Bands; band++)
            mesh.Tube(Painted, foot + Up(band), foot + Up(band + 1), Radius(band), Radius(band + 1), sides: 14, cap: false);

        static Vector3 Up(int band) => Vector3.UnitY * 0.22f * (1 - MathF.Cos(band * MathF.PI / Bands));

        static float Radius(int band) => 0.17f * MathF.Sin(band * MathF.PI / Bands) + 0.004f;
    }
}
