using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Geometry;
using Movaria.Cars.Parts;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Heavy;

/// <summary>What only large vehicles have: drooping mirrors, bus seats, a lorry's chassis, a trailer.</summary>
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
                {
                    continue;
                }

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
        {
            Solids.Tube(mesh, "ToyYellow", [new(x, 2.3f, size.NoseZ - 1.8f), new(x, 2.3f, size.TailZ + 0.8f)], 0.032f, 0.032f);
        }

        return mesh;
    }

    /// <summary>Frame, tank, mudguards and coupling behind a lorry's cab.</summary>
    public static MeshData Chassis(CarDesign car, bool simple, out Vector3 hitch)
    {
        var mesh = new MeshData();
        var size = car.Size;
        float back = size.RearAxle - 0.95f,
            front = size.NoseZ - 0.5f,
            half = size.Width / 2f;
        hitch = new Vector3(0f, 1.16f, size.RearAxle + 0.25f);
        if (simple)
        {
            Solids.Box(mesh, "PlasticBlack", new Vector3(0f, 0.85f, (front + back) / 2f), new Vector3(1.5f, 0.4f, front - back), 0.02f);
            return mesh;
        }

        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Solids.Box(mesh, "PlasticBlack", new Vector3(side * 0.42f, 0.82f, (front + back) / 2f), new Vector3(0.09f, 0.27f, front - back), 0.015f);
            float tankZ = (size.RearAxle + size.FrontAxle) / 2f - 0.1f;
            Solids.Lathe(
                mesh,
                "Alu",
                Matrix4x4.CreateRotationY(-MathF.PI / 2f) * Matrix4x4.CreateTranslation(side * (half - 0.36f), 0.72f, tankZ + 0.62f),
                [new(0.02f, 0f), new(0.02f, 0.27f), new(0f, 0.31f), new(-1.3f, 0.31f), new(-1.32f, 0.27f), new(-1.32f, 0f)],
                28,
                50f
            );
            for (int i = 0; i < 2; i++)
            {
                Solids.Box(
                    mesh,
                    "Chrome",
                    new Vector3(side * (half - 0.36f), 0.72f, tankZ - 0.35f + i * 0.7f),
                    new Vector3(0.632f, 0.632f, 0.045f),
                    0.3f
                );
            }

            var guard = new List<Vector3[]>();
            for (int i = 0; i <= 14; i++)
            {
                float a = i * MathF.PI / 14f,
                    r = size.WheelRadius + 0.07f;
                var p = new Vector3(0f, size.WheelRadius + MathF.Sin(a) * r, size.RearAxle - MathF.Cos(a) * r);
                guard.Add([p with { X = side * half }, p with { X = side * (half - 0.62f) }]);
            }

            new Shape().Loft(guard, closedRing: false).AddTo(mesh, "PlasticBlack", 50f, inward: side < 0f);
            new Shape().Loft(guard, closedRing: false).AddTo(mesh, "PlasticBlack", 50f, inward: side > 0f);
            Solids.Box(mesh, "TailLight", new Vector3(side * (half - 0.3f), 0.78f, back - 0.02f), new Vector3(0.42f, 0.12f, 0.04f), 0.015f);
        }

        Solids.Box(mesh, "PlasticBlack", new Vector3(0f, 0.78f, back), new Vector3(size.Width - 0.3f, 0.18f, 0.06f), 0.02f);
        Solids.Box(mesh, "PlasticBlack", hitch - new Vector3(0f, 0.08f, 0f), new Vector3(0.95f, 0.12f, 0.9f), 0.05f);
        Solids.Box(mesh, "Interior", new Vector3(0f, 1.05f, size.TailZ - 0.25f), new Vector3(1.9f, 0.35f, 0.45f), 0.05f);
        return mesh;
    }

    /// <summary>Sun visor, marker lamps, steps and side fairings of a lorry's cab.</summary>
    public static MeshData CabTrim(CarDesign car, BodySurface surface)
    {
        var mesh = new MeshData();
        var size = car.Size;
        float top = BoxGlazing.Top(car) + 0.04f,
            half = size.Width / 2f;
        var visor = new List<Vector3[]>();
        for (int i = 0; i <= 16; i++)
        {
            float x = (i / 8f - 1f) * (half - 0.2f);
            var root = surface.FrontAt(MathF.Abs(x), top + 0.06f) with { X = x };
            visor.Add([
                root + new Vector3(0f, 0.03f, -0.02f),
                root + new Vector3(0f, -0.02f, 0.2f),
                root + new Vector3(0f, -0.045f, 0.2f),
                root + new Vector3(0f, -0.01f, -0.02f),
            ]);
        }

        new Shape().Loft(visor, capStart: true, capEnd: true).AddTo(mesh, "PlasticGloss", 35f, inward: true);
        for (int i = 0; i < 5; i++)
        {
            float x = (i - 2) * 0.4f;
            var lamp = surface.FrontAt(MathF.Abs(x), MathF.Min(top + 0.24f, size.Height - 0.08f)) with { X = x };
            Solids.Box(mesh, "Indicator", lamp, new Vector3(0.12f, 0.035f, 0.04f), 0.012f);
        }

        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            float z = size.FrontAxle + size.WheelRadius + 0.32f;
            for (int step = 0; step < 2; step++)
            {
                var at = surface.SideAt(size.Clearance + 0.12f + step * 0.3f, z);
                Solids.Box(mesh, "Gap", at with { X = side * at.X }, new Vector3(0.02f, 0.16f, 0.4f), 0.008f);
                Solids.Box(mesh, "Alu", new Vector3(side * (at.X - 0.01f), at.Y - 0.07f, z), new Vector3(0.07f, 0.025f, 0.38f), 0.008f);
            }
        }

        return mesh;
    }

    /// <summary>What a lorry carries behind its cab.</summary>
    public static MeshData Cargo(CarDesign car, bool simple)
    {
        var mesh = new MeshData();
        var size = car.Size;
        float front = size.TailZ - 0.12f,
            back = size.RearAxle - 1.5f,
            half = size.Width / 2f,
            floor = 1.12f;
        switch (car.Parts.Cargo)
        {
            case "box":
                float top = MathF.Max(size.Height, 3.4f);
                Solids.Box(
                    mesh,
                    "PaintSecond",
                    new Vector3(0f, (floor + top) / 2f, (front + back) / 2f),
                    new Vector3(half * 2f, top - floor, front - back),
                    0.05f
                );
                if (!simple)
                {
                    foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
                    {
                        Solids.Box(
                            mesh,
                            "Alu",
                            new Vector3(side * (half - 0.01f), floor + 0.03f, (front + back) / 2f),
                            new Vector3(0.05f, 0.12f, front - back),
                            0.012f
                        );
                        Solids.Tube(
                            mesh,
                            "Chrome",
                            [new(side * 0.3f, floor + 0.1f, back - 0.02f), new(side * 0.3f, top - 0.1f, back - 0.02f)],
                            0.03f,
                            0.03f,
                            8
                        );
                    }
                }

                break;
            case "tipper" when simple:
                Solids.Box(mesh, "BodyPaint", new Vector3(0f, floor + 0.5f, (front + back) / 2f), new Vector3(half * 2f, 1.05f, front - back), 0.03f);
                break;
            case "tipper":
                foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
                {
                    Solids.Box(
                        mesh,
                        "BodyPaint",
                        new Vector3(side * (half - 0.04f), floor + 0.55f, (front + back) / 2f),
                        new Vector3(0.08f, 1f, front - back),
                        0.03f
                    );
                    for (int i = 0; !simple && i < 7; i++)
                    {
                        Solids.Box(
                            mesh,
                            "BodyPaint",
                            new Vector3(side * (half + 0.01f), floor + 0.52f, Blend.Lerp(front - 0.1f, back + 0.1f, i / 6f)),
                            new Vector3(0.08f, 0.98f, 0.1f),
                            0.02f
                        );
                    }
                }

                Solids.Box(mesh, "BodyPaint", new Vector3(0f, floor + 0.65f, front - 0.04f), new Vector3(half * 2f, 1.3f, 0.08f), 0.03f);
                Solids.Box(mesh, "BodyPaint", new Vector3(0f, floor + 0.5f, back + 0.04f), new Vector3(half * 2f, 0.95f, 0.08f), 0.03f);
                Solids.Box(mesh, "Alu", new Vector3(0f, floor + 0.06f, (front + back) / 2f), new Vector3(half * 2f, 0.1f, front - back), 0.02f);
                break;
        }

        return mesh;
    }

    /// <summary>A box trailer; its origin is the kingpin on the ground, it reaches backwards.</summary>
    public static CarModel Trailer(float length = 13.6f)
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
