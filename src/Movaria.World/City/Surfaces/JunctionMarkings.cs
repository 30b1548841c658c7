/*
 * Paints the flat markings of a junction and of crossings along a road into the caller's mesh.
 * Build takes a junction: wear and ring dashes first, then for each mouth the crossing, the stop
 * line or yield teeth, the guide dots and the arrows, with early exits that leave out the later
 * ones. Crossings is a separate entry that works along one road's length. At a mouth, places are a
 * distance that grows away from the junction and an offset that is negative on the left of someone
 * looking out; Bar, Tooth and Arrow turn these into shapes. No state is kept between calls.
 */
using Movaria.City.Plan;
using Movaria.Roads.Building;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Surfaces;

/// <summary>Stop lines, crossings and arrows. Each lies where the traffic rules put it: cars stop at the lanes' ends.</summary>
internal static class JunctionMarkings
{
    public static void Build(MeshBuilder mesh, JunctionShape junction)
    {
        RoadWear.Build(mesh, junction);
        Ring(mesh, junction);
        foreach (var mouth in junction.Mouths)
        {
            var isCobbled = mouth.Road.Road.Cobbled;
            if (mouth.Arm.Crossing is not null)
                Crossing(mesh, mouth, junction.Node.Control is JunctionControl.Lights or JunctionControl.Roundabout, isCobbled);
            // The crossing is already painted by now, so a mouth without incoming lanes, or a node
            // with fewer than three mouths, still gets that but nothing below.
            if (mouth.Arm.Incoming.Count == 0 || junction.Mouths.Length < 3)
                continue;
            // Traffic comes in on the left of someone looking out of the junction.
            float from = -mouth.Left + (mouth.Road.Kind.HasParking ? mouth.Road.Kind.Margin : .2f),
                to = -mouth.Road.Kind.Median / 2 - .15f;
            // With no opposing traffic the line spans the whole width instead of ending at the
            // median.
            if (mouth.Road.Section.IsOneWay)
                (from, to) = (-mouth.Left + .3f, mouth.Right - .3f);
            switch (mouth.Arm.Regulation)
            {
                case Regulation.Lights or Regulation.Stop:
                    Bar(mesh, mouth, -.45f, 0, from, to);
                    break;
                case Regulation.Yield:
                    // A tooth is .5 m wide and must end before the middle: from -3 to -.15 they
                    // start at -3, -2.25, -1.5 and -.75, and the next would pass the limit.
                    for (var x = from; x + .5f <= to; x += .75f)
                        Tooth(mesh, mouth, x);
                    break;
            }
            if (isCobbled)
                continue;
            if (junction.Node.Control == JunctionControl.Lights)
                foreach (var turn in mouth.Arm.Incoming[^1].Next.OfType<TurnLane>())
                    Guide(mesh, turn);
            // Arrows need a choice of lanes and room: the farther one begins 24 m out and its tail
            // ends at 28.4 m, well within a lane of more than 45 m.
            foreach (var lane in mouth.Arm.Incoming)
                if (mouth.Arm.Incoming.Count > 1 && lane.Length > 45)
                    foreach (var further in new[] { 5f, 24f })
                        Arrow(mesh, mouth, lane, further);
        }
    }

    /// <summary>Dashes between the lanes of a wide roundabout.</summary>
    private static void Ring(MeshBuilder mesh, JunctionShape junction)
    {
        const float dash = 1.8f,
            half = RoadMarkings.Line / 2;
        // Starts at 1 because the dashes lie on borders between two lanes; a ring of one lane gets
        // none.
        for (var lane = 1; lane < junction.Node.Lanes; lane++)
        {
            var radius = junction.Node.Radius + lane * RoundaboutExpander.WideLane;
            // Rounding down and then dividing the full circle by the count closes the ring without
            // a cut dash. At a radius of 20 m, 125.7 / 3.6 gives 34 steps of about 3.7 m, half of
            // each painted.
            var count = (int)(MathF.Tau * radius / (2 * dash));
            for (var i = 0; i < count; i++)
            {
                Vector3 On(float k, float r) =>
                    junction.Centre + new Vector3(MathF.Cos(k * MathF.Tau / count) * r, 0, MathF.Sin(k * MathF.Tau / count) * r);
                RoadMarkings.Quad(
                    mesh,
                    "Marking",
                    On(i, radius - half),
                    On(i, radius + half),
                    On(i + .5f, radius + half),
                    On(i + .5f, radius - half)
                );
            }
        }
    }

    /// <summary>Dots that lead through a wide junction, beside the path that traffic really takes.</summary>
    private static void Guide(MeshBuilder mesh, TurnLane turn)
    {
        if (turn.Direction != TurnDirection.Left || turn.Length < 42)
            return;
        // Six metres stay free at both ends. A turn of 42 m gets 13 dots, from 6 m to 34.8 m.
        for (var s = 6f; s < turn.Length - 6; s += 2.4f)
        {
            // The direction is taken near the middle of the .7 m dot, so that the straight piece
            // fits the curve.
            Vector3 way = turn.Curve.DirectionAt(s + .3f),
                right = Ground.Right(way),
                from = turn.Curve.At(s) + right * 1.65f,
                to = from + way * .7f;
            RoadMarkings.Quad(mesh, "Marking", from - right * .05f, to - right * .05f, to + right * .05f, from + right * .05f);
        }
    }

    /// <summary>Crossings away from junctions, and the warning before a railway.</summary>
    public static void Crossings(MeshBuilder mesh, RoadShape road, IEnumerable<RailCrossing> railways)
    {
        foreach (var share in road.Road.Crossings)
        {
            var at = share * road.Length;
            // The stripe is placed by its middle, hence the .28. The limit of .6 before the far
            // kerb keeps the last .56 m bar on the road.
            for (var x = road.Kerb(-1) + .45f; x < road.Kerb(1) - .6f; x += 1.05f)
                RoadMarkings.Stripe(mesh, road, x + .28f, at - 1.7f, at + 1.7f, .56f);
            // Lanes right of the middle run forwards and those on the left backwards, so the
            // side's sign puts the teeth before the crossing for each, with tips towards the
            // arriving driver.
            foreach (var side in new[] { -1, 1 })
                for (var x = .6f; x < MathF.Abs(road.Kerb(side)) - road.Kind.Margin; x += .75f)
                    Triangle(
                        mesh,
                        road.Place(at - side * 2.6f, side * x),
                        road.Place(at - side * 3.2f, side * (x + .25f)),
                        road.Place(at - side * 2.6f, side * (x + .5f))
                    );
        }
        foreach (var crossing in railways.Where(crossing => crossing.Road == road.Section))
        foreach (var side in new[] { -1, 1 })
        {
            // For a railway at 100 m, forward traffic gets its stop line at 96 m and the warning
            // cross around 85 m; the other side gets 104 m and 115 m.
            float middle = side * (road.Kind.Median / 2 + road.Kind.LaneWidth / 2),
                stop = crossing.At - side * 4;
            RoadMarkings.Stripe(mesh, road, middle, stop - .25f, stop + .25f, road.Kind.LaneWidth - .3f);
            var sign = crossing.At - side * 15;
            for (var way = -1; way <= 1; way += 2)
                RoadMarkings.Quad(
                    mesh,
                    "Marking",
                    road.Place(sign - 2.2f, middle + way * 1.1f - .12f),
                    road.Place(sign + 2.2f, middle - way * 1.1f - .12f),
                    road.Place(sign + 2.2f, middle - way * 1.1f + .12f),
                    road.Place(sign - 2.2f, middle + way * 1.1f + .12f)
                );
        }
    }

    private static void Crossing(MeshBuilder mesh, Mouth mouth, bool isBusy, bool isCobbled)
    {
        const float near = -.95f,
            far = -3.75f;
        // Quiet or cobbled crossings get two thin lines across the road. They enclose the same
        // strip, from -3.75 to -.95, that the broad bars fill otherwise.
        if (!isBusy || isCobbled)
        {
            foreach (var at in new[] { near, far + .3f })
                Bar(mesh, mouth, at - .3f, at, -mouth.Left + .1f, mouth.Right - .1f);
            return;
        }
        var width = mouth.Left + mouth.Right - .8f;
        // Rounded down, so bars never stand closer than 1.05 m. A width of 7.2 m gives 6 bars, one
        // every 1.2 m.
        var bars = (int)(width / 1.05f);
        for (var i = 0; i < bars; i++)
        {
            var x = -mouth.Left + .4f + (i + .22f) * width / bars;
            Bar(mesh, mouth, far, near, x, x + .56f);
        }
    }

    /// <summary>
    /// The corners are passed on unsorted, so callers give the smaller distance and the smaller
    /// offset first.
    /// </summary>
    private static void Bar(MeshBuilder mesh, Mouth mouth, float near, float far, float left, float right) =>
        RoadMarkings.Quad(mesh, "Marking", mouth.Place(near, left), mouth.Place(far, left), mouth.Place(far, right), mouth.Place(near, right));

    private static void Tooth(MeshBuilder mesh, Mouth mouth, float x) =>
        Triangle(mesh, mouth.Place(-.1f, x), mouth.Place(.55f, x + .25f), mouth.Place(-.1f, x + .5f));

    /// <summary>The ways on that this lane really has. Into a roundabout all lanes turn right: there the arrow shows where they lead out.</summary>
    private static void Arrow(MeshBuilder mesh, Mouth mouth, Lane lane, float at)
    {
        // A single way on into a ring lane says nothing of the exits, so they follow from that
        // lane's neighbours: one with a lane on its left serves only the right, one with a lane
        // just on its right serves the rest, and a lone one serves all three.
        HashSet<TurnDirection> ways = lane.Next is [TurnLane { To: { Ring: not null } ring }]
            ? ring switch
            {
                { Left: not null } => [TurnDirection.Right],
                { Right: not null } => [TurnDirection.Straight, TurnDirection.Left],
                _ => [TurnDirection.Right, TurnDirection.Straight, TurnDirection.Left],
            }
            : [.. lane.Next.OfType<TurnLane>().Select(turn => turn.Direction)];
        // Drivers come towards the junction, so the tip points to smaller distances and their left is our right.
        var x = -(mouth.Road.Kind.Median / 2 + (mouth.Arm.Incoming.Count - lane.Index - .5f) * mouth.Road.Kind.LaneWidth);
        void Part(Vector2 a, Vector2 b, Vector2 c) => Triangle(mesh, mouth.Place(a.Y, x + a.X), mouth.Place(b.Y, x + b.X), mouth.Place(c.Y, x + c.X));
        var isStraight = ways.Contains(TurnDirection.Straight);
        // The shaft runs up under the straight tip, or stops at the side branch where there is no
        // such tip.
        Bar(mesh, mouth, at + (isStraight ? 1.4f : 2.55f), at + 4.4f, x - .08f, x + .08f);
        if (isStraight)
            Part(new(0, at), new(-.34f, at + 1.5f), new(.34f, at + 1.5f));
        foreach (var side in new[] { ways.Contains(TurnDirection.Left) ? 1 : 0, ways.Contains(TurnDirection.Right) ? -1 : 0 })
        {
            if (side == 0)
                continue;
            // Min and Max keep the left end below the right one, whichever way the branch points.
            Bar(mesh, mouth, at + 2.55f, at + 2.75f, x + MathF.Min(0, side * .55f), x + MathF.Max(0, side * .55f));
            if (side > 0)
                Part(new(.55f, at + 2.2f), new(.55f, at + 3.1f), new(1.05f, at + 2.65f));
            else
                Part(new(-.55f, at + 3.1f), new(-.55f, at + 2.2f), new(-1.05f, at + 2.65f));
        }
    }

    private static void Triangle(MeshBuilder mesh, Vector3 a, Vector3 b, Vector3 c)
    {
        var up = new Vector3(0, RoadMarkings.Lift, 0);
        // The corners come in either order, since callers mirror shapes from side to side;
        // swapping two where the normal points down makes the face look up.
        if (Vector3.Cross(b - a, c - a).Y < 0)
            (b, c) = (c, b);
        mesh.Triangle("Marking", a + up, b + up, c + up);
    }
}
