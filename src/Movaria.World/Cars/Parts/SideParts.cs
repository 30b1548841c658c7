/*
 * Shapes the skirts between the wheels and the flares over them for the right side only; BothSides
 * then completes the pair. Apart from the plain boxes of "step", the pieces are lofted from
 * sections set off from the skin that the body surface reports. Along does this for skirts, with t
 * from 0 behind the front wheel to 1 ahead of the rear one. Fenders runs its own sections round
 * each arch.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>Between and over the wheels: side blades, steps, bolted-on wings.</summary>
public sealed class SideParts(CarDesign car, BodySurface surface)
{
    private readonly Proportions _size = car.Size;

    public MeshData Skirts()
    {
        var right = new MeshData();
        // Leaves 12 mm to each wheel opening. Z grows towards the front, so from is larger than
        // to.
        float arch = _size.WheelRadius + car.Body.ArchGap + 0.012f,
            from = _size.FrontAxle - arch,
            to = _size.RearAxle + arch;
        switch (car.Parts.Skirts)
        {
            case "blade":
                Along(right, "Carbon", from, to, t =>
                    Blade(surface, new Vector3(0f, _size.Clearance + 0.012f, float.Lerp(from, to, t)), Vector3.UnitX, 0.02f + 0.03f * t)
                );
                break;
            case "sport":
                // Painted, fuller towards the rear wheel.
                Along(right, "BodyPaint", from, to, t =>
                {
                    // The swell grows with the square of t: 30 mm at the front, 37.5 mm half way,
                    // 60 mm at the rear wheel.
                    float z = float.Lerp(from, to, t),
                        floor = _size.Clearance,
                        swell = 0.03f + 0.03f * t * t;
                    // The skin's x at a height. The section starts 4 mm and ends 30 mm inside it,
                    // so that no gap shows against the body.
                    float X(float y) => surface.SideAt(y, z).X;
                    return
                    [
                        new(X(floor + 0.17f) - 0.004f, floor + 0.16f, z),
                        new(X(floor + 0.15f) + swell * 0.55f, floor + 0.095f, z),
                        new(X(floor + 0.14f) + swell + 0.006f, floor + 0.02f, z),
                        new(X(floor + 0.14f) + swell, floor - 0.012f, z),
                        new(X(floor + 0.02f) - 0.03f, floor - 0.012f, z),
                    ];
                });
                break;
            case "step":
                float x = surface.SideAt(_size.Clearance + 0.1f, 0f).X;
                Solids.Box(
                    right,
                    "PlasticBlack",
                    new Vector3(x + 0.06f, _size.Clearance + 0.03f, (from + to) / 2f),
                    new Vector3(0.17f, 0.04f, from - to - 0.1f),
                    0.018f
                );
                Solids.Box(
                    right,
                    "Alu",
                    new Vector3(x + 0.08f, _size.Clearance + 0.05f, (from + to) / 2f),
                    new Vector3(0.1f, 0.008f, from - to - 0.3f),
                    0.003f
                );
                break;
        }

        return right.BothSides();
    }

    /// <summary>Wings bolted over the wheel arches; the wheels move out with them, see <see cref="ExtraTrack"/>.</summary>
    public MeshData Fenders()
    {
        var right = new MeshData();
        if (car.Parts.Fenders == "none")
            return right;

        bool riveted = car.Parts.Fenders == "bolted";
        float width = ExtraTrack(car) + 0.012f,
            radius = _size.WheelRadius + car.Body.ArchGap;
        foreach (float axle in (ReadOnlySpan<float>)[_size.FrontAxle, _size.RearAxle])
        {
            var rings = new List<Vector3[]>();
            for (int i = 0; i <= 40; i++)
            {
                // The angle runs from 1.06 pi, just below the hub behind the wheel, over the top
                // to -0.06 pi in front. Over the outer sixth at each end the factor falls to 0,
                // which narrows the flare from 50 to 27.5 mm.
                float a = MathF.PI * (1.06f - 1.12f * i / 40f),
                    end = MathF.Min(1f, 6f * MathF.Min(i / 40f, 1f - i / 40f));
                float unit = 1f / WheelArch.Reach(MathF.Cos(a), MathF.Max(0f, MathF.Sin(a)), car.Body.ArchSquare);
                Vector3 At(float grow, float lift)
                {
                    float y = _size.WheelRadius + MathF.Sin(a) * unit * (radius + grow),
                        z = axle + MathF.Cos(a) * unit * (radius + grow);
                    // Only the height asked of the skin is held above the clearance; the point
                    // keeps its own y. Points hanging lower thus take the width from there.
                    return new Vector3(surface.SideAt(MathF.Max(y, _size.Clearance + 0.02f), z).X + lift, y, z);
                }

                float edge = At(0.012f, 0f).X + width * (0.55f + 0.45f * end);
                rings.Add([
                    At(0.085f, -0.004f),
                    At(0.08f, 0.006f),
                    At(0.05f, 0f) with
                    {
                        X = edge - 0.012f,
                    },
                    At(0.008f, 0f) with
                    {
                        X = edge,
                    },
                    At(-0.008f, 0f) with
                    {
                        X = edge - 0.006f,
                    },
                    At(-0.004f, -0.03f),
                ]);
                // True for i = 3, 8 and so on to 38: eight rivets to a wheel. A grow of 0.066 lies
                // nearly half way from the section's point at 0.08 to that at 0.05, hence 0.45 of
                // the way out.
                if (riveted && i % 5 == 3)
                {
                    var rivet = At(0.066f, 0f) with { X = float.Lerp(At(0.08f, 0f).X, edge, 0.45f) };
                    Solids.Lathe(
                        right,
                        "Alu",
                        Matrix4x4.CreateTranslation(rivet),
                        [new(0.008f, 0f), new(0.006f, 0.007f), new(-0.01f, 0.009f)],
                        10,
                        50f
                    );
                }
            }

            new Shape().Loft(rings, closedRing: false).AddTo(right, riveted ? "PlasticBlack" : "BodyPaint", 34f);
        }

        return right.BothSides();
    }

    /// <summary>
    /// Fenders derives its width from this, 0.038 + 0.012 = 0.05 m, so a larger track also widens
    /// the flare.
    /// </summary>
    public static float ExtraTrack(CarDesign car) => car.Parts.Fenders == "none" ? 0f : 0.038f;

    private static void Along(MeshData mesh, string material, float from, float to, Func<float, Vector3[]> ring)
    {
        var rings = new List<Vector3[]>();
        for (int i = 0; i <= 20; i++)
            rings.Add(ring(i / 20f));

        // These rings run from front to rear, against those of Fenders, so inward has to turn the
        // faces round.
        new Shape().Loft(rings, capStart: true, capEnd: true).AddTo(mesh, material, 30f, inward: true);
    }

    /// <summary>One cut through a thin blade that sticks out of the skin.</summary>
    public static Vector3[] Blade(BodySurface surface, Vector3 from, Vector3 direction, float depth)
    {
        // The skin is searched on the positive side and the sign put back afterwards; a direction
        // with X = 0 lands on the centre line. Give direction a length of 1, or 0.06 and depth are
        // no longer metres.
        var edge = surface.Leave(from, direction with { X = MathF.Abs(direction.X) });
        edge.X *= MathF.Sign(direction.X);
        var up = new Vector3(0f, 0.007f, 0f);
        var (inner, outer) = (edge - direction * 0.06f, edge + direction * depth);
        return [inner + up, outer + up * 0.7f, outer - up * 0.7f, inner - up];
    }
}
