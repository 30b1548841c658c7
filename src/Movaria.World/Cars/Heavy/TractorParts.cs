using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Heavy;

/// <summary>What is seen behind the cab of a lorry that pulls trailers: fairings, exhaust, air lines, and the plate that a trailer rests on.</summary>
internal static class TractorParts
{
    /// <summary>Leaves room for the trailer's corners in a tight bend.</summary>
    private const float FairingDepth = 0.5f;

    public static MeshData Build(CarDesign car, bool simple)
    {
        var mesh = new MeshData();
        var size = car.Size;
        float half = size.Width / 2f,
            wall = size.TailZ,
            low = 1.3f,
            high = size.Height - 0.32f,
            plate = size.RearAxle + 0.25f;
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var fairing = new Vector3(side * (half - 0.07f), (low + high) / 2f, wall - FairingDepth / 2f + 0.05f);
            Solids.Box(mesh, "BodyPaint", fairing, new Vector3(0.05f, high - low, FairingDepth + 0.1f), simple ? 0f : 0.02f);
            if (simple)
                continue;

            Solids.Box(mesh, "PlasticBlack", fairing with { Z = wall - FairingDepth - 0.03f }, new Vector3(0.03f, high - low - 0.06f, 0.08f), 0.01f);
            // Mudflaps, and the lamps beside the red ones.
            Solids.Box(mesh, "PlasticBlack", new Vector3(side * (half - 0.31f), 0.44f, car.RearEnd + 0.16f), new Vector3(0.6f, 0.52f, 0.02f), 0.008f);
            float lamps = car.RearEnd - 0.022f;
            Solids.Box(
                mesh,
                "Indicator",
                new Vector3(side * (half - 0.145f), LorryParts.RearBarHeight, lamps),
                new Vector3(0.11f, 0.122f, 0.044f),
                0.015f
            );
            Solids.Box(
                mesh,
                "ReverseLight",
                new Vector3(side * (half - 0.46f), LorryParts.RearBarHeight, lamps),
                new Vector3(0.1f, 0.122f, 0.044f),
                0.015f
            );
        }

        if (simple)
            return mesh;

        Wall(mesh, half, wall, low, high);
        Exhaust(mesh, new Vector3(-half + 0.36f, 0f, wall - 0.2f), size.Height + 0.12f);
        // One walks on it to couple the lines.
        Solids.Box(mesh, "Alu", new Vector3(0f, 0.98f, (wall + plate) / 2f + 0.1f), new Vector3(0.96f, 0.03f, wall - plate - 0.75f), 0.01f);
        AirLines(mesh, wall);
        // The slot that takes the trailer's pin, open to the rear.
        Solids.Box(mesh, "Gap", new Vector3(0f, 1.142f, plate - 0.24f), new Vector3(0.13f, 0.006f, 0.44f), 0f);
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
            Solids.Box(mesh, "Chrome", new Vector3(side * 0.25f, 1.142f, plate), new Vector3(0.26f, 0.006f, 0.62f), 0f);
        return mesh;
    }

    private static void Wall(MeshData mesh, float half, float wall, float low, float high)
    {
        float width = 2f * half - 0.5f;
        Solids.Box(mesh, "PlasticBlack", new Vector3(0f, low + 0.42f, wall - 0.01f), new Vector3(width, 0.84f, 0.05f), 0.02f);
        for (int rib = 0; rib < 3; rib++)
            Solids.Box(mesh, "BodyPaint", new Vector3(0f, high - 0.18f - rib * 0.3f, wall - 0.02f), new Vector3(width, 0.09f, 0.08f), 0.03f);
        Solids.Box(mesh, "ReverseLight", new Vector3(0f, high + 0.02f, wall - 0.03f), new Vector3(0.2f, 0.08f, 0.06f), 0.02f);
    }

    private static void Exhaust(MeshData mesh, Vector3 foot, float top)
    {
        Vector3 At(float y, float back = 0f) => foot with { Y = y, Z = foot.Z - back };
        Solids.Tube(mesh, "Chrome", [At(1f), At(top - 0.12f), At(top - 0.03f, 0.03f), At(top, 0.12f)], 0.13f, 0.13f, 14);
        Solids.Tube(mesh, "Alu", [At(1.2f), At(2.3f)], 0.21f, 0.21f, 14);
    }

    /// <summary>Two for the brakes and one for the lamps hang from the wall, coiled up.</summary>
    private static void AirLines(MeshData mesh, float wall)
    {
        const int Turns = 5,
            Steps = 6;
        Solids.Box(mesh, "Alu", new Vector3(0f, 2.02f, wall - 0.07f), new Vector3(0.62f, 0.07f, 0.08f), 0.015f);
        foreach (var (x, material) in (ReadOnlySpan<(float, string)>)[(-0.2f, "ToyRed"), (0f, "ToyYellow"), (0.2f, "PlasticBlack")])
        {
            var coil = new Vector3[Turns * Steps + 2];
            coil[0] = new Vector3(x, 2f, wall - 0.1f);
            for (int i = 0; i <= Turns * Steps; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / Steps);
                coil[i + 1] = new Vector3(x + 0.055f * sin, float.Lerp(1.92f, 1.28f, i / (float)(Turns * Steps)), wall - 0.13f - 0.055f * cos);
            }

            Solids.Tube(mesh, material, coil, 0.034f, 0.034f, 4);
            Solids.Tube(mesh, material, [coil[^1], coil[^1] with { Y = 1.15f }], 0.034f, 0.034f, 4);
        }
    }
}
