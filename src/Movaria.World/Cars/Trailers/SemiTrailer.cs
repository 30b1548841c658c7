/*
 * Builds a semi-trailer as two meshes in trailer space, with y 0 on the ground and z 0 midway
 * between the axles. Body makes the box, its frame and the running gear, and hands the sides to
 * Curtain, the wheel arches to Guard and the back to Tail; these append to the mesh that Body
 * owns. Legs stays apart because TrailerBuilder mounts it as a part with its own hinge. Measures
 * come from the TrailerSpec, but details such as lamps and door bars sit at fixed distances.
 */
using Movaria.Physics.Vehicles.Towing;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Trailers;

/// <summary>A long box with curtains at its sides and doors at its end, on three axles.</summary>
internal static class SemiTrailer
{
    public static MeshData Body(TrailerSpec spec)
    {
        var mesh = new MeshData();
        float half = spec.Size.X / 2,
            length = spec.Size.Z,
            middle = spec.BodyOffset,
            front = middle + length / 2,
            back = middle - length / 2,
            floor = spec.FloorHeight,
            top = floor + spec.Size.Y;
        // The painted box is 0.02 smaller at each side and end, and 0.03 at top and bottom, so
        // that the aluminium rails and posts stand out from it and no faces share a plane.
        Solids.Box(
            mesh,
            "BodyPaint",
            new Vector3(0, (floor + top) / 2, middle),
            new Vector3(2 * half - 0.04f, top - floor - 0.06f, length - 0.04f),
            0.03f
        );
        Solids.Box(mesh, "Alu", new Vector3(0, top - 0.05f, middle), new Vector3(2 * half, 0.1f, length), 0.03f);
        Solids.Box(mesh, "Alu", new Vector3(0, floor + 0.06f, middle), new Vector3(2 * half, 0.15f, length), 0.02f);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            foreach (float z in (ReadOnlySpan<float>)[front - 0.04f, back + 0.04f])
                Solids.Box(mesh, "Alu", new Vector3(side * (half - 0.03f), (floor + top) / 2, z), new Vector3(0.07f, top - floor, 0.09f), 0.02f);
            Curtain(mesh, side * half, floor, top, front, back);
            // Beams under the floor. Half a unit of shift and 2.2 less length leave them 1.6 short
            // of the front and 0.6 short of the back, so the body must be longer than 2.2.
            Solids.Box(mesh, "PlasticBlack", new Vector3(side * 0.48f, floor - 0.16f, middle - 0.5f), new Vector3(0.1f, 0.28f, length - 2.2f), 0.02f);
            for (int rail = 0; rail < 2; rail++)
            {
                // Two rails at heights 0.56 and 0.84 run from 0.45 to 3.05 behind the legs, so
                // they move along with StandAt.
                Solids.Box(
                    mesh,
                    "Alu",
                    new Vector3(side * (half - 0.05f), 0.56f + 0.28f * rail, spec.StandAt - 1.75f),
                    new Vector3(0.03f, 0.12f, 2.6f),
                    0.012f
                );
            }

            // Axles are counted from the front: three at a spacing of 1.3 give 1.3, 0 and -1.3.
            // Dividing by 2f keeps an even number centred too. TrailerBuilder places the wheels by
            // the same formula, so the two must change together.
            for (int axle = 0; axle < spec.Axles; axle++)
                Guard(mesh, spec, side, ((spec.Axles - 1) / 2f - axle) * spec.AxleSpacing);
        }

        for (int axle = 0; axle < spec.Axles; axle++)
        {
            float z = ((spec.Axles - 1) / 2f - axle) * spec.AxleSpacing,
                y = spec.Axle.Tyre.Radius;
            Solids.Tube(mesh, "PlasticBlack", [new(-spec.Axle.Track / 2, y, z), new(spec.Axle.Track / 2, y, z)], 0.14f, 0.14f, 10);
        }

        // The pin that the lorry takes hold of, hanging 0.07 below the floor and DrawbarLength
        // ahead of the middle of the axles.
        Solids.Tube(mesh, "Steel", [new(0, floor, spec.DrawbarLength), new(0, floor - 0.07f, spec.DrawbarLength)], 0.09f, 0.09f, 12);
        Tail(mesh, half, floor, top, back);
        return mesh;
    }

    public static MeshData Legs(TrailerSpec spec)
    {
        var mesh = new MeshData();
        float top = spec.FloorHeight - 0.1f;
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            Solids.Box(mesh, "PlasticBlack", new Vector3(side * 0.72f, top - 0.25f, spec.StandAt), new Vector3(0.14f, 0.5f, 0.14f), 0.015f);
            // The inner leg reaches from 0.025, within the foot, to top - 0.225, within the outer
            // leg, which ends at top - 0.5. With a floor at 1.2, top is 1.1, the inner leg spans
            // 0.025 to 0.875 and the outer one 0.6 to 1.1.
            Solids.Box(mesh, "Steel", new Vector3(side * 0.72f, top / 2 - 0.1f, spec.StandAt), new Vector3(0.1f, top - 0.25f, 0.1f), 0.012f);
            Solids.Box(mesh, "Steel", new Vector3(side * 0.72f, 0.02f, spec.StandAt), new Vector3(0.28f, 0.04f, 0.28f), 0.012f);
        }

        Solids.Tube(mesh, "PlasticBlack", [new(-0.72f, top - 0.2f, spec.StandAt), new(0.72f, top - 0.2f, spec.StandAt)], 0.04f, 0.04f, 8);
        return mesh;
    }

    /// <summary>Straps with their buckles, and posts that show under the cloth.</summary>
    private static void Curtain(MeshData mesh, float x, float floor, float top, float front, float back)
    {
        // The sign of x tells which way is outwards, so x must not be 0.
        float side = MathF.Sign(x);
        // Rounding down spaces the straps at least 0.62 apart: a length of 13.6 gives 21 gaps of
        // about 0.65 and 20 straps. The loop leaves out both ends, where the corner posts stand;
        // under two gaps it draws none.
        int straps = (int)((front - back) / 0.62f);
        for (int i = 1; i < straps; i++)
        {
            float z = float.Lerp(front, back, i / (float)straps);
            bool isPost = i % 4 == 0;
            // A post stands out 0.017 from the painted box and a plain strap 0.01; the rest of
            // each is sunk into it.
            Solids.Box(
                mesh,
                "BodyPaint",
                new Vector3(x - side * 0.018f, (floor + top) / 2, z),
                new Vector3(isPost ? 0.03f : 0.016f, top - floor - 0.22f, isPost ? 0.12f : 0.05f),
                0.008f
            );
            Solids.Box(mesh, "PlasticBlack", new Vector3(x, floor + 0.16f, z), new Vector3(0.014f, 0.24f, 0.045f), 0.004f);
            Solids.Box(mesh, "Chrome", new Vector3(x + side * 0.008f, floor + 0.2f, z), new Vector3(0.016f, 0.07f, 0.055f), 0.004f);
        }

        // Side lamps are counted from the tail, so a length of 13.6 gets five, the last 11.6 ahead
        // of the back.
        for (float z = back + 1.2f; z < front; z += 2.6f)
            Solids.Box(mesh, "Indicator", new Vector3(x + side * 0.006f, floor + 0.05f, z), new Vector3(0.02f, 0.045f, 0.11f), 0.006f);
    }

    private static void Guard(MeshData mesh, TrailerSpec spec, int side, float z)
    {
        var tyre = spec.Axle.Tyre;
        float outer = spec.Axle.Track / 2 + tyre.Width / 2 + 0.01f,
            radius = tyre.Radius + 0.07f;
        var arch = new List<Vector3[]>();
        for (int i = 0; i <= 12; i++)
        {
            // Goes from 0.5 radians above the level of the axle at the back, over the top, to the
            // same height at the front. Each axle has an arch of its own here, unlike the joined
            // one of Drawbar.Mudguards.
            var (sin, cos) = MathF.SinCos(0.5f + i / 12f * (MathF.PI - 1));
            Vector3 At(float x, float r) => new(side * x, tyre.Radius + sin * r, z - cos * r);
            arch.Add([At(outer - 0.4f, radius), At(outer, radius), At(outer, radius - 0.025f), At(outer - 0.4f, radius - 0.012f)]);
        }

        new Shape().Loft(arch, capStart: true, capEnd: true).AddTo(mesh, "PlasticBlack", 40f, inward: side < 0);
    }

    /// <summary>Two doors with their bars, lamps, the underrun bar and reflecting corners.</summary>
    private static void Tail(MeshData mesh, float half, float floor, float top, float back)
    {
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Each door runs from 0.045 beside the middle to 0.045 short of the side, which leaves
            // a gap of 0.09 between the two.
            Solids.Box(
                mesh,
                "PaintSecond",
                new Vector3(side * half / 2, (floor + top) / 2 + 0.03f, back - 0.012f),
                new Vector3(half - 0.09f, top - floor - 0.24f, 0.04f),
                0.015f
            );
            foreach (float x in (ReadOnlySpan<float>)[0.2f, 0.78f])
            {
                Solids.Tube(
                    mesh,
                    "Chrome",
                    [new(side * x, floor + 0.1f, back - 0.06f), new(side * x, top - 0.08f, back - 0.06f)],
                    0.034f,
                    0.034f,
                    10
                );
                Solids.Box(mesh, "Steel", new Vector3(side * x, floor + 0.9f, back - 0.065f), new Vector3(0.07f, 0.05f, 0.05f), 0.012f);
                Solids.Box(mesh, "Chrome", new Vector3(side * (x - 0.13f), floor + 0.9f, back - 0.085f), new Vector3(0.3f, 0.035f, 0.018f), 0.008f);
            }

            for (int hinge = 0; hinge < 4; hinge++)
            {
                // The 3f matters: whole-number division would put three of the four hinges at the
                // bottom.
                float y = float.Lerp(floor + 0.3f, top - 0.3f, hinge / 3f);
                Solids.Box(mesh, "Steel", new Vector3(side * (half - 0.08f), y, back - 0.04f), new Vector3(0.14f, 0.06f, 0.03f), 0.01f);
            }

            // From the side inwards the lamps cover 0.02 to 0.22, 0.23 to 0.39 and 0.4 to 0.56.
            // They share the fixed height 0.94 with the board and the plate, whatever the height
            // of the floor.
            Lamp("TailLight", half - 0.12f, 0.2f);
            Lamp("BrakeLight", half - 0.31f, 0.16f);
            Lamp("Indicator", half - 0.48f, 0.16f);
            Solids.Box(mesh, "TailLight", new Vector3(side * (half - 0.06f), top - 0.06f, back - 0.01f), new Vector3(0.08f, 0.035f, 0.03f), 0.008f);
            // Uprights from 0.54 to 1.1 carry the underrun bar, whose middle is at 0.56.
            Solids.Box(mesh, "PlasticBlack", new Vector3(side * 0.5f, 0.82f, back + 0.14f), new Vector3(0.08f, 0.56f, 0.08f), 0.015f);
            Solids.Box(mesh, "Rubber", new Vector3(side * (half - 0.3f), 0.52f, back + 0.42f), new Vector3(0.42f, 0.66f, 0.012f), 0.004f);

            void Lamp(string lamp, float x, float width) =>
                Solids.Box(mesh, lamp, new Vector3(side * x, 0.94f, back - 0.025f), new Vector3(width, 0.12f, 0.03f), 0.01f);
        }

        Solids.Box(mesh, "PlasticBlack", new Vector3(0, 0.94f, back + 0.02f), new Vector3(2 * half - 0.03f, 0.17f, 0.07f), 0.02f);
        Solids.Box(mesh, "Alu", new Vector3(0, 0.56f, back + 0.1f), new Vector3(2 * half - 0.16f, 0.12f, 0.08f), 0.03f);
        Drawbar.Plate(mesh, new Vector3(0, 0.94f, back - 0.02f));
    }
}
