/*
 * Samples the windscreen as a grid of points, skins it with glass on both faces and, in full
 * detail, adds a frame and a fairing with a hoop behind one or two seats. Build takes its screen
 * points from At, which solves for them on the body surface, so glass, frame and MirrorMount
 * agree. Fairings begins at CockpitBack. Z grows towards the front of the car.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Geometry;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>What an open car has in place of a roof: a framed windscreen, and fairings behind the seats.</summary>
public sealed class OpenTop(CarDesign car, BodySurface surface)
{
    /// <summary>Where the cockpit ends behind the seats.</summary>
    public static float CockpitBack(CarDesign car) => car.Size.FrontAxle - 1.97f - (car.Side.CowlBehindAxle - 0.28f) * 0.75f;

    /// <summary>Where the inside mirror is fixed: on the windscreen's upper frame, a little towards the driver.</summary>
    public Vector3 MirrorMount => At(-0.2f, 1f);

    /// <summary>
    /// The full grid has 25 by 11 points. The simple one has 7 by 3 and returns before the frame
    /// and the fairings.
    /// </summary>
    public MeshData Build(bool simple)
    {
        var mesh = new MeshData();
        int columns = simple ? 6 : 24,
            rows = simple ? 2 : 10;
        var outside = new List<Vector3[]>();
        for (int i = 0; i <= columns; i++)
        {
            var column = new Vector3[rows + 1];
            for (int k = 0; k <= rows; k++)
                column[k] = At(i / (float)columns * 2f - 1f, k / (float)rows);

            outside.Add(column);
        }

        string glass = simple ? "TintedGlass" : "Glass";
        new Shape().Loft(outside, closedRing: false).AddTo(mesh, glass, 80f);
        new Shape().Loft(outside, closedRing: false).AddTo(mesh, glass, 80f, inward: true);
        if (simple)
            return mesh;

        // One frame: up the left pillar, across, down the right one.
        var frame = new List<Vector3>();
        for (int k = 0; k <= rows; k++)
            frame.Add(At(-1f, k / (float)rows));

        // Both corners belong to the pillar loops; taking them here too would repeat points and
        // give the tube segments without length.
        for (int i = 1; i < columns; i++)
            frame.Add(At(i / (float)columns * 2f - 1f, 1f));

        for (int k = rows; k >= 0; k--)
            frame.Add(At(1f, k / (float)rows));

        Solids.Tube(mesh, "PlasticGloss", frame, 0.042f, 0.036f, 10);
        Fairings(mesh);
        return mesh;
    }

    /// <summary>A point of the windscreen: across from -1 to 1, up from 0 to 1.</summary>
    private Vector3 At(float across, float up)
    {
        float top = car.Size.Height - car.Side.RoofFrontDrop,
            y = float.Lerp(car.Side.Cowl - 0.03f, top, up);
        var point = new Vector3(0f, y, car.Size.FrontAxle - 0.8f);
        // Each round takes the width from the cabin side at the present depth, then makes a Newton
        // step in z to bring Windscreen to 0. The slope is the change over 1 m; its floor of 0.2
        // keeps the divisor positive and the step bounded.
        for (int i = 0; i < 6; i++)
        {
            // The side plane gives the width, the screen plane the depth; both depend weakly on each other.
            float half = -surface.CabinSide(0f, y, point.Z) / 0.93f - 0.02f - 0.1f * up * up * up;
            point.X = MathF.Abs(across) * half;
            point.Z -=
                surface.Windscreen(point.X, y, point.Z)
                / MathF.Max(0.2f, surface.Windscreen(point.X, y, point.Z + 1f) - surface.Windscreen(point.X, y, point.Z));
        }

        // Solved on the positive side and given its sign here, so both halves match.
        return point with
        {
            X = point.X * MathF.Sign(across),
        };
    }

    private void Fairings(MeshData mesh)
    {
        // The fairing is at most 1.05 m long and ends at least 0.35 m ahead of TailZ.
        float from = CockpitBack(car) - 0.015f,
            to = MathF.Max(car.Size.TailZ + 0.35f, from - 1.05f),
            seat = MathF.Min(0.38f, car.Size.Width * 0.2f);
        foreach (float side in (ReadOnlySpan<float>)(car.SingleSeater ? [0f] : [-seat, seat]))
        {
            var rings = new List<Vector3[]>();
            for (int i = 0; i <= 14; i++)
            {
                float t = i / 14f,
                    z = float.Lerp(to, from, t),
                    height = 0.155f * Blend.Step(0f, 0.95f, t),
                    width = float.Lerp(0.05f, 0.2f, MathF.Sqrt(t));
                var ring = new Vector3[15];
                for (int k = 0; k < ring.Length; k++)
                {
                    float u = k / 7f - 1f,
                        x = side + u * width;
                    // Leave climbs from 0.5 m to the top of the body. At the ring's ends the arch
                    // adds nothing, so the 4 mm taken off sink them below the paint.
                    float ground = surface.Leave(new Vector3(MathF.Abs(x), 0.5f, z), Vector3.UnitY).Y;
                    ring[k] = new Vector3(x, ground - 0.004f + height * MathF.Pow(MathF.Max(0f, 1f - u * u), 0.75f), z);
                }

                rings.Add(ring);
            }

            new Shape().Loft(rings, closedRing: false).AddTo(mesh, "BodyPaint", 60f);
            var face = new Shape();
            int middle = face.Point(rings[^1].Aggregate(Vector3.Zero, (a, b) => a + b) / 15f);
            var rim = rings[^1].Select(face.Point).ToArray();
            for (int k = 0; k + 1 < rim.Length; k++)
                face.Triangle(middle, rim[k], rim[k + 1]);

            face.AddTo(mesh, "Seat", 30f);
            // A polished hoop protects the head.
            var hoop = new Vector3[13];
            for (int k = 0; k < hoop.Length; k++)
            {
                float a = MathF.PI * k / 12f;
                // Point 7 is the crown of the front ring. The hoop starts 0.12 m below it and
                // rises 0.16 m, so it stands 4 cm above the fairing.
                hoop[k] = new Vector3(side + MathF.Cos(a) * 0.15f, rings[^1][7].Y - 0.12f + MathF.Sin(a) * 0.16f, from + 0.03f);
            }

            Solids.Tube(mesh, "Alu", hoop, 0.03f, 0.03f, 10);
        }
    }
}
