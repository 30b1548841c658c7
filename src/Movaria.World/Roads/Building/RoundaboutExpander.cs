/*
 * Replaces a roundabout node with a closed ring: one new node on the circle per road end, joined
 * by one-way ring roads. Expand sorts the ends by angle, moves them to the new nodes and then
 * links neighbours, so arms and ring must keep the same indexes. Angles are radians in the x-z
 * plane. Both lists are changed in place, so a caller must not be inside a foreach over them.
 */
using Movaria.Roads.Description;

namespace Movaria.Roads.Building;

/// <summary>Turns a roundabout node into a one-way ring with a small junction where each road meets it.</summary>
internal static class RoundaboutExpander
{
    /// <summary>Width of a lane where there are several.</summary>
    public const float WideLane = 4.2f;

    private static readonly RoadKind RingKind = new()
    {
        Style = RoadStyle.Ring,
        Lanes = [1, 0],
        LaneWidth = 4.8f,
        Speed = 30,
        Margin = 0.4f,
        Pavement = 0,
        Rank = 100,
    };

    public static void Expand(DraftNode node, int number, List<DraftNode> nodes, List<DraftRoad> roads)
    {
        var radius = node.Description.Radius;
        var lanes = node.Description.Lanes;
        var kind = lanes == 1 ? RingKind : RingKind with { Lanes = [lanes, 0], LaneWidth = WideLane, Speed = 40 };
        var arms = node.Ends.Select(end => (End: end, Angle: AngleOf(end.Towards - node.Position))).OrderBy(arm => arm.Angle).ToList();
        nodes.Remove(node);

        var ring = new List<DraftNode>();
        foreach (var (end, angle) in arms)
        {
            var outward = Direction(angle);
            var id = $"{node.Description.Id}/{ring.Count}";
            var part = new DraftNode(node.Description with { Id = id }, node.Position + outward * radius) { Roundabout = number };
            end.Attach(part);
            // Headings follow the road's own direction: away from the centre where it begins here,
            // towards the centre where it ends.
            end.Heading = end.Leaves ? outward : -outward;
            ring.Add(part);
            nodes.Add(part);
        }

        // Traffic keeps right, so it circles to the left: against the clock on the map.
        for (var i = 0; i < ring.Count; i++)
        {
            var from = arms[i].Angle;
            var to = arms[(i + 1) % ring.Count].Angle;
            // The last arc runs on past the first arm's angle: from 3.0 to -2.0 becomes 3.0 to
            // 4.28. A lone arm gets a full circle back to itself.
            if (to <= from)
                to += MathF.Tau;
            // The cast rounds down: a quarter circle, 1.57 / 0.35, gives 4 steps and so 3 points
            // between the ends. At least 2 steps keep one point on a short arc.
            var steps = Math.Max(2, (int)((to - from) / 0.35f));
            var via = Enumerable.Range(1, steps - 1).Select(step => node.Position + Direction(from + (to - from) * step / steps) * radius).ToArray();
            var description = new Road
            {
                Id = $"{node.Description.Id}/ring{i}",
                From = ring[i].Description.Id,
                To = ring[(i + 1) % ring.Count].Description.Id,
                Kind = "ring",
            };
            // A quarter turn added to the radius gives the tangent towards growing angles, which
            // is the way the ring is driven.
            var road = new DraftRoad(description, kind, via)
            {
                IsRing = true,
                Start = new DraftEnd(true) { Heading = Direction(from + MathF.PI / 2) },
                End = new DraftEnd(false) { Heading = Direction(to + MathF.PI / 2) },
            };
            road.Start.Road = road.End.Road = road;
            road.Start.Attach(ring[i]);
            road.End.Attach(ring[(i + 1) % ring.Count]);
            roads.Add(road);
        }
    }

    private static float AngleOf(Vector3 direction) => MathF.Atan2(direction.Z, direction.X);

    private static Vector3 Direction(float angle) => new(MathF.Cos(angle), 0, MathF.Sin(angle));
}
