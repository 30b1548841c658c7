using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Parts;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Heavy;

/// <summary>What only large vehicles have: drooping mirrors, and the seats of a bus.</summary>
public static class HeavyParts
{
    /// <summary>The right one, hanging from an arm.</summary>
    public static MeshData Mirror(CarDesign car, BodySurface surface)
    {
        var mesh = new MeshData();
        // Far enough forward for the driver to see them through the windscreen.
        bool bus = car.Category == "bus";
        float z = car.Size.NoseZ - 0.18f,
            top = BoxGlazing.Top(car) + 0.04f;
        var root = surface.SideAt(top, z - (bus ? 0.12f : 0.38f));
        var head = new Vector3(car.Size.Width / 2f + (bus ? 0.07f : 0.14f), car.Side.BeltFront + (bus ? 1.22f : 0.7f), z + (bus ? 0.8f : 0.36f));
        Solids.Tube(
            mesh,
            "PlasticBlack",
            [root, head with { Y = top + 0.02f, Z = head.Z - 0.05f }, head - new Vector3(0f, 0.05f, 0f)],
            0.04f,
            0.04f,
            8
        );
        Solids.Box(mesh, "PlasticGloss", head - new Vector3(0f, 0.24f, 0f), new Vector3(0.24f, 0.46f, 0.11f), 0.05f);
        MirrorGlass.Add(mesh, MirrorGlass.Right, Matrix4x4.CreateTranslation(head - new Vector3(0f, 0.24f, 0.058f)), new Vector2(0.2f, 0.4f));
        return mesh;
    }

    public static MeshData BusCabin(CarDesign car)
    {
        var mesh = new MeshData();
        var size = car.Size;
        float floor = size.Clearance + 0.08f,
            half = size.Width / 2f - 0.12f;
        Solids.Box(
            mesh,
            "Interior",
            new Vector3(0f, floor, (size.NoseZ + size.TailZ) / 2f - 0.2f),
            new Vector3(half * 2f, 0.04f, size.Length - 1f),
            0.01f
        );
        Solids.Box(
            mesh,
            "Headliner",
            new Vector3(0f, size.Height - 0.17f, (size.NoseZ + size.TailZ) / 2f - 0.3f),
            new Vector3(half * 2f - 0.35f, 0.03f, size.Length - 1.5f),
            0.01f
        );
        for (float z = size.NoseZ - 2.5f; z > size.TailZ + 0.7f; z -= 0.82f)
        {
            foreach (float x in (ReadOnlySpan<float>)[-0.97f, -0.53f, 0.53f, 0.97f])
            {
                if (x > 0f && MathF.Abs(z - 0.35f) < 0.9f)
                    continue;

                Solids.Box(mesh, "Seat", new Vector3(x, floor + car.Side.Hold + 0.45f, z), new Vector3(0.41f, 0.09f, 0.42f), 0.03f);
                Solids.Box(
                    mesh,
                    "Seat",
                    Matrix4x4.CreateRotationX(-0.18f) * Matrix4x4.CreateTranslation(x, floor + car.Side.Hold + 0.82f, z - 0.24f),
                    new Vector3(0.41f, 0.72f, 0.07f),
                    0.03f
                );
            }
        }

        foreach (float x in (ReadOnlySpan<float>)(car.Side.Hold > 0f ? [] : [-0.3f, 0.3f]))
            Solids.Tube(mesh, "ToyYellow", [new(x, 2.3f, size.NoseZ - 1.8f), new(x, 2.3f, size.TailZ + 0.8f)], 0.032f, 0.032f);

        return mesh;
    }
}
