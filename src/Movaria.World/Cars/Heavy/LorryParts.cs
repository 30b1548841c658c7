using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Heavy;

/// <summary>What a lorry has beside its cab: chassis, trim and load.</summary>
public static class LorryParts
{
    /// <summary>It carries the tail lamps and the plate.</summary>
    public const float RearBarHeight = 0.78f;

    /// <summary>Frame, tank, mudguards and coupling behind a lorry's cab.</summary>
    public static MeshData Chassis(CarDesign car, bool simple)
    {
        var mesh = new MeshData();
        var size = car.Size;
        float back = car.RearEnd,
            front = size.NoseZ - 0.5f,
            half = size.Width / 2f;

        if (simple)
        {
            Solids.Box(mesh, "PlasticBlack", new Vector3(0f, 0.85f, (front + back) / 2f), new Vector3(1.5f, 0.4f, front - back), 0f);
            foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
                Solids.Box(mesh, "TailLight", new Vector3(side * (half - 0.3f), RearBarHeight, back - 0.02f), new Vector3(0.42f, 0.12f, 0.04f), 0f);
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
            Solids.Box(mesh, "TailLight", new Vector3(side * (half - 0.3f), RearBarHeight, back - 0.02f), new Vector3(0.42f, 0.12f, 0.04f), 0.015f);
        }

        Solids.Box(mesh, "PlasticBlack", new Vector3(0f, RearBarHeight, back), new Vector3(size.Width - 0.3f, 0.18f, 0.06f), 0.02f);
        Solids.Box(mesh, "PlasticBlack", new Vector3(0f, 1.08f, size.RearAxle + 0.25f), new Vector3(0.95f, 0.12f, 0.9f), 0.05f);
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
            Solids.Box(mesh, "Indicator", lamp, new Vector3(0.14f, 0.06f, 0.07f), 0.015f);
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
            back = car.RearEnd,
            half = size.Width / 2f,
            floor = 1.12f;
        switch (car.Parts.Cargo)
        {
            case "none" when car.Category == "truck":
                return TractorParts.Build(car, simple);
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
                            new Vector3(side * (half + 0.01f), floor + 0.52f, float.Lerp(front - 0.1f, back + 0.1f, i / 6f)),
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
}
