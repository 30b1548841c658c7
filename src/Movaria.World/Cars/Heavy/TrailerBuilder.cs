using Movaria.Cars.Geometry;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Heavy;

public static class TrailerBuilder
{
    /// <summary>A box trailer; its origin is the kingpin on the ground, it reaches backwards.</summary>
    public static CarModel Build(float length = 13.6f)
    {
        const float Width = 2.55f,
            Floor = 1.2f,
            Top = 3.95f,
            Radius = 0.5f;
        var mesh = new MeshData();
        float front = 1.35f,
            back = front - length;
        var livery = new MeshData();
        Solids.Box(livery, "BodyPaint", new Vector3(0f, (Floor + Top) / 2f, (front + back) / 2f), new Vector3(Width, Top - Floor, length), 0.045f);
        for (int i = 0; i < livery.Positions.Count; i++)
        {
            var p = livery.Positions[i];
            livery.Uvs[i] = new Vector2((front - p.Z) / length * 0.98f + 0.01f, (p.X > 0f ? 0.5f : 0f) + (Top - p.Y) / (Top - Floor) * 0.48f + 0.01f);
        }

        mesh.Append(livery);
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Solids.Box(
                mesh,
                "Alu",
                new Vector3(side * (Width / 2f - 0.02f), Floor, (front + back) / 2f),
                new Vector3(0.06f, 0.14f, length - 0.1f),
                0.015f
            );
            Solids.Box(mesh, "Alu", new Vector3(side * (Width / 2f - 0.05f), 0.72f, front - 5.2f), new Vector3(0.03f, 0.34f, 4.6f), 0.012f);
            Solids.Box(
                mesh,
                "PlasticBlack",
                new Vector3(side * 0.5f, 0.98f, (front + back) / 2f - 0.8f),
                new Vector3(0.1f, 0.32f, length - 2f),
                0.02f
            );
            Solids.Tube(mesh, "Alu", [new(side * 0.75f, 1.15f, -1.9f), new(side * 0.75f, 0.35f, -1.9f)], 0.12f, 0.12f, 8);
            Solids.Box(mesh, "TailLight", new Vector3(side * 0.98f, 0.92f, back - 0.01f), new Vector3(0.46f, 0.13f, 0.05f), 0.015f);
            Solids.Tube(
                mesh,
                "Chrome",
                [new(side * 0.35f, Floor + 0.1f, back - 0.03f), new(side * 0.35f, Top - 0.1f, back - 0.03f)],
                0.035f,
                0.035f,
                8
            );
        }

        Solids.Box(mesh, "Gap", new Vector3(0f, (Floor + Top) / 2f, back), new Vector3(0.012f, Top - Floor - 0.1f, 0.008f), 0.002f);
        Solids.Box(mesh, "PlasticBlack", new Vector3(0f, 0.6f, back + 0.1f), new Vector3(2.3f, 0.14f, 0.08f), 0.03f);
        var wheel = new Parts.WheelBuilder(Radius, 0.29f, 0.36f, Parts.RimCatalog.Styles["steel"], 0);
        var mounts = new List<WheelMount>();
        for (int i = 0; i < 3; i++)
        {
            float z = back + 2.6f + i * 1.31f;
            mounts.Add(new(new(Width / 2f - 0.2f, Radius, z), false, false));
            mounts.Add(new(new(-Width / 2f + 0.2f, Radius, z), true, false));
        }

        return new CarModel
        {
            Parts = [new(Slot.Shell, "box", mesh)],
            Mounts = mounts,
            Wheel = wheel.Wheel(),
            RearWheel = new MeshData(),
            Brake = new MeshData(),
            Anchors = new Dictionary<string, Vector3> { ["hitch"] = new(0f, Floor, 0f), ["plate.rear"] = new(0f, 0.8f, back) },
        };
    }
}
