/*
 * Builds the fixed body of a car carrier, with Z pointing forward and the axles centred on Z = 0.
 * Body places the frame by the floor height and what carries the car by the deck, which lies
 * TrailerBuilder.DeckHeight above it. One pass per side adds beam, track, ramp and lamp; cross
 * members, front beam and winch then tie the sides together, and Drawbar supplies the remaining
 * fittings.
 */
using Movaria.Physics.Vehicles.Towing;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Trailers;

/// <summary>A low frame with two tracks between its wheels, a winch in front and ramps at the back.</summary>
internal static class CarCarrier
{
    /// <summary>
    /// Width of a track and distance of its middle from the centre line: each covers 0.35 to 0.97
    /// m, so the side beams must lie further out.
    /// </summary>
    private const float TrackWidth = 0.62f,
        TrackAt = 0.66f;

    public static MeshData Body(TrailerSpec spec)
    {
        var mesh = new MeshData();
        float half = spec.Size.X / 2 - 0.02f,
            length = spec.Size.Z,
            front = spec.BodyOffset + length / 2,
            back = spec.BodyOffset - length / 2,
            floor = spec.FloorHeight,
            deck = floor + TrailerBuilder.DeckHeight;
        Drawbar.Add(mesh, spec, front, half - 0.25f);
        for (int axle = 0; axle < spec.Axles; axle++)
        {
            // Spreads the axles evenly about Z = 0, the front one first: two at a spacing of 0.8
            // stand at 0.4 and -0.4, a single one at 0. Dividing by 2f keeps the half.
            float z = ((spec.Axles - 1) / 2f - axle) * spec.AxleSpacing,
                y = spec.Axle.Tyre.Radius;
            Solids.Tube(mesh, "Steel", [new(-spec.Axle.Track / 2, y, z), new(spec.Axle.Track / 2, y, z)], 0.07f, 0.07f, 8);
        }

        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            Solids.Box(mesh, "BodyPaint", new Vector3(side * half, floor + 0.06f, spec.BodyOffset), new Vector3(0.06f, 0.14f, length), 0.015f);
            // The sheet ends 2.5 mm below the deck, and the bars on it reach 3 mm above, so they
            // stand out 5.5 mm.
            Solids.Box(
                mesh,
                "Alu",
                new Vector3(side * TrackAt, deck - 0.02f, spec.BodyOffset),
                new Vector3(TrackWidth, 0.035f, length - 0.06f),
                0.008f
            );
            // Raised bars give the tyres hold.
            for (float z = back + 0.15f; z < front - 0.1f; z += 0.2f)
                Solids.Box(mesh, "Steel", new Vector3(side * TrackAt, deck - 0.001f, z), new Vector3(TrackWidth - 0.08f, 0.008f, 0.03f), 0.002f);
            foreach (int edge in (ReadOnlySpan<int>)[-1, 1])
            {
                Solids.Box(
                    mesh,
                    "Alu",
                    new Vector3(side * TrackAt + edge * TrackWidth / 2, deck + 0.012f, spec.BodyOffset),
                    new Vector3(0.022f, 0.06f, length - 0.06f),
                    0.006f
                );
            }

            // The ramps travel upright at the tail.
            Solids.Box(mesh, "Alu", new Vector3(side * TrackAt, deck + 0.24f, back + 0.03f), new Vector3(0.4f, 0.52f, 0.035f), 0.01f);
            for (int rung = 0; rung < 5; rung++)
            {
                // The rungs are sunk into the back of the ramp and stand out 14.5 mm behind it.
                Solids.Box(
                    mesh,
                    "Steel",
                    new Vector3(side * TrackAt, deck + 0.06f + 0.1f * rung, back + 0.008f),
                    new Vector3(0.34f, 0.025f, 0.02f),
                    0.006f
                );
            }

            // Set 4 mm beyond the beam's outer face, so that the lamp is partly sunk and stands
            // out 10 mm.
            Solids.Box(
                mesh,
                "Indicator",
                new Vector3(side * (half + 0.034f), floor + 0.06f, front - 0.5f),
                new Vector3(0.012f, 0.04f, 0.09f),
                0.005f
            );
        }

        // The number of cross members follows from the length: 4 m gives five, the last 0.25 m
        // before the front.
        for (float z = back + 0.35f; z < front; z += 0.85f)
            Solids.Box(mesh, "BodyPaint", new Vector3(0, floor + 0.05f, z), new Vector3(2 * half, 0.08f, 0.06f), 0.012f);
        // Wider than the cross members by 0.03 per side, to cover the ends of the side beams.
        Solids.Box(mesh, "BodyPaint", new Vector3(0, floor + 0.06f, front), new Vector3(2 * half + 0.06f, 0.14f, 0.06f), 0.015f);
        Winch(mesh, deck, front);
        Drawbar.Mudguards(mesh, "Alu", spec);
        Drawbar.LampBoard(mesh, half + 0.14f, floor + 0.02f, back);
        return mesh;
    }

    private static void Winch(MeshData mesh, float deck, float front)
    {
        // Four segments make a square post. It leans 6 cm forward, and its upper end is hidden in
        // the box.
        Solids.Tube(mesh, "BodyPaint", [new(0, deck - 0.08f, front), new(0, deck + 0.42f, front + 0.06f)], 0.07f, 0.07f, 4);
        Solids.Box(mesh, "Steel", new Vector3(0, deck + 0.44f, front + 0.05f), new Vector3(0.16f, 0.14f, 0.16f), 0.02f);
        Solids.Lathe(
            mesh,
            "Rubber",
            Matrix4x4.CreateTranslation(0, deck + 0.44f, front - 0.06f),
            [new(0.06f, 0.01f), new(0.06f, 0.06f), new(0.05f, 0.045f), new(-0.05f, 0.045f), new(-0.06f, 0.06f), new(-0.06f, 0.01f)],
            16
        );
    }
}
