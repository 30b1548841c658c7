using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>Closes the car from below where the wheels turn; the skin closes the rest itself.</summary>
public static class Underbody
{
    private const float WellDepth = 0.3f;

    public static MeshData Build(CarDesign car)
    {
        var mesh = new MeshData();
        var size = car.Size;
        float radius = size.WheelRadius + car.Body.ArchGap,
            floor = size.Clearance;
        float inner = size.Width / 2f - WellDepth - 0.05f;
        foreach (float axle in (ReadOnlySpan<float>)[size.FrontAxle, size.RearAxle])
        {
            Solids.Box(mesh, "PlasticBlack", new Vector3(0f, floor + 0.03f, axle), new Vector3(inner * 2f, 0.05f, radius * 2f), 0f);
            foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                if (car.Side.Bed > 0f && axle < 0f)
                {
                    // Wheel housings inside the load bed.
                    Solids.Box(
                        mesh,
                        "Bed",
                        new Vector3(side * (size.Width / 2f - 0.27f), size.WheelRadius + radius * 0.52f, axle),
                        new Vector3(0.3f, radius * 1.04f, radius * 2.02f),
                        0.05f
                    );
                }

                // The flat end of the well, with the same outline as the opening in the flank. Above the tyres of off-road cars one
                // looks into it, so there it stands before the bench.
                float end = axle < 0f && car.Body.ArchSquare > 0f ? size.Width / 2f - 0.22f : inner;
                var wall = new Shape();
                int centre = wall.Point(new(side * end, size.WheelRadius, axle));
                const int Steps = 14;
                var rim = new List<int> { wall.Point(new(side * end, floor, axle + radius + 0.02f)) };
                for (int i = 0; i <= Steps; i++)
                {
                    float a = i * MathF.PI / Steps;
                    float reach = (radius + 0.02f) / WheelArch.Reach(MathF.Cos(a), MathF.Sin(a), car.Body.ArchSquare);
                    rim.Add(wall.Point(new(side * end, size.WheelRadius + MathF.Sin(a) * reach, axle + MathF.Cos(a) * reach)));
                }

                rim.Add(wall.Point(new(side * end, floor, axle - radius - 0.02f)));
                for (int i = 0; i + 1 < rim.Count; i++)
                    wall.Triangle(centre, rim[i + 1], rim[i]);

                wall.AddTo(mesh, "PlasticBlack", inward: side < 0f);
            }
        }

        return mesh;
    }
}
