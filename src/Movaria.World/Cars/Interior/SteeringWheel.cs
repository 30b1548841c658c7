using Movaria.Cars.Geometry;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Interior;

/// <summary>A steering wheel around the origin, facing the driver at -Z; it turns around Z.</summary>
public static class SteeringWheel
{
    public static MeshData Build()
    {
        const float Radius = Seating.WheelRadius;
        var mesh = new MeshData();
        var rim = new Vector3[48];
        for (int i = 0; i < rim.Length; i++)
        {
            float a = i * MathF.Tau / rim.Length;
            // Slightly flattened at the bottom, as in most sporty cars.
            float y = MathF.Max(MathF.Sin(a) * Radius, -Radius * 0.93f);
            rim[i] = new Vector3(MathF.Cos(a) * Radius, y, 0f);
        }

        Solids.Tube(mesh, "Interior", rim, 0.029f, 0.029f, 12, closed: true);
        Solids.Box(mesh, "Interior", new Vector3(0f, -0.016f, 0.016f), new Vector3(0.14f, 0.105f, 0.048f), 0.023f);
        Solids.Box(mesh, "Interior", new Vector3(0f, -0.01f, 0.08f), new Vector3(0.07f, 0.07f, 0.14f), 0.02f);
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Solids.Tube(
                mesh,
                "Alu",
                [new(side * 0.06f, 0.008f, 0.018f), new(side * 0.12f, 0.014f, 0.01f), new(side * 0.168f, 0.018f, 0.002f)],
                0.016f,
                0.042f,
                8
            );
            Solids.Box(mesh, "PlasticGloss", new Vector3(side * 0.098f, 0.012f, 0.0f), new Vector3(0.05f, 0.032f, 0.014f), 0.006f);
        }

        Solids.Tube(mesh, "Alu", [new(0f, -0.05f, 0.018f), new(0f, -0.11f, 0.01f), new(0f, -0.163f, 0.002f)], 0.05f, 0.014f, 8);
        Solids.Lathe(
            mesh,
            "Chrome",
            Matrix4x4.CreateRotationY(MathF.PI / 2f) * Matrix4x4.CreateTranslation(0f, -0.012f, -0.008f),
            [new(0.003f, 0f), new(0.003f, 0.018f), new(0f, 0.02f)],
            24
        );
        return mesh;
    }
}
