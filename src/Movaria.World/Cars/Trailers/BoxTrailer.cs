/*
 * Builds the fixed body of a box trailer, with Z pointing forward, the axle at Z = 0 and heights
 * counted from the ground. Body derives the levels floor, rim and top from the spec and stacks
 * tub, rail and lid on them, so a change to one level moves the parts above or around it. Drawbar
 * adds the parts in front, the mudguards and the lamp board, while Lid and Latch add the rest to
 * the same mesh.
 */
using Movaria.Physics.Vehicles.Towing;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Trailers;

/// <summary>A tub of sheet metal with a hard, rounded lid.</summary>
internal static class BoxTrailer
{
    private const float TubHeight = 0.46f;

    public static MeshData Body(TrailerSpec spec)
    {
        var mesh = new MeshData();
        // The top counts from FloorHeight, not from the raised floor. The lid starts 0.52 above
        // FloorHeight, so Size.Y must exceed 0.75 or its lower rings would no longer rise.
        float half = spec.Size.X / 2 - 0.02f,
            length = spec.Size.Z,
            front = spec.BodyOffset + length / 2,
            back = spec.BodyOffset - length / 2,
            floor = spec.FloorHeight + 0.04f,
            rim = floor + TubHeight,
            top = spec.FloorHeight + spec.Size.Y;
        Drawbar.Add(mesh, spec, front, half - 0.1f);
        Solids.Box(mesh, "Steel", new Vector3(0, floor - 0.02f, spec.BodyOffset), new Vector3(2 * half - 0.06f, 0.05f, length - 0.06f), 0.012f);
        Solids.Tube(
            mesh,
            "Steel",
            [new(-spec.Axle.Track / 2, spec.Axle.Tyre.Radius, 0), new(spec.Axle.Track / 2, spec.Axle.Tyre.Radius, 0)],
            0.06f,
            0.06f,
            8
        );
        Solids.Box(mesh, "BodyPaint", new Vector3(0, floor + TubHeight / 2, spec.BodyOffset), new Vector3(2 * half, TubHeight, length), 0.02f);

        // Ribs, corner posts and a rail keep the sheet from looking like a block.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            for (int rib = 0; rib < 2; rib++)
            {
                Solids.Box(
                    mesh,
                    "BodyPaint",
                    new Vector3(side * half, floor + 0.14f + 0.17f * rib, spec.BodyOffset),
                    new Vector3(0.022f, 0.06f, length - 0.14f),
                    0.01f
                );
            }

            // Centred on the corners, the posts end 15 mm above the rim, inside the rail that
            // covers 17.5 mm.
            foreach (float z in (ReadOnlySpan<float>)[front, back])
                Solids.Box(mesh, "Alu", new Vector3(side * half, floor + TubHeight / 2, z), new Vector3(0.045f, TubHeight + 0.03f, 0.045f), 0.012f);
            // Centred on the rim, a latch spans the seam between tub and lid, and its offset
            // brings it out past the rail.
            foreach (float z in (ReadOnlySpan<float>)[front - 0.45f, back + 0.45f])
                Latch(mesh, new Vector3(side * (half + 0.018f), rim, z));
        }

        Solids.Box(mesh, "Alu", new Vector3(0, rim, spec.BodyOffset), new Vector3(2 * half + 0.035f, 0.035f, length + 0.035f), 0.012f);
        Lid(mesh, half, rim + 0.02f, top, front, back);
        Drawbar.Mudguards(mesh, "PlasticBlack", spec);
        Drawbar.LampBoard(mesh, half + 0.06f, floor + 0.02f, back);
        return mesh;
    }

    /// <summary>Its sides lean in, and its roof is a little domed, so that rain runs off.</summary>
    private static void Lid(MeshData mesh, float half, float bottom, float top, float front, float back)
    {
        const int Corner = 6;
        const float Radius = 0.13f,
            Lean = 0.035f;
        // Half the length here, unlike in Body, because Ring measures from the middle.
        float middle = (front + back) / 2,
            length = (front - back) / 2;
        var rings = new List<Vector3[]> { Ring(0, bottom), Ring(0.004f, bottom + 0.06f), Ring(Lean, top - 0.17f) };
        // Starts at 1, as step 0 would repeat the ring before it. The quarter circle moves in and
        // up by 0.12: step 3 has an inset of 0.07 at 0.085 below the top.
        for (int i = 1; i <= 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i / 6f * MathF.PI / 2);
            rings.Add(Ring(Lean + 0.12f * (1 - cos), top - 0.17f + 0.12f * sin));
        }

        rings.Add(Ring(0.34f, top - 0.022f));
        // With this inset the corner radius is 0.02, so half the width and half the length must
        // exceed 0.62; below that the ring would cross over itself.
        rings.Add(Ring(0.6f, top));
        new Shape().Loft(rings, capEnd: true).AddTo(mesh, "PaintSecond", 50f);

        Vector3[] Ring(float inset, float y)
        {
            // The radius shrinks with the inset but is taken off x and z again, so the straight
            // sides stay exactly at the inset.
            float radius = MathF.Max(0.02f, Radius - inset * 0.3f),
                x = half - inset - radius,
                z = length - inset - radius;
            var ring = new Vector3[4 * (Corner + 1)];
            for (int corner = 0; corner < 4; corner++)
            {
                for (int i = 0; i <= Corner; i++)
                {
                    // A quarter turn per corner, from +X towards +Z. Each ring has 28 points in
                    // the same order, which lets the loft join them one to one.
                    var (sin, cos) = MathF.SinCos((corner + i / (float)Corner) * MathF.PI / 2);
                    ring[corner * (Corner + 1) + i] = new(
                        (corner is 0 or 3 ? x : -x) + cos * radius,
                        y,
                        middle + (corner < 2 ? z : -z) + sin * radius
                    );
                }
            }

            return ring;
        }
    }

    private static void Latch(MeshData mesh, Vector3 place)
    {
        Solids.Box(mesh, "Chrome", place, new Vector3(0.02f, 0.09f, 0.035f), 0.006f);
        Solids.Box(mesh, "PlasticBlack", place + new Vector3(0, -0.05f, 0), new Vector3(0.024f, 0.03f, 0.045f), 0.006f);
    }
}
