/*
 * Builds motorways piece by piece, a piece being the stretch between two neighbouring stations,
 * into separate meshes for ground, solid parts and paint. Build lays the asphalt, lets Side add
 * barrier and wall, closes high decks from below, sets pillars and calls Marks. Fork and its own
 * Marks do the same work for the area where roads part, without needing an instance. The
 * constructor samples the plan's roads once, and IsCovered searches those samples to leave out
 * barriers and lines where carriageways merge.
 */
using System.Runtime.CompilerServices;
using Movaria.City.Plan;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Surfaces;

/// <summary>Motorway carriageways and ramps on their decks, with barriers, pillars and paint.</summary>
internal sealed class MotorwaySurface(CityPlan plan)
{
    /// <summary>
    /// The asphalt reaches this far beyond each kerb, so that the barrier has ground to stand on.
    /// </summary>
    public const float BarrierWidth = .34f;

    private const float Slab = 1.1f,
        BarrierHeight = .9f,
        LowDeck = 3.2f;

    /// <summary>
    /// Middle and direction at each station, worked out once because IsCovered goes through them
    /// for every place it is asked about.
    /// </summary>
    private readonly (RoadShape Road, (Vector3 At, Vector2 Direction)[] Spots)[] _motorways =
    [
        .. plan
            .Roads.Where(road => road.IsMotorway)
            .Select(road => (road, road.Stations.Select(s => (road.Place(s, 0), road.Direction(s))).ToArray())),
    ];
    private readonly RoadShape[] _streets = [.. plan.Roads.Where(road => !road.IsMotorway)];

    /// <summary>Ends of ramps at a street.</summary>
    private readonly HashSet<(RoadSection Ramp, bool IsStart)> _mouths =
    [
        .. plan
            .Network.Junctions.Where(junction => junction.Arms.Exists(arm => !arm.Road.Kind.IsMotorway))
            .SelectMany(junction => junction.Arms, (_, arm) => (arm.Road, arm.Leaves)),
    ];

    /// <param name="first">First station of the piece to build, so that a long road can be shared out.</param>
    public void Build(MeshBuilder ground, MeshBuilder solid, MeshBuilder marks, RoadShape road, int first, int last)
    {
        float left = road.Kerb(-1) - BarrierWidth,
            right = road.Kerb(1) + BarrierWidth;
        var isHighway = road.Kind.Style == RoadStyle.Highway;
        // The last station is not included as a start, since each piece also reads the one after
        // it: a whole road runs from 0 to its number of stations less one.
        for (var i = first; i < last; i++)
        {
            float a = road.Stations[i],
                b = road.Stations[i + 1];
            // Both ends must pass the tunnel test, so a piece that is only partly inside keeps the
            // open-air asphalt.
            var paving = road.IsInTunnel(a, margin: -8) && road.IsInTunnel(b, margin: -8) ? "AsphaltCovered" : "Asphalt";
            ground.Quad(paving, road.Place(a, left), road.Place(b, left), road.Place(b, right), road.Place(a, right));
            foreach (var side in new[] { -1, 1 })
                Side(solid, road, i, side);
            // Only a piece with both ends above this height shows an underside; lower ones are
            // closed by the walls that Side draws down into the ground.
            if (MathF.Min(road.Place(a, 0).Y, road.Place(b, 0).Y) > LowDeck)
            {
                var down = new Vector3(0, -Slab, 0);
                // The corners run the other way round from the asphalt's, so that this face looks
                // down.
                solid.Quad(
                    "Concrete",
                    road.Place(b, left) + down,
                    road.Place(a, left) + down,
                    road.Place(a, right) + down,
                    road.Place(b, right) + down
                );
                // Counted by the road's own index, not from the first piece, so pillars stay put
                // however the road is shared out: under pieces 1, 4, 7 of a highway and 1, 5, 9 of
                // other roads.
                if (i % (isHighway ? 3 : 4) == 1)
                    Pillar(solid, road, (a + b) / 2);
            }
            Marks(marks, road, a, b, i);
        }
    }

    public static void Fork(MeshBuilder ground, MeshBuilder solid, ForkShape fork)
    {
        var heading = Ground.Flat(fork.Heading);
        Vector3 right = new Vector3(heading.Y, 0, -heading.X) * BarrierWidth,
            down = new(0, -Slab, 0);
        // The edge points are moved out by a barrier's width, to match the width of the roads that
        // Build lays.
        Vector3 a = fork.In.Left - right,
            b = fork.Out.Left - right,
            c = fork.Out.Right + right,
            d = fork.In.Right + right;
        ground.Quad("Asphalt", a, b, c, d);
        // The roads' ends are not quite in line: a second sheet under the joints keeps wheels out of the cracks.
        Vector3 lap = fork.Heading * .5f,
            under = new(0, -.03f, 0);
        ground.Quad("Asphalt", a - lap + under, b + lap + under, c + lap + under, d - lap + under);
        solid.Quad("Concrete", b + down, a + down, d + down, c + down);
        solid.Quad("Concrete", d + down, d, c, c + down);
        solid.Quad("Concrete", b + down, b, a, a + down);
        // The walls stand on the edge points themselves, not on the widened corners.
        Wall(fork.In.Left, fork.Out.Left);
        Wall(fork.In.Right, fork.Out.Right);
        void Wall(Vector3 from, Vector3 to)
        {
            var frame = new Frame(from, Vector2.Normalize(Ground.Flat(to - from)));
            solid.Box(
                "Concrete",
                frame,
                new Vector3(-BarrierWidth * .5f, 0, 0),
                new Vector3(BarrierWidth * .5f, BarrierHeight, Vector3.Distance(from, to))
            );
        }
    }

    /// <summary>True where another motorway's surface covers the place: there are no barriers or edge lines at a merge.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool IsCovered(RoadShape road, Vector3 p, float margin)
    {
        foreach (var (other, spots) in _motorways)
        {
            if (other == road)
                continue;
            float left = other.Kerb(-1) - margin,
                right = other.Kerb(1) + margin;
            foreach (var (q, d) in spots)
            {
                // The height limit keeps a road that passes over or under from counting as a
                // merge. The distance limit, about 22 m, drops far samples before the dearer test.
                if (MathF.Abs(q.Y - p.Y) > 1.4f || Vector3.DistanceSquared(p, q) > 500)
                    continue;
                var offset = new Vector2(p.X - q.X, p.Z - q.Z);
                // A sample speaks for 5.5 m of road ahead and behind, so stations must lie no more
                // than 11 m apart for the cover to have no gaps. Here x is the offset across the
                // other road, measured against its widened kerbs.
                if (MathF.Abs(Vector2.Dot(offset, d)) < 5.5f && -Ground.Cross(d, offset) is var x && x > left && x < right)
                    return true;
            }
        }
        return false;
    }

    private void Side(MeshBuilder solid, RoadShape road, int i, int side)
    {
        var edge = road.Kerb(side) + side * BarrierWidth / 2;
        // Pieces before the start and after the end count as merges too, which gives a barrier its
        // blunt end where the road stops.
        bool IsMerge(int k) =>
            k < 0 || k + 1 >= road.Stations.Length || IsCovered(road, road.Place((road.Stations[k] + road.Stations[k + 1]) / 2, edge), .2f);
        bool IsOpen(int k) => IsMerge(k) || IsAtStreet(road, k);
        // At a merge neither barrier nor wall is built, as either would stand in the other
        // carriageway. At a street only the barrier is left out and the wall stays.
        if (IsMerge(i))
            return;
        float a = road.Stations[i],
            b = road.Stations[i + 1];
        if (!IsAtStreet(road, i))
            Barrier(solid, road, a, b, edge, IsOpen(i - 1), IsOpen(i + 1));
        // Low parts stand on walls.
        Vector3 from = road.Place(a, edge + side * BarrierWidth / 2),
            to = road.Place(b, edge + side * BarrierWidth / 2);
        // Gives the wall's foot. An edge at 3 m goes down to -.3, one at -.1 to -.6, and one at 5
        // m only to 3.9, the depth of the slab. The limit lies .6 above that of the underside, so
        // heights between the two get both.
        static Vector3 Low(Vector3 p) => p with { Y = p.Y < LowDeck + .6f ? MathF.Min(-.3f, p.Y - .5f) : p.Y - Slab };
        // The order is mirrored so that the wall faces away from the road on either side.
        if (side < 0)
            solid.Quad("Concrete", Low(to), to, from, Low(from));
        else
            solid.Quad("Concrete", Low(from), from, to, Low(to));
    }

    /// <summary>The piece next to the junction has no barriers: a bus that turns there swings over the edge.</summary>
    private bool IsAtStreet(RoadShape road, int piece) =>
        (piece == 0 && _mouths.Contains((road.Section, true))) || (piece + 2 == road.Stations.Length && _mouths.Contains((road.Section, false)));

    /// <summary>
    /// Draws one piece of barrier around the middle line x by pulling the profile from a to b. The
    /// two flags close an end where the neighbouring piece has no barrier; elsewhere the ends stay
    /// open, as the next piece joins on.
    /// </summary>
    private static void Barrier(MeshBuilder solid, RoadShape road, float a, float b, float x, bool startsHere, bool endsHere)
    {
        // The stepped section that guides a wheel back to the lane.
        const float w = BarrierWidth;
        (float X, float Y)[] profile =
        [
            (-w * .8f, 0),
            (-w * .8f, .08f),
            (-w * .45f, .32f),
            (-w * .28f, BarrierHeight),
            (w * .28f, BarrierHeight),
            (w * .45f, .32f),
            (w * .8f, .08f),
            (w * .8f, 0),
        ];
        for (var i = 0; i + 1 < profile.Length; i++)
        {
            var (p, q) = (profile[i], profile[i + 1]);
            Vector3 up = new(0, p.Y, 0),
                next = new(0, q.Y, 0);
            solid.Quad(
                "Concrete",
                road.Place(a, x + p.X) + up,
                road.Place(b, x + p.X) + up,
                road.Place(b, x + q.X) + next,
                road.Place(a, x + q.X) + next
            );
        }
        for (var i = 0; i < 3; i++) // blunt ends, built from the section's layers
        {
            // The first three steps climb the left flank from foot to top, and x - p.X mirrors
            // them to the right. The profile must therefore stay symmetrical, with three steps on
            // each flank.
            var (p, q) = (profile[i], profile[i + 1]);
            Vector3 low = new(0, p.Y, 0),
                high = new(0, q.Y, 0);
            if (startsHere)
                solid.Quad(
                    "Concrete",
                    road.Place(a, x + p.X) + low,
                    road.Place(a, x + q.X) + high,
                    road.Place(a, x - q.X) + high,
                    road.Place(a, x - p.X) + low
                );
            if (endsHere)
                solid.Quad(
                    "Concrete",
                    road.Place(b, x - p.X) + low,
                    road.Place(b, x - q.X) + high,
                    road.Place(b, x + q.X) + high,
                    road.Place(b, x + p.X) + low
                );
        }
    }

    /// <summary>
    /// Puts one support under the deck at s, or none if something is in the way; it is not moved to
    /// another place.
    /// </summary>
    private void Pillar(MeshBuilder solid, RoadShape road, float s)
    {
        float left = road.Kerb(-1),
            right = road.Kerb(1);
        var middle = road.Place(s, (left + right) / 2);
        var flat = Ground.Flat(middle);
        // The span is given as shares of the road's length, so .4 and .6 on a 200 m road keep 80 m
        // to 120 m free of pillars.
        if (road.Road.Span is { } span && s > span[0] * road.Length && s < span[1] * road.Length)
            return;
        // The circle is a cheap first test. No point of a street is farther than half its length
        // from its middle, so this rules out only places more than 30 m from the axis, and the
        // costlier projection runs for the rest.
        foreach (var street in _streets)
            if (
                Vector2.Distance(flat, Ground.Flat(street.Axis.At(street.Length / 2))) < street.Length / 2 + 30
                && street.Axis.Project(middle).Offset < street.Back(1) + 3.5f
            )
                return;
        if (plan.IsByTrack(flat, 7))
            return;
        // The frame lies at height 0, so the heights below are absolute, and feet at -6 or -1 are
        // below that level.
        var frame = new Frame(middle with { Y = 0 }, road.Direction(s));
        float top = middle.Y - Slab,
            half = (right - left) / 2;
        if (road.Kind.Style == RoadStyle.Highway)
        {
            // Two columns carry a crossbeam. They end .05 m inside it, so no gap shows at the
            // joint.
            foreach (var x in new[] { -half * .5f, half * .5f })
                solid.Tube("Concrete", frame.At(x, -6, 0), frame.At(x, top - 1, 0), .75f, .75f, 12, cap: false);
            solid.Box("Concrete", frame, new Vector3(-half * .92f, top - 1.05f, -.85f), new Vector3(half * .92f, top, .85f), bottom: true);
        }
        else
            solid.Tube("Concrete", frame.At(0, -1, 0), frame.At(0, top, 0), .7f, .9f, 12, cap: false);
    }

    /// <summary>
    /// Paints one piece. Offsets count from the carriageway's left edge at 0, with the lanes to the
    /// right of it; the index decides which pieces carry lane dashes.
    /// </summary>
    public void Marks(MeshBuilder marks, RoadShape road, float a, float b, int index)
    {
        var k = road.Kind;
        var lanes = road.Section.Forward.Count;
        RoadWear.Build(marks, road, a, b);
        // The place tested lies just outside the line, so the line goes only where another
        // carriageway joins on that side.
        if (!IsCovered(road, road.Place((a + b) / 2, -.2f), 0))
            RoadMarkings.Stripe(marks, road, -.12f, a, b, .16f, plan.Map.Signs != SignCustom.European ? "MarkingYellow" : "Marking");
        var edge = lanes * k.LaneWidth + .12f;
        if (!IsCovered(road, road.Place((a + b) / 2, edge + .4f), 0))
            RoadMarkings.Stripe(marks, road, edge, a, b, .16f);
        else if (k.Style == RoadStyle.Highway)
            BroadDashes(edge); // a ramp lies beside it
        for (var lane = 1; lane < lanes; lane++)
        {
            // The lane at the edge only joins an entry with the next exit: short, broad dashes say so.
            var isExtra = k.IsOpen ? lane == lanes - 1 && road.Section.Forward[0].LeadsOff : lanes > 2 && lane == lanes - 1;
            // With three lanes on a road that is not open, the border at 1 gets normal dashes and
            // the one at 2 the broad ones. Normal dashes come only on even pieces, which leaves
            // the gaps.
            if (isExtra)
                BroadDashes(lane * k.LaneWidth);
            else if (index % 2 == 0)
                RoadMarkings.Stripe(marks, road, lane * k.LaneWidth, a, a + 4.5f, .15f);
        }

        void BroadDashes(float right)
        {
            // Two to a piece, at its start and its middle: one from 0 to 10 m has them at 0 and 5.
            foreach (var s in new[] { a, a + (b - a) / 2 })
                RoadMarkings.Stripe(marks, road, right, s, s + 1.6f, .28f);
        }
    }

    /// <summary>The same lines through a fork, between the lanes that go on. Short, broad dashes part them from a ramp's.</summary>
    public static void Marks(MeshBuilder marks, ForkShape fork)
    {
        var hasRamp = fork.Turns.Any(turn => turn.Direction != TurnDirection.Straight);
        foreach (var turn in fork.Turns.Where(turn => turn.Direction == TurnDirection.Straight))
        {
            var half = turn.From.Road!.Kind.LaneWidth / 2;
            // Each lane draws only the border on its left, so one shared by two lanes is painted
            // once. It needs a neighbour at both ends of the fork, or the line would lead into
            // nothing.
            if (turn is { From.Left: not null, To.Left: not null })
                Dashes(turn, -half, 18, 4.5f, .15f);
            // Only the rightmost lane has no neighbour on its right, so the ramp's border is drawn
            // just once.
            if (hasRamp && turn.From.Right is null)
                Dashes(turn, half, 4.5f, 1.6f, .28f);
        }

        void Dashes(TurnLane turn, float right, float spacing, float length, float width)
        {
            // Rounding fits whole steps into the turn: 50 m at a spacing of 18 gives 3 dashes,
            // 16.7 m apart. A turn shorter than half the spacing gets none.
            var count = MathF.Round(turn.Length / spacing);
            for (var i = 0; i < count; i++)
            {
                float from = turn.Length * i / count,
                    to = from + length;
                RoadMarkings.Quad(marks, "Marking", On(from, -width / 2), On(to, -width / 2), On(to, width / 2), On(from, width / 2));
            }

            // Offsets are taken square to the curve at each end of a dash, so the dashes follow
            // the bend although each one is straight.
            Vector3 On(float s, float x) => fork.OnAsphalt(turn.Curve.At(s) + Ground.Right(turn.Curve.DirectionAt(s)) * (right + x));
        }
    }
}
