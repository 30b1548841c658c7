using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>The makes' signs, built in the plane z = 0 with the viewer at +z.</summary>
public static class Badge
{
    public static void Add(MeshData mesh, string kind, Matrix4x4 place, float radius, int segments)
    {
        void Stroke(float x, float y, float turn, float length, float width = 0.2f) =>
            Solids.Box(
                mesh,
                "Chrome",
                Matrix4x4.CreateRotationZ(turn) * Matrix4x4.CreateTranslation(x * radius, y * radius, 0.005f) * place,
                new Vector3(radius * width, radius * length, 0.006f),
                0.002f
            );
        switch (kind)
        {
            case "dot": // Talisk: a pebble in a ring
                Ring(mesh, place, radius, segments, dark: false);
                Disc(mesh, place * Matrix4x4.CreateTranslation(place.M31 * 0.004f, place.M32 * 0.004f, place.M33 * 0.004f), radius * 0.4f, segments);
                break;
            case "bolt": // Brigant: a hexagon with a bar
                for (int i = 0; i < 6; i++)
                {
                    float a = i * MathF.Tau / 6f;
                    Stroke(MathF.Cos(a) * 0.86f, MathF.Sin(a) * 0.86f, a, 1.08f, 0.2f);
                }

                Stroke(0f, 0f, 0f, 0.95f, 0.26f);
                break;
            case "wing": // Velarro: three feathers
                Stroke(-0.5f, 0.05f, -0.9f, 1.5f, 0.22f);
                Stroke(0.5f, 0.05f, 0.9f, 1.5f, 0.22f);
                Stroke(0f, -0.12f, 0f, 1.1f, 0.22f);
                break;
            case "slit": // Noxa: an eye
                Stroke(0f, 0.3f, MathF.PI / 2f - 0.16f, 2.3f, 0.24f);
                Stroke(0f, -0.3f, MathF.PI / 2f + 0.16f, 2.3f, 0.24f);
                Stroke(0f, 0f, 0f, 0.5f, 0.3f);
                break;
            case "bars": // Osuna: three steps
                for (int i = -1; i <= 1; i++)
                    Stroke(i * 0.55f, i * 0.16f, 0f, 1f + i * 0.32f, 0.34f);

                break;
            default: // Norvane: two leaning strokes in a ring
                Ring(mesh, place, radius, segments, dark: true);
                Stroke(-0.27f, 0f, 0.5f, 1.1f);
                Stroke(0.27f, 0f, 0.5f, 1.1f);
                break;
        }
    }

    private static void Ring(MeshData mesh, Matrix4x4 place, float radius, int segments, bool dark)
    {
        var outward = Matrix4x4.CreateRotationY(-MathF.PI / 2f) * place;
        Solids.Lathe(
            mesh,
            "Chrome",
            outward,
            [new(0.004f, radius * 0.78f), new(0.007f, radius * 0.88f), new(0.004f, radius), new(-0.01f, radius)],
            segments,
            50f
        );
        Solids.Lathe(mesh, dark ? "PlasticGloss" : "BodyPaint", outward, [new(0.0035f, 0f), new(0.003f, radius * 0.8f)], segments);
    }

    public static void Disc(MeshData mesh, Matrix4x4 place, float radius, int segments) =>
        Solids.Lathe(
            mesh,
            "Chrome",
            Matrix4x4.CreateRotationY(-MathF.PI / 2f) * place,
            [new(0.006f, 0f), new(0.005f, radius * 0.7f), new(0f, radius)],
            segments,
            60f
        );
}
