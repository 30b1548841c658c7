/*
 * Draws the parts that trailers share, in a space where y is 0 on the ground and z is 0 midway
 * between the axles and grows towards the towing car. Nothing is kept between calls: Add,
 * Mudguards, LampBoard and Plate append to the mesh they are given, while JockeyWheel returns a
 * mesh of its own, because TrailerBuilder mounts it as a separate part with a hinge. LampBoard
 * ends with Plate, which SemiTrailer calls as well.
 */
using Movaria.Cars.Geometry;
using Movaria.Physics.Vehicles.Towing;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Trailers;

/// <summary>What trailers behind cars have in common: drawbar, jockey wheel, mudguards and the board with the lamps.</summary>
internal static class Drawbar
{
    /// <summary>Of its beams.</summary>
    public const float Height = 0.42f;

    /// <summary>Two beams from the corners of the frame meet at the coupling.</summary>
    public static void Add(MeshData mesh, TrailerSpec spec, float frameFront, float frameHalf)
    {
        var coupling = spec.Coupling;
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Each beam starts 0.5 inside the frame so that no gap shows at the corner, then
            // closes in to 0.035 from the middle line. The coupling must lie more than 0.42 ahead
            // of frameFront, or the beam would double back.
            Solids.Tube(
                mesh,
                "Alu",
                [
                    new(side * frameHalf, Height, frameFront - 0.5f),
                    new(side * frameHalf, Height, frameFront),
                    new(side * 0.035f, Height, coupling.Z - 0.42f),
                    new(side * 0.035f, Height, coupling.Z - 0.2f),
                ],
                0.055f,
                0.075f,
                8
            );
        }

        // The coupling's cup sits over the ball, with its handle on top.
        Solids.Box(mesh, "Steel", new Vector3(0, Height, coupling.Z - 0.14f), new Vector3(0.1f, 0.07f, 0.26f), 0.02f);
        // The cup takes its height from the spec while its neck stays at Height, so the two meet
        // only if coupling.Y is near 0.42.
        Solids.Box(mesh, "PlasticBlack", new Vector3(0, coupling.Y + 0.012f, coupling.Z), new Vector3(0.088f, 0.075f, 0.1f), 0.036f);
        Solids.Tube(
            mesh,
            "ToyRed",
            [new(0, Height + 0.05f, coupling.Z - 0.04f), new(0, Height + 0.11f, coupling.Z - 0.12f), new(0, Height + 0.1f, coupling.Z - 0.3f)],
            0.026f,
            0.02f,
            8
        );
        Solids.Tube(
            mesh,
            "PlasticBlack",
            [
                new(0.05f, Height + 0.05f, frameFront),
                new(0.06f, Height + 0.07f, float.Lerp(frameFront, coupling.Z, 0.5f)),
                new(0.07f, Height + 0.06f, coupling.Z - 0.1f),
                new(0.06f, Height - 0.06f, coupling.Z + 0.08f),
            ],
            0.016f,
            0.016f,
            6
        );
    }

    public static MeshData JockeyWheel(TrailerSpec spec)
    {
        var mesh = new MeshData();
        const float Radius = 0.1f;
        float x = 0.11f;
        Solids.Tube(mesh, "Alu", [new(x, Height + 0.28f, spec.StandAt), new(x, 0.17f, spec.StandAt)], 0.048f, 0.048f, 12);
        Solids.Box(mesh, "Steel", new Vector3(x / 2 + 0.02f, Height, spec.StandAt), new Vector3(0.14f, 0.07f, 0.05f), 0.012f);
        Solids.Tube(
            mesh,
            "Steel",
            [new(x, Height + 0.28f, spec.StandAt), new(x, Height + 0.31f, spec.StandAt), new(x, Height + 0.31f, spec.StandAt - 0.13f)],
            0.016f,
            0.016f,
            6
        );
        // The fork spans heights 0.065 to 0.195, so it overlaps the tube that ends at 0.17 and
        // holds the hub at 0.1. Its plates stand 0.04 from the wheel's middle, outside the tyre's
        // half width of 0.03.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            Solids.Box(mesh, "Steel", new Vector3(x + side * 0.04f, 0.13f, spec.StandAt), new Vector3(0.008f, 0.13f, 0.05f), 0.003f);
        // Lifting the centre by Radius makes the tyre touch the ground at 0.
        Solids.Lathe(
            mesh,
            "Rubber",
            Matrix4x4.CreateTranslation(x, Radius, spec.StandAt),
            [
                new(0.03f, 0.02f),
                new(0.03f, Radius - 0.02f),
                new(0.018f, Radius),
                new(-0.018f, Radius),
                new(-0.03f, Radius - 0.02f),
                new(-0.03f, 0.02f),
            ],
            20
        );
        return mesh;
    }

    /// <summary>An arch over each side's wheels, with straight flanks.</summary>
    public static void Mudguards(MeshData mesh, string material, TrailerSpec spec)
    {
        var tyre = spec.Axle.Tyre;
        // Half the distance from the first axle to the last: 0 for one axle, 0.4 for two that are
        // 0.8 apart. The radius leaves 0.055 above the tyre, of which the folded edge takes 0.035.
        float reach = (spec.Axles - 1) * spec.AxleSpacing / 2,
            radius = tyre.Radius + 0.055f,
            inner = spec.Axle.Track / 2 - tyre.Width / 2 - 0.025f,
            outer = spec.Axle.Track / 2 + tyre.Width / 2 + 0.02f;
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            var arch = new List<Vector3[]>();
            for (int i = 0; i <= 18; i++)
            {
                float angle = (i / 18f) * 2.7f + (MathF.PI - 2.7f) / 2;
                var (sin, cos) = MathF.SinCos(angle);
                // The arc runs from back to front. Its back half is shifted by -reach and its
                // front half by +reach, so the jump at the top becomes a flat stretch between the
                // outer axles.
                float z = -cos * radius + (cos > 0 ? -reach : reach),
                    y = tyre.Radius + sin * radius;
                // A folded edge gives it some depth.
                arch.Add([
                    new(side * inner, y, z),
                    new(side * outer, y, z),
                    new(side * outer, y - 0.035f * sin, z + 0.035f * cos),
                    new(side * inner, y - 0.012f * sin, z + 0.012f * cos),
                ]);
            }

            // The left side mirrors the section, which reverses its winding, and the flag makes up
            // for that.
            new Shape().Loft(arch, capStart: true, capEnd: true).AddTo(mesh, material, 40f, inward: side < 0);
        }
    }

    /// <summary>Across the tail: lamps, reflectors and the plate.</summary>
    public static void LampBoard(MeshData mesh, float half, float height, float back)
    {
        Solids.Box(mesh, "PlasticBlack", new Vector3(0, height, back - 0.02f), new Vector3(2 * half, 0.125f, 0.04f), 0.012f);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Measured from the board's edge, the lamps cover 0.01 to 0.11, 0.115 to 0.195 and 0.2
            // to 0.29, so a wider lamp has to move its neighbours.
            Lamp("TailLight", half - 0.06f, 0.1f);
            Lamp("BrakeLight", half - 0.155f, 0.08f);
            Lamp("Indicator", half - 0.245f, 0.09f);

            void Lamp(string lamp, float x, float width) =>
                Solids.Box(mesh, lamp, new Vector3(side * x, height, back - 0.046f), new Vector3(width, 0.09f, 0.024f), 0.008f);
        }

        Plate(mesh, new Vector3(0, height, back - 0.045f));
    }

    public static void Plate(MeshData mesh, Vector3 centre)
    {
        Solids.Box(mesh, "PlasticBlack", centre, new Vector3(0.535f, 0.125f, 0.012f), 0.004f);
        // The pane lies 0.008 behind the centre, 0.002 clear of the holder's back face, since two
        // faces in one plane would flicker.
        Pane.Add(mesh, "Plate", Matrix4x4.CreateTranslation(centre - new Vector3(0, 0, 0.008f)), new Vector2(0.52f, 0.11f), Pane.Painted);
    }
}
