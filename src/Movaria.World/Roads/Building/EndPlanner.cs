using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.Roads.Building;

/// <summary>Decides how roads meet at a node: their headings, sideways shifts and how far they stop before it.</summary>
internal static class EndPlanner
{
    private const float CornerRadius = 14;

    /// <summary>Room between the stop line and the corner, where people cross.</summary>
    public const float CrossingDepth = 4.5f;

    /// <summary>Metres over which cars move from the outer lane to a ramp or back.</summary>
    private const float RampLength = 28;

    public static void Plan(DraftNode node)
    {
        if (IsFork(node))
            PlanFork(node);
        else
        {
            SmoothThroughRoads(node);
            PlanSetbacks(node);
        }
    }

    /// <summary>One-way roads that split or join without crossing, as on a highway.</summary>
    public static bool IsFork(DraftNode node)
    {
        if (
            node.Roundabout is not null
            || !node.Ends.Exists(end => end.Leaves)
            || !node.Ends.Exists(end => !end.Leaves)
            || !node.Ends.TrueForAll(end => end.Road.IsOneWay)
        )
            return false;
        var heading = HeadingThrough(node);
        if (!node.Ends.TrueForAll(end => Vector3.Dot(Vector3.Normalize(end.Towards - node.Position) * (end.Leaves ? 1 : -1), heading) > 0.6f))
            return false;
        return KeepsAllLanes(node)
            || Main(node, leaves: false).Road.Kind == Main(node, leaves: true).Road.Kind
                && node.Ends.Select(end => end.Road.Kind.Rank).Distinct().Count() > 1;
    }

    /// <summary>As many lanes leave as arrive; otherwise a ramp branches off beside lanes that all go on.</summary>
    private static bool KeepsAllLanes(DraftNode node) =>
        node.Ends.Where(end => !end.Leaves).Sum(end => end.Road.ForwardLanes) == node.Ends.Where(end => end.Leaves).Sum(end => end.Road.ForwardLanes);

    private static DraftEnd Main(DraftNode node, bool leaves) => node.Ends.Where(end => end.Leaves == leaves).MaxBy(end => end.Road.Kind.Rank)!;

    private static Vector3 HeadingThrough(DraftNode node) => Vector3.Normalize(Main(node, leaves: true).Towards - Main(node, leaves: false).Towards);

    private static void PlanFork(DraftNode node)
    {
        var (from, to) = (Main(node, leaves: false), Main(node, leaves: true));
        var heading = HeadingThrough(node);
        foreach (var end in node.Ends)
        {
            end.Heading = heading;
            end.Setback = 3;
        }
        if (!KeepsAllLanes(node))
        {
            foreach (var ramp in node.Ends.Where(end => end != from && end != to))
            {
                ramp.Shift = from.Road.WidthRight;
                if (ramp.Leaves)
                    ramp.Setback = RampLength;
            }
            // The stretch beside the ramp belongs to the junction, so that cars there mind each other.
            to.Setback = RampLength;
            return;
        }
        foreach (var side in node.Ends.GroupBy(end => end.Leaves))
        {
            var shift = 0f;
            foreach (var end in side.OrderBy(end => Vector3.Dot(Vector3.Normalize(end.Towards - node.Position), Ground.Right(heading))))
            {
                end.Shift = shift;
                shift += end.Road.WidthRight;
            }
        }
    }

    /// <summary>Lets a road run through a node without a kink when another one continues it.</summary>
    private static void SmoothThroughRoads(DraftNode node)
    {
        var free = node.Ends.Where(end => end.Heading is null).ToList();
        while (free.Count > 1)
        {
            var (first, second, straightness) = free.SelectMany((a, i) => free.Skip(i + 1).Select(b => (a, b, Vector3.Dot(a.Outward, -b.Outward))))
                .MaxBy(pair => pair.Item3);
            if (straightness < (node.Ends.Count == 2 ? -0.5f : 0.8f))
                return;
            var through = Vector3.Normalize(first.Outward - second.Outward);
            first.Heading = first.Leaves ? through : -through;
            second.Heading = second.Leaves ? -through : through;
            free.Remove(first);
            free.Remove(second);
        }
    }

    private static void PlanSetbacks(DraftNode node)
    {
        var ends = node.Ends.OrderBy(end => MathF.Atan2(end.Outward.Z, end.Outward.X)).ToList();
        if (ends.Count == 2)
        {
            // A corner: start to turn early enough for a round bend.
            var bend = MathF.PI - MathF.Abs(float.DegreesToRadians(Ground.Turn(ends[0].Outward, ends[1].Outward)));
            foreach (var end in ends)
                end.Setback = MathF.Max(2.5f, CornerRadius * MathF.Tan(bend / 2));
            return;
        }
        foreach (var end in ends)
            end.Setback = 4;

        for (var i = 0; i < ends.Count; i++)
        {
            var (end, next) = (ends[i], ends[(i + 1) % ends.Count]);
            var angle = float.DegreesToRadians(Ground.Turn(end.Outward, next.Outward));
            if (angle is <= 0.3f or >= 2.9f)
                continue;
            // The kerbs of neighbouring arms cross here; the corner is then rounded.
            var corner = (node.Roundabout is null ? RoadKind.CornerBetween(end.Road.Kind, next.Road.Kind, angle) : 3) / MathF.Tan(angle / 2);
            end.Setback = MathF.Max(end.Setback, (next.RightWidth + end.LeftWidth * MathF.Cos(angle)) / MathF.Sin(angle) + corner);
            next.Setback = MathF.Max(next.Setback, (end.LeftWidth + next.RightWidth * MathF.Cos(angle)) / MathF.Sin(angle) + corner);
        }
        foreach (var end in ends)
        {
            if (!end.Road.IsRing && end.Road.Kind.Pavement > 0)
                end.Setback += CrossingDepth;
            end.Setback = MathF.Min(end.Setback, 60);
        }
    }
}
