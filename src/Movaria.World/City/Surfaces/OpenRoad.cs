/*
 * Builds the paving of open roads and whatever borders it, for roads, streets, junctions and
 * forks. Build walks a range of stations and sorts each segment into tunnel, deck or road on the
 * ground, and only the last kind goes on to run-off, verge, grass and rails on either side. The
 * Verges methods do the same job for edges given as lines, and Fork paves the place where roads
 * part. Median is tried before a plain verge wherever another carriageway may run alongside. The
 * helpers in the fields are made once from the plan and serve all calls.
 */
using Movaria.City.Blocks;
using Movaria.City.Circuits;
using Movaria.City.Landscape.Land;
using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.City.Surfaces;

/// <summary>Roads that lie on the land: paving, verges, guard rails, and a deck where they leave the ground.</summary>
internal sealed class OpenRoad(CityPlan plan, MotorwaySurface motorways, Medians medians)
{
    private readonly RunOff _runOff = new(plan.Map);
    private readonly PitLane? _pits = PitLane.Of(plan.Map);
    /// <summary>
    /// Null on a map without land. Then tunnels get no bank, verges no grass, villages no gardens,
    /// and the island of a roundabout is plain lawn.
    /// </summary>
    private readonly LandPaint? _paint = plan.Map.Land is { } land ? new LandPaint(land) : null;

    private const float Slab = 1.2f,
        Parapet = .95f,
        ParapetWidth = .35f,
        PierSpacing = 36;

    private readonly Verge _verge = new(plan);
    private readonly GuardRails _rails = new(plan, motorways, medians);

    /// <summary>
    /// Made once for the open forks, as Build needs the gores of the whole plan to clip a
    /// motorway's verges. Fork looks its own up by key, so it must be given an open fork.
    /// </summary>
    private readonly Dictionary<ForkShape, List<Gore>> _gores = plan
        .Forks.Where(fork => fork.IsOpen)
        .ToDictionary(fork => fork, fork => fork.Pairs.Select(pair => new Gore(plan, pair.Left, pair.Right)).ToList());

    public static string MaterialOf(Paving paving) =>
        paving switch
        {
            Paving.Fresh => "AsphaltFresh",
            Paving.Concrete => "Concrete",
            Paving.Gravel => "Path",
            Paving.Dirt => "Soil",
            _ => "Asphalt",
        };

    /// <param name="first">First station of the piece to build, so that a long road can be shared out.</param>
    public void Build(CityChunk chunk, RoadShape road, int first, int last)
    {
        var (ground, solid) = (chunk.GroundBuilder, chunk.SolidBuilder);
        float left = road.Kerb(-1),
            right = road.Kerb(1);
        // Segment i runs from station i to i + 1 and last itself is left out, so pieces 0 to 5 and
        // 5 to 10 meet at station 5 without building anything twice.
        for (var i = first; i < last; i++)
        {
            float a = road.Stations[i],
                b = road.Stations[i + 1];
            // Both ends must pass the stricter test with the margin of -8, so a segment at a mouth
            // keeps the road's usual paving.
            var paving = road.IsInTunnel(a, margin: -8) && road.IsInTunnel(b, margin: -8) ? "AsphaltCovered" : MaterialOf(road.Kind.Paving);
            ground.Quad(paving, road.Place(a, left), road.Place(b, left), road.Place(b, right), road.Place(a, right));
            // The middle of the segment decides, so one that straddles a mouth is built wholly as
            // tunnel or wholly as open road.
            if (road.IsInTunnel((a + b) / 2))
            {
                OpenTunnel.Build(chunk, road, a, b, medians);
                if (_paint is not null)
                    OpenTunnel.Fill(ground, _paint, road, a, b);
                continue;
            }
            // A raised segment has no land beside it: the deck brings its own parapets, and verge,
            // run-off and rails are passed over.
            if (plan.IsRaised(road, (a + b) / 2))
            {
                Deck(solid, road, a, b);
                _rails.BuildWings(chunk, road, i, -1);
                _rails.BuildWings(chunk, road, i, 1);
                continue;
            }
            foreach (var side in new[] { -1, 1 })
            {
                if (road.Kind.RunOff > 0)
                    _runOff.Build(ground, road, a, b, side);
                // Verge and rails begin behind the run-off. Where that is 0, the edge is the kerb.
                var edge = road.Kerb(side) + side * road.Kind.RunOff;
                var (from, to) = (a, b);
                // Each gore may cut a bit off the range, and the next one gets what is left. Gores
                // bring their own ground and rails, so building the full range here would cover
                // them twice.
                if (road.IsMotorway)
                    foreach (var gore in _gores.Values.SelectMany(gores => gores))
                        (from, to) = gore.Clip(road, side, (from, to));
                // Less than 5 cm left means a gore has this side, and the rails are skipped along
                // with the verge.
                if (to - from < .05f)
                    continue;
                // Where two carriageways run together there is nothing between them.
                if (!motorways.IsCovered(road, road.Place((from + to) / 2, edge + side * .6f), .3f))
                {
                    // Median draws as well as answers: when it returns true, the ground is already
                    // there and the verge must not follow. It is asked for motorways only.
                    if (
                        !road.IsMotorway
                        || !Median(ground, road.Place(from, edge), road.Place(to, edge), road.Outwards(from, side), road.Outwards(to, side), side)
                    )
                        _verge.Build(ground, road, (from, to), edge, side);
                    // Grass reaches out from the edge, so both ends and the middle are tested at
                    // its full reach. One paved point is enough to leave the whole segment bare.
                    var isOpen = !Array.Exists([from, (from + to) / 2, to], s => IsPaved(road, road.Place(s, edge + side * VergeGrass.Reach)));
                    isOpen &= !plan.Services.Any(lot => lot.Contains(Ground.Flat(road.Place((from + to) / 2, edge + side)), (to - from) / 2));
                    if (_paint is not null && isOpen && road.Kind.Style != RoadStyle.Circuit)
                        VergeGrass.Build(chunk.MarksBuilder, plan, _paint, road, from, to, side);
                }
                if (road.Kind.Edge == RoadEdge.Wall)
                    CatchFence.Build(solid, road, CircuitMarkings.Closed(road, i, i + 1), edge, side);
                else if (_rails.StandAt(road, (from + to) / 2, side))
                {
                    (from, to) = _pits?.Clip(road, side, (from, to)) ?? (from, to);
                    // The pit lane may have taken the whole range, and then no rail is left to
                    // build. The ground above was made before this cut, so it stays complete.
                    if (from < to)
                        GuardRails.Build(chunk, road, from, to, side);
                    _rails.BuildWings(chunk, road, i, side);
                }
            }
        }
    }

    /// <summary>Whether another motorway, or a place where one parts, lies there.</summary>
    private bool IsPaved(RoadShape road, Vector3 p) =>
        motorways.IsCovered(road, p, .3f)
        || _gores.Keys.Any(fork =>
            MathF.Abs(fork.Centre.Y - p.Y) < 2
            && Polygon.Contains([.. new[] { fork.In.Left, fork.In.Right, fork.Out.Right, fork.Out.Left }.Select(Ground.Flat)], Ground.Flat(p))
        );

    /// <summary>From the back of a town's last pavement down to the land, and the gardens there.</summary>
    public void Verges(CityChunk chunk, RoadShape street)
    {
        // A bridge has no land beside it to lead down to.
        if (street.Road.Bridge)
            return;
        foreach (var side in new[] { -1, 1 })
        {
            Verges(chunk.GroundBuilder, street.Edge(street.Back(side)), side, StreetSurface.KerbHeight);
            if (_paint is not null)
                VillageGardens.Dress(chunk, street, side, plan, _paint);
        }
    }

    public void Verges(MeshBuilder ground, ServiceLot lot) => _verge.Build(ground, lot);

    /// <summary>The island of a roundabout is a lawn in a town, and a piece of the land outside.</summary>
    public (string Material, Vector3 Tint) IslandOf(JunctionShape junction) =>
        _paint is not null && junction.MainRoad.Kind.IsOpen
            ? (_paint.Soil, _paint.TintAt(Ground.Flat(junction.Centre), junction.Centre.Y, 1))
            : ("Grass", Vector3.One);

    public void Verges(CityChunk chunk, JunctionShape junction)
    {
        var ground = chunk.GroundBuilder;
        for (var i = 0; i < junction.Corners.Length; i++)
        {
            // Where every road that meets here has run-off, the corner gets a strip of it too, and
            // verge and rail move out to its far edge. With mixed roads the verge starts right at
            // the corner's back.
            if (junction.Mouths.All(mouth => mouth.Road.Kind.RunOff > 0))
            {
                var outer = Outwards(junction.Corners[i].Kerb, junction.Mouths[i].Road.Kind.RunOff);
                _runOff.Build(ground, junction.Corners[i].Kerb, outer);
                Verges(ground, outer, 1, 0);
                if (junction.MainRoad.Kind.Edge == RoadEdge.GuardRail)
                    GuardRails.Build(chunk, outer);
                continue;
            }
            // Corner i lies between mouth i and the next one, and the last wraps round: of four
            // mouths, corner 3 lies between 3 and 0. The verge starts at kerb height only if both
            // are streets.
            var isPaved = junction.Mouths[i].Road.IsStreet && junction.Mouths[(i + 1) % junction.Mouths.Length].Road.IsStreet;
            Verges(ground, junction.Corners[i].Back, 1, isPaved ? StreetSurface.KerbHeight : 0);
        }
    }

    /// <summary>The same line so many metres farther to its right.</summary>
    private static List<Vector3> Outwards(List<Vector3> line, float metres) =>
        [.. line.Select((p, i) => p + Ground.Right(line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)]) * metres)];

    private void Verges(MeshBuilder ground, List<Vector3> edge, int side, float height)
    {
        var up = new Vector3(0, height, 0);
        Vector3? last = null;
        // Points closer than 10 cm are passed over, since so short a step gives no reliable
        // direction. The last direction is kept across them, so the corner is still filled.
        for (var i = 0; i + 1 < edge.Count; i++)
            if (Vector3.DistanceSquared(edge[i], edge[i + 1]) > .01f)
            {
                var outwards = Ground.Right(edge[i + 1] - edge[i]) * side;
                // Within a town there is paving, or a quay.
                if (plan.IsInTown(Ground.Flat((edge[i] + edge[i + 1]) / 2 + outwards * 3), 0))
                {
                    // Forgetting the direction keeps the next verge from being joined by a corner
                    // to one on the far side of the town.
                    last = null;
                    continue;
                }
                // Where the line bends, two straight verges would leave a wedge open between them.
                if (last is { } before)
                    _verge.Corner(ground, edge[i] + up, before, outwards, side);
                _verge.Build(ground, edge[i] + up, edge[i + 1] + up, side);
                last = outwards;
            }
    }

    public void Fork(CityChunk chunk, ForkShape fork, string material)
    {
        var ground = chunk.GroundBuilder;
        // A wide road in a bend meets the fork at an angle.
        Vector3 lap = fork.Heading * 1.2f,
            under = new(0, -.03f, 0);
        ground.Quad(material, fork.In.Left, fork.Out.Left, fork.Out.Right, fork.In.Right);
        // A second sheet, 3 cm lower and 1.2 m longer at both ends, shows through where the paving
        // leaves a wedge open. At the same height the two would flicker.
        ground.Quad(material, fork.In.Left - lap + under, fork.Out.Left + lap + under, fork.Out.Right + lap + under, fork.In.Right - lap + under);
        foreach (var (from, to, side) in new[] { (fork.In.Left, fork.Out.Left, -1), (fork.In.Right, fork.Out.Right, 1) })
        {
            var outwards = Ground.Right(fork.Heading) * side;
            if (!Median(ground, from, to, outwards, outwards, side))
                _verge.Build(ground, from, to, side);
        }
        foreach (var gore in _gores[fork])
        {
            gore.Build(ground, material);
            gore.Rails(chunk, _rails);
        }
        _rails.Build(chunk, fork);
    }

    /// <summary>Up to the middle between two carriageways, or between one and a slip road; false where there is none beside it.</summary>
    private bool Median(MeshBuilder ground, Vector3 a, Vector3 b, Vector3 outwardsA, Vector3 outwardsB, int side)
    {
        // Both ends need a median. If just one has it, nothing is drawn and the caller builds a
        // plain verge for the full length.
        if (medians.Between(a, outwardsA) is not { } start || medians.Between(b, outwardsB) is not { } end)
            return false;
        _verge.Build(ground, start.Surface(a, outwardsA), end.Surface(b, outwardsB), side);
        return true;
    }

    /// <summary>
    /// Builds one segment of a bridge: the underside, a parapet on each side and, now and then, a
    /// pier. The top is the paving that Build has already laid.
    /// </summary>
    private void Deck(MeshBuilder solid, RoadShape road, float a, float b)
    {
        float left = road.Kerb(-1) - ParapetWidth,
            right = road.Kerb(1) + ParapetWidth;
        Vector3 P(float s, float x, float y) => road.Place(s, x) + new Vector3(0, y, 0);
        solid.Quad("Concrete", P(b, left, -Slab), P(a, left, -Slab), P(a, right, -Slab), P(b, right, -Slab));
        foreach (var (outer, inner, side) in new[] { (left, left + ParapetWidth, -1), (right, right - ParapetWidth, 1) })
        {
            // A quad shows from one side, so the order of its points has to match the way the face
            // looks: outer faces away from the road, inner ones towards it.
            void Wall(float x, float low, float high, bool looksRight)
            {
                if (looksRight)
                    solid.Quad("Concrete", P(a, x, low), P(a, x, high), P(b, x, high), P(b, x, low));
                else
                    solid.Quad("Concrete", P(b, x, low), P(b, x, high), P(a, x, high), P(a, x, low));
            }
            Wall(outer, -Slab, Parapet, looksRight: side > 0);
            Wall(inner, -.05f, Parapet, looksRight: side < 0);
            float low = MathF.Min(outer, inner),
                high = MathF.Max(outer, inner);
            solid.Quad("Concrete", P(a, low, Parapet), P(b, low, Parapet), P(b, high, Parapet), P(a, high, Parapet));
        }
        // A pier stands where a segment crosses a multiple of 36 m: 30 to 40 does, 40 to 50
        // doesn't. As this depends on the distance along the road alone, it doesn't matter how the
        // road was shared out.
        if (MathF.Floor(a / PierSpacing) == MathF.Floor(b / PierSpacing))
            return;
        var at = road.Place(b, road.Middle);
        var land = plan.Network.Relief.At(Ground.Flat(at));
        var foot = land - 9;
        // Each road below, on the land or on a bridge of its own, keeps its way free.
        if (plan.Network.Index.Near(at with { Y = (land + at.Y) / 2 - 3 }, 7, includeTurns: true, height: MathF.Max(3, (at.Y - land) / 2)).MoveNext())
            return;
        // The frame stands at the foot, 9 m under the land, so heights count from there. With land
        // at 0 and the road at 12, the column is 18.6 m tall and the cap goes from 18.55 to 19.8,
        // which is the underside of the slab.
        var frame = new Frame(at with { Y = foot }, road.Direction(b));
        var width = (right - left) * .26f;
        solid.Box("Concrete", frame, new Vector3(-width, 0, -1), new Vector3(width, at.Y - Slab - 1.2f - foot, 1));
        solid.Box(
            "Concrete",
            frame,
            new Vector3(-width * 1.8f, at.Y - Slab - 1.25f - foot, -1.2f),
            new Vector3(width * 1.8f, at.Y - Slab - foot, 1.2f),
            bottom: true
        );
    }
}
