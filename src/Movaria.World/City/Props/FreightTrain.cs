using Movaria.City.Buildings;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.City.Props;

/// <summary>The cars of a freight train. Each stands with its wheels on the rails at the origin and looks along Z.</summary>
public static class FreightTrain
{
    /// <summary>Metres from one coupling to the next.</summary>
    public const float EngineLength = 18.4f,
        WagonLength = 14.2f;

    /// <summary>So many wagons differ by their containers.</summary>
    public const int Wagons = 4;

    private const float Half = 8.7f;

    private static readonly Vector3 Dark = new(.03f),
        Body = Colour.Hex(0x1E4A5F),
        Stripe = Colour.Hex(0xE0A52C);

    internal static void AddTo(Dictionary<string, MeshData[]> models)
    {
        models["TrainEngine"] = [Engine()];
        for (var i = 0; i < Wagons; i++)
        {
            var wagon = new MeshBuilder();
            Wagon(wagon, Frame.Identity, Palette.Container[i * 2 % Palette.Container.Length]);
            models["TrainWagon" + i] = [wagon.Mesh];
        }
    }

    /// <summary>A flat wagon with one long container.</summary>
    internal static void Wagon(MeshBuilder mesh, Frame f, Vector3 container)
    {
        mesh.Tint = new Vector3(.12f);
        mesh.Box("PaintedMetal", f, new Vector3(-1.35f, .57f, -6.6f), new Vector3(1.35f, .87f, 6.6f), bottom: true);
        mesh.Box("PaintedMetal", f, new Vector3(-.12f, .55f, -7.1f), new Vector3(.12f, .75f, 7.1f), bottom: true);
        Wheels(mesh, f, -5.2f, -3.6f, 3.6f, 5.2f);
        mesh.Tint = container;
        mesh.Box("Corrugated", f, new Vector3(-1.22f, .87f, -6.1f), new Vector3(1.22f, 3.46f, 6.1f));
        mesh.Tint = Vector3.One;
    }

    /// <summary>A long hood with its grilles, a cab with windows all round, and a low nose in front.</summary>
    private static MeshData Engine()
    {
        var m = new MeshBuilder();
        Box("PaintedMetal", Dark, 1.45f, .62f, 1.1f, -Half, Half);
        Box("PaintedMetal", Dark, .95f, .3f, .62f, -2.4f, 2.4f);
        Box("PaintedMetal", Stripe, 1.47f, .98f, 1.12f, -Half, Half);
        Wheels(m, Frame.Identity, -7, -5.4f, -3.8f, 3.8f, 5.4f, 7);
        Box("PaintedMetal", Body, 1.02f, 1.1f, 3.3f, -Half + .9f, 3.9f);
        Box("PaintedMetal", Body, 1.42f, 1.1f, 2.35f, 3.9f, 6.3f);
        Box("Glass", new Vector3(.2f), 1.36f, 2.35f, 3.05f, 3.96f, 6.24f);
        Box("PaintedMetal", Body, 1.46f, 3.05f, 3.6f, 3.8f, 6.45f);
        Box("PaintedMetal", Body, 1.08f, 1.1f, 2.3f, 6.3f, Half - .7f);
        Box("PaintedMetal", Stripe, 1.1f, 1.75f, 1.95f, 6.3f, Half - .68f);
        foreach (var side in new[] { -1, 1 })
        {
            foreach (var corner in new[] { 3.96f, 6.24f })
                Part("PaintedMetal", Body, side * 1.38f, .06f, 2.35f, 3.05f, corner - .08f, corner + .08f);
            for (var z = -7.2f; z < 3; z += 1.7f)
                Part("PaintedMetal", Dark, side * 1.02f, .02f, 1.9f, 2.9f, z, z + 1.2f);
            // Handrails along the gangway, and the ladders at its ends.
            Part("PaintedMetal", Stripe, side * 1.4f, .02f, 2.0f, 2.05f, -Half + .2f, 3.9f);
            for (var z = -Half + .2f; z < 3.9f; z += 2.4f)
                Part("PaintedMetal", Stripe, side * 1.4f, .02f, 1.1f, 2.05f, z, z + .04f);
            Part("Neon", new Vector3(1, .95f, .8f), side * .3f, .13f, 3.18f, 3.44f, 6.44f, 6.49f);
            Part("Neon", new Vector3(1, .95f, .8f), side * 1.15f, .1f, .78f, .98f, Half - .02f, Half + .03f);
        }
        foreach (var z in new[] { -6f, -3.6f })
            m.Tube("SteelDark", new Vector3(0, 3.3f, z), new Vector3(0, 3.42f, z), .72f, .68f, 14);
        Box("PaintedMetal", Dark, .3f, 3.3f, 3.55f, 0, .9f);
        return m.Mesh;

        void Box(string material, Vector3 tint, float half, float low, float high, float back, float front) =>
            Part(material, tint, 0, half, low, high, back, front);

        void Part(string material, Vector3 tint, float middle, float half, float low, float high, float back, float front)
        {
            m.Tint = tint;
            m.Box(material, new Vector3(middle - half, low, back), new Vector3(middle + half, high, front));
        }
    }

    private static void Wheels(MeshBuilder mesh, Frame f, params ReadOnlySpan<float> axles)
    {
        mesh.Tint = new Vector3(.07f);
        foreach (var axle in axles)
        foreach (var x in new[] { -.78f, .70f })
            mesh.Tube("PaintedMetal", f.At(x, .44f, axle), f.At(x + .08f, .44f, axle), .44f, .44f, 12);
    }
}
