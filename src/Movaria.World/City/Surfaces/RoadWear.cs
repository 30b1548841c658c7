/*
 * Spreads wear over roads and junctions as quads just above the asphalt. For a road, Build lays
 * bands along lanes and gutters, then joints, random things and drains; for a junction it follows
 * the lanes that cross it. Band, Across, Lay and Piece turn metres into corners and picture
 * coordinates, and the private Quad writes these to the part "RoadWear". Patch goes through
 * RoadMarkings.Quad instead and colours by the mesh's tint. Dice are seeded from section and slot,
 * or from the junction's centre, so the order of throws is part of the result.
 */
using Movaria.City.Plan;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Surfaces;

/// <summary>Years of traffic and weather: oil and wheel tracks in every lane, dirty gutters with drains, and every few metres a crack, a patch or a cover.</summary>
public static class RoadWear
{
    /// <summary>Strips of the picture that has them all; each is a metre wide and four long.</summary>
    private enum Strip
    {
        /// <summary>
        /// The order is that of the picture: Quad takes value / 4 as the strip's left edge in u, so
        /// Gutter covers .5 to .75.
        /// </summary>
        Crack,
        Lane,
        Gutter,
        Things,
    }

    /// <summary>A place so many metres along a lane, and to the right of its middle.</summary>
    private delegate Vector3 Way(float along, float right);

    /// <summary>Quarters of the last strip.</summary>
    private enum Thing
    {
        /// <summary>
        /// Lay takes value / 4 as the start in v, so Hatch covers .5 to .75 of the strip's length.
        /// </summary>
        Manhole,
        Drain,
        Hatch,
        Blot,
    }

    private const float Spacing = 6.5f,
        Drains = 26,
        GutterWidth = .75f,
        LaneWear = 2.6f,
        JointSpacing = 6;

    /// <param name="from">Metres along the road. However it is cut into pieces, the same things lie on it.</param>
    public static void Build(MeshBuilder mesh, RoadShape road, float from, float to)
    {
        var k = road.Kind;
        if (road.Road.Cobbled || k.Paving is Paving.Gravel or Paving.Dirt)
            return;
        foreach (var (count, side) in new[] { (road.Section.Forward.Count, 1), (road.Section.Backward.Count, -1) })
            for (var lane = 0; lane < count; lane++)
                Band(mesh, road, Strip.Lane, side * (k.Median / 2 + (lane + .5f) * k.LaneWidth), LaneWear, from, to);
        // The right gutter is mirrored so that the same edge of the strip meets the kerb on both
        // sides.
        if (road.IsStreet)
            foreach (var side in new[] { -1, 1 })
                Band(mesh, road, Strip.Gutter, road.Kerb(side) - side * GutterWidth / 2, GutterWidth, from, to, isMirrored: side > 0);
        // Joints fall on multiples of 6 m from the road's start, not from the piece's. One right
        // at a cut belongs to the later piece alone, as s must stay below to.
        if (k.Paving == Paving.Concrete)
            for (var s = MathF.Ceiling(from / JointSpacing) * JointSpacing; s < to; s += JointSpacing)
                Across(mesh, road, s, .35f);

        // A slot belongs to the piece that holds its start, and its dice depend on section and
        // slot alone. With a cut at 20 m, slots 0 to 3 (19.5 m) fall before it and slot 4 (26 m)
        // after.
        for (var slot = (int)MathF.Ceiling(from / Spacing); slot * Spacing < to; slot++)
        {
            var dice = new Dice(road.Section.Number * 7919 + slot * 31 + 3);
            var at = slot * Spacing + dice.Between(0, Spacing * .6f);
            // Measured on the whole road, not the piece. The 9 m at the end leave room for the
            // longest patch, 6.5 m; One cuts longer cracks at the road's end.
            if (at > 3 && at < road.Length - 9 && k.Style != RoadStyle.Circuit)
                One(mesh, road, at, ref dice);
        }
        // From the road's start the drains come at 5, 31 and 57 m and so on, one at each kerb.
        if (road.IsStreet)
            for (var s = MathF.Ceiling(from / Drains) * Drains + 5; s < to - 3; s += Drains)
                foreach (var side in new[] { -1, 1 })
                    Lay(mesh, road.OnAsphalt, Thing.Drain, s, road.Kerb(side) - side * .32f, .62f);
    }

    /// <summary>The same wherever traffic crosses a junction, and a few patches, cracks and covers in its way.</summary>
    public static void Build(MeshBuilder mesh, JunctionShape junction)
    {
        var main = junction.MainRoad;
        if (main.Road.Cobbled || main.Kind.Paving is Paving.Gravel or Paving.Dirt || junction.Mouths.Length < 3)
            return;
        // One set of dice serves all lanes in turn, so another order of lanes, or one more throw,
        // changes everything after it.
        var dice = new Dice((int)junction.Centre.X * 31 + (int)junction.Centre.Z * 7);
        foreach (var lane in LanesAcross(junction))
        {
            Vector3 On(float s, float x) => lane.Curve.At(s) + Ground.Right(lane.Curve.DirectionAt(s)) * x;
            // The tracks of turning cars spread out from one lane. Together they mustn't be darker than the lane.
            var isTurn = lane is TurnLane { Direction: not TurnDirection.Straight } && !junction.IsRoundabout;
            // Strength is set at the ends of steps, so a turn needs at least two: they give .15,
            // .6, .15, where a single one would stay at .15 throughout.
            var steps = Math.Max(2, (int)(lane.Length / (isTurn || junction.IsRoundabout ? 4 : 12)));
            for (var i = 0; i < steps; i++)
            {
                float a = lane.Length * i / steps,
                    b = lane.Length * (i + 1) / steps;
                Piece(mesh, On, Strip.Lane, 0, LaneWear, a, b, (StrengthAt(i), StrengthAt(i + 1)));
            }
            // Past 9 m whatever is left fits on the lane: a crack starts no earlier than 2.25 - 2
            // = .25 m, and a patch ends by about 5.4 + 3 = 8.4 m.
            if (lane.Length > 9 && dice.Chance(.45f))
                Leave(On, lane.Length * dice.Between(.25f, .6f), dice.Between(-1.2f, 1.2f));

            float StrengthAt(int i) => isTurn ? .15f + .45f * MathF.Sin(MathF.PI * i / steps) : .8f;
        }

        void Leave(Way way, float at, float x)
        {
            switch (dice.Next())
            {
                case < .3f:
                    Patch(mesh, way, x - dice.Between(.6f, 1.2f), x + dice.Between(.6f, 1.2f), at, at + dice.Between(1.2f, 3), ToneOf(main, .58f));
                    break;
                case < .6f:
                    Piece(mesh, way, Strip.Crack, x, 1.1f, at - 2, at + 2, (1, 1));
                    break;
                default:
                    Lay(mesh, way, main.IsStreet ? Thing.Manhole : Thing.Blot, at, x, .82f);
                    break;
            }
        }
    }

    /// <summary>All that lead from the stop lines to the roads behind, in a roundabout also those of its ring.</summary>
    private static HashSet<Lane> LanesAcross(JunctionShape junction)
    {
        var found = new HashSet<Lane>();
        var open = new Stack<Lane>(junction.Mouths.SelectMany(mouth => mouth.Arm.Incoming));
        // The incoming lanes are only starting points. Roads other than the ring are neither taken
        // nor followed, and Add is false for a lane already found, which ends the walk round a
        // ring.
        while (open.TryPop(out var lane))
            foreach (var next in lane.Next)
                if ((next is TurnLane || next.Road?.Kind.Style == RoadStyle.Ring) && found.Add(next))
                    open.Push(next);
        return found;
    }

    private static void One(MeshBuilder mesh, RoadShape road, float at, ref Dice dice)
    {
        float left = road.Kerb(-1) + 1.2f,
            right = road.Kerb(1) - 1.2f,
            x = dice.Between(left, right);
        // The bounds add up, so a case's share is the gap to the one before: a patch has .42 to
        // .64, or .22. Moving one bound changes two shares.
        switch (dice.Next())
        {
            case < .28f:
                Band(mesh, road, Strip.Crack, x, 1.1f, at, MathF.Min(at + dice.Between(5, 14), road.Length), dice.Chance(.5f));
                break;
            case < .42f:
                Across(mesh, road, at, 1);
                break;
            case < .64f:
                float half = dice.Between(.65f, 1.4f),
                    length = dice.Between(1.2f, 6.5f);
                Patch(
                    mesh,
                    road.OnAsphalt,
                    MathF.Max(x - half, road.Kerb(-1) + .1f),
                    MathF.Min(x + half, road.Kerb(1) - .1f),
                    at,
                    at + length,
                    ToneOf(road, dice.Chance(.7f) ? .58f : 1.45f)
                );
                break;
            case < .80f:
                Lay(mesh, road.OnAsphalt, road.IsStreet ? Thing.Manhole : Thing.Blot, at, x, .82f);
                break;
            case < .88f:
                Lay(mesh, road.OnAsphalt, road.IsStreet ? Thing.Hatch : Thing.Blot, at, x, .7f);
                break;
            default:
                Lay(mesh, road.OnAsphalt, Thing.Blot, at, x, dice.Between(.8f, 1.7f));
                break;
        }
    }

    /// <summary>New asphalt over a trench, sealed with tar at its edges.</summary>
    private static void Patch(MeshBuilder mesh, Way way, float left, float right, float from, float to, float tone)
    {
        const float seam = .045f;
        // The tint stays on the mesh until it is set again. Leaving before the reset to One below
        // would colour whatever is built next.
        mesh.Tint = new Vector3(tone);
        Rectangle(left, right, from, to);
        mesh.Tint = new Vector3(.16f);
        Rectangle(left - seam, left, from, to);
        Rectangle(right, right + seam, from, to);
        // The seams at the ends reach over the corners while those at the sides stop at from and
        // to, so the four meet without overlapping.
        Rectangle(left - seam, right + seam, from - seam, from);
        Rectangle(left - seam, right + seam, to, to + seam);
        mesh.Tint = Vector3.One;

        void Rectangle(float x0, float x1, float from, float to) =>
            RoadMarkings.Quad(mesh, "AsphaltPatch", way(from, x0), way(to, x0), way(to, x1), way(from, x1));
    }

    /// <summary>In the tones of the carriageway's own materials.</summary>
    private static float ToneOf(RoadShape road, float tone) =>
        road.Kind.Paving == Paving.Concrete ? 2.6f + .5f * tone
        : road.Kind.Style == RoadStyle.Residential ? tone
        : .9f * tone;

    private static void Band(MeshBuilder mesh, RoadShape road, Strip strip, float x, float width, float from, float to, bool isMirrored = false)
    {
        // Cracks taper off at both ends. Oil and dirt vary in strength along the road.
        var longest = strip == Strip.Crack ? (to - from) / 2 : 13;
        // Half its length at most per piece gives a crack a joint between its ends, so that 10 m
        // run 0, 1, 0. In one piece it would be 0 at both ends and vanish.
        foreach (var (a, b) in road.Pieces(from, to, longest))
            Piece(mesh, road.OnAsphalt, strip, x, width, a, b, (StrengthAt(a), StrengthAt(b)), isMirrored);

        // Other strips vary between .44 and 1. The value hangs on the place along the road, so two
        // pieces agree where they meet; x and the section's number keep neighbouring lanes and
        // roads from varying in step.
        float StrengthAt(float s) =>
            strip == Strip.Crack
                ? s <= from || s >= to
                    ? 0
                    : 1
                : .72f + .28f * MathF.Sin(s * .23f + x) * MathF.Sin(s * .071f + road.Section.Number);
    }

    private static void Piece(
        MeshBuilder mesh,
        Way way,
        Strip strip,
        float x,
        float width,
        float from,
        float to,
        (float A, float B) strength,
        bool isMirrored = false
    )
    {
        float left = x - width / 2,
            right = x + width / 2;
        // The picture repeats every four metres, counted from the start of the way: 8 to 12 m is v
        // 2 to 3, and the next piece carries on at 3.
        Quad(mesh, way(from, left), way(to, left), way(to, right), way(from, right), strip, (from / 4, to / 4), strength, isMirrored);
    }

    /// <summary>A seam from kerb to kerb.</summary>
    private static void Across(MeshBuilder mesh, RoadShape road, float at, float width)
    {
        float left = road.Kerb(-1),
            right = road.Kerb(1);
        // Turned by a quarter: a to b, the strip's length, runs from kerb to kerb, while the
        // corners wind as in Piece. Kerbs at -5 and 5 span 2.5 in v.
        Quad(
            mesh,
            road.OnAsphalt(at + width / 2, left),
            road.OnAsphalt(at + width / 2, right),
            road.OnAsphalt(at - width / 2, right),
            road.OnAsphalt(at - width / 2, left),
            Strip.Crack,
            (at + left / 4, at + right / 4),
            (1, 1)
        );
    }

    private static void Lay(MeshBuilder mesh, Way way, Thing thing, float at, float x, float size) =>
        Quad(
            mesh,
            way(at - size / 2, x - size / 2),
            way(at + size / 2, x - size / 2),
            way(at + size / 2, x + size / 2),
            way(at - size / 2, x + size / 2),
            Strip.Things,
            ((int)thing / 4f, ((int)thing + 1) / 4f),
            (1, 1)
        );

    /// <summary>From a to b runs the strip's length, from a to d its width.</summary>
    private static void Quad(
        MeshBuilder mesh,
        Vector3 a,
        Vector3 b,
        Vector3 c,
        Vector3 d,
        Strip strip,
        (float A, float B) v,
        (float A, float B) strength,
        bool isMirrored = false
    )
    {
        float u0 = (int)strip / 4f,
            u1 = u0 + .25f;
        if (isMirrored)
            (u0, u1) = (u1, u0);
        // Only the first index is kept. The others are counted up from it, so the four vertices
        // must be added in this order with none in between.
        int first = At(a, u0, v.A, strength.A);
        At(b, u0, v.B, strength.B);
        At(c, u1, v.B, strength.B);
        At(d, u1, v.A, strength.A);
        mesh.Mesh.Part("RoadWear").Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);

        int At(Vector3 p, float u, float v, float strength) =>
            mesh.Vertex(p + new Vector3(0, RoadMarkings.Lift, 0), Vector3.UnitY, new(u, v), strength);
    }
}
