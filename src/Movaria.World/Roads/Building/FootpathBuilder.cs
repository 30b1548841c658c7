/*
 * Turns roads, junctions and crossings into a graph of walkable paths. Build lays a pavement on
 * either side of each road that has one, split at crossings along the way, and records its end
 * nodes in _ends. JoinCorners and JoinRing then look those nodes up through LeftOf and RightOf, so
 * the pavements have to be laid first. Whatever gets joined passes through Link, which enters the
 * new piece in the result and at both of its nodes.
 */
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Roads.Building;

/// <summary>Lays pavements along the roads and joins them at corners and crossings.</summary>
internal sealed class FootpathBuilder
{
    /// <summary>Lamps and trees stand along the kerb; people walk behind them.</summary>
    private const float FurnitureStrip = 1.1f;

    private readonly Footpaths _paths = new();
    /// <summary>
    /// Filled by AddPavement for roads with a pavement; looking up another road throws, so callers
    /// test the pavement or the crossing first.
    /// </summary>
    private readonly Dictionary<(RoadSection Road, bool AtStart, bool OnRight), FootNode> _ends = [];

    public static Footpaths Build(IReadOnlyList<RoadSection> roads, IReadOnlyList<Junction> junctions, IReadOnlyList<Crossing> crossings)
    {
        var builder = new FootpathBuilder();
        foreach (var road in roads.Where(road => road.Kind.Pavement > 0))
        {
            // Crossings at junctions are left to JoinCorners. The order matters, since AddPavement
            // cuts the pavement piece by piece from the start of the road.
            var across = crossings.Where(crossing => crossing.Road == road && crossing.Junction is null).OrderBy(crossing => crossing.At).ToList();
            var right = builder.AddPavement(road, onRight: true, across);
            var left = builder.AddPavement(road, onRight: false, across);
            // Both lists were made from the same crossings in the same order, so equal indices are
            // the two sides of one crossing.
            for (var i = 0; i < across.Count; i++)
                builder.Link([left[i].Position, right[i].Position], left[i], right[i], across[i]);
        }
        foreach (var junction in junctions)
            builder.JoinCorners(junction);
        foreach (var ring in junctions.Where(junction => junction.Roundabout is not null).GroupBy(junction => junction.Roundabout))
            builder.JoinRing([.. ring]);
        return builder._paths;
    }

    /// <summary>Answers the nodes where crossings start.</summary>
    private List<FootNode> AddPavement(RoadSection road, bool onRight, List<Crossing> crossings)
    {
        // The middle of what the furniture leaves free: a pavement of 3 m is walked between 1.1
        // and 3 m behind the kerb, so at 2.05 m. Left of the axis is negative.
        var offset = (onRight ? road.KerbRight : -road.KerbLeft) + (onRight ? 1 : -1) * (road.Kind.Pavement + FurnitureStrip) / 2;
        var curve = road.Axis.Offset(offset);
        var stops = new List<FootNode>();
        var from = new FootNode(curve.At(0));
        _ends[(road, true, onRight)] = from;
        var start = 0f;
        foreach (var crossing in crossings)
        {
            // In a bend the pavement is longer or shorter than the axis. A crossing at 50 of 100 m
            // lies at 55 on a pavement of 110 m.
            var at = curve.Length * crossing.At / road.Axis.Length;
            var node = new FootNode(curve.At(at));
            Link(curve.Trim(start, curve.Length - at), from, node, null);
            stops.Add(node);
            (from, start) = (node, at);
        }
        var end = new FootNode(curve.At(curve.Length));
        _ends[(road, false, onRight)] = end;
        Link(curve.Trim(start, 0), from, end, null);
        return stops;
    }

    private void JoinCorners(Junction junction)
    {
        // Sorted by angle, each arm is followed by its neighbour, and the last by the first.
        var arms = junction.Arms.OrderBy(arm => MathF.Atan2(arm.Outward.Z, arm.Outward.X)).ToList();
        for (var i = 0; i < arms.Count; i++)
        {
            var (arm, next) = (arms[i], arms[(i + 1) % arms.Count]);
            // A lone arm is its own neighbour and has no corner to go around.
            if (arm.Road.Kind.Pavement > 0 && next.Road.Kind.Pavement > 0 && arm != next)
                Link(AroundCorner(arm, next), LeftOf(arm), RightOf(next), null);
            if (arm.Crossing is not { } crossing)
                continue;
            var (left, right) = (LeftOf(arm), RightOf(arm));
            // The crossing's sides follow the direction of the road, LeftOf looks out of the
            // junction. For a road that ends here they are opposite, and the path would cross over
            // itself.
            var isSwapped = Vector3.Distance(left.Position, crossing.Left) > Vector3.Distance(left.Position, crossing.Right);
            Link(
                [left.Position, isSwapped ? crossing.Right : crossing.Left, isSwapped ? crossing.Left : crossing.Right, right.Position],
                left,
                right,
                crossing
            );
        }
    }

    /// <summary>People follow the bend of the pavement; the straight way would lead through the corner house.</summary>
    private Curve AroundCorner(Arm arm, Arm next)
    {
        var angle = float.DegreesToRadians(MathF.Abs(Ground.Turn(arm.Outward, next.Outward)));
        // Kerb radius less half the narrower pavement: 5 m with pavements of 3 and 2 m gives 4 m.
        // Tight corners are held at 2.2 m.
        var radius = RoadKind.CornerBetween(arm.Road.Kind, next.Road.Kind, angle) - MathF.Min(arm.Road.Kind.Pavement, next.Road.Kind.Pavement) / 2;
        return CurveBuilder.Turn(LeftOf(arm).Position, -arm.Outward, RightOf(next).Position, next.Outward, widestRadius: MathF.Max(radius, 2.2f));
    }

    /// <summary>Around a roundabout people keep outside the ring.</summary>
    private void JoinRing(List<Junction> ring)
    {
        var centre = ring.Aggregate(Vector3.Zero, (sum, junction) => sum + junction.Centre) / ring.Count;
        // One arm with a pavement stands for each junction of the ring; junctions without such an
        // arm drop out.
        var arms = ring.Select(junction => junction.Arms.Find(arm => arm.Road.Kind.Pavement > 0))
            .OfType<Arm>()
            .OrderBy(arm => MathF.Atan2(arm.Outward.Z, arm.Outward.X))
            .ToList();
        for (var i = 0; i < arms.Count; i++)
        {
            var (from, to) = (LeftOf(arms[i]), RightOf(arms[(i + 1) % arms.Count]));
            // The limit of -0.3 is about 107 degrees: arms a quarter apart are joined, arms a
            // third apart are not.
            var (a, b) = (from.Position - centre, to.Position - centre);
            // Only next-door arms: a wider bend would run across a road without pavement.
            if (arms.Count < 2 || Vector3.Dot(Vector3.Normalize(a), Vector3.Normalize(b)) < -0.3f)
                continue;
            // Points on the straight line between the ends are pushed out to this mean distance,
            // which makes an arc.
            var radius = (a.Length() + b.Length()) / 2;
            Link(
                [
                    from.Position,
                    .. Enumerable.Range(1, 5).Select(step => centre + Vector3.Normalize(Vector3.Lerp(a, b, step / 6f)) * radius),
                    to.Position,
                ],
                from,
                to,
                null
            );
        }
    }

    /// <summary>
    /// Left as seen looking out of the junction. A road that ends here points inwards, so its right
    /// side is meant.
    /// </summary>
    private FootNode LeftOf(Arm arm) => _ends[(arm.Road, arm.Leaves, !arm.Leaves)];

    private FootNode RightOf(Arm arm) => _ends[(arm.Road, arm.Leaves, arm.Leaves)];

    private void Link(Vector3[] points, FootNode from, FootNode to, Crossing? crossing) => Link(new Curve(points), from, to, crossing);

    private void Link(Curve curve, FootNode from, FootNode to, Crossing? crossing)
    {
        // The number is the link's index in the list, so it must be taken before the link is
        // added.
        var link = new FootLink(_paths.Links.Count, from, to, curve, crossing);
        _paths.Links.Add(link);
        from.Links.Add(link);
        to.Links.Add(link);
    }
}
