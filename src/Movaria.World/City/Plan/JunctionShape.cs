using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Plan;

/// <summary>The kerb from the left edge of one road round to the right edge of the next, and the back of the pavement along it.</summary>
public sealed record Corner(List<Vector3> Kerb, List<Vector3> Back);

/// <summary>The paved area where roads meet, from stop line to stop line. A roundabout is one shape, though traffic sees several junctions.</summary>
public sealed class JunctionShape
{
    public RoadNode Node { get; }
    public Vector3 Centre { get; }

    /// <summary>Anticlockwise seen from above; corner i lies between mouth i and the next.</summary>
    public Mouth[] Mouths { get; }
    public Corner[] Corners { get; }
    public bool IsRoundabout { get; }

    /// <summary>The one whose paving the junction has.</summary>
    public RoadShape MainRoad => (Mouths.Where(mouth => !mouth.Road.IsMotorway).MaxBy(mouth => mouth.Road.Kind.Rank) ?? Mouths[0]).Road;

    /// <summary>Radius of the central island's kerb.</summary>
    public float Island { get; }

    /// <summary>Radius of the outer kerb.</summary>
    private readonly float _ring;

    /// <param name="parts">One junction, or all that make up a roundabout.</param>
    public JunctionShape(IReadOnlyList<Junction> parts, RoadNode node, Func<RoadSection, RoadShape> shapeOf)
    {
        (Node, IsRoundabout) = (node, parts[0].Roundabout is not null);
        Centre = new Vector3(node.X, parts[0].Centre.Y, node.Z);
        if (parts.SelectMany(part => part.Arms).FirstOrDefault(arm => arm.Road.Kind.Style == RoadStyle.Ring)?.Road is { } circle)
            (Island, _ring) = (node.Radius - circle.KerbLeft, node.Radius + circle.KerbRight);
        Mouths =
        [
            .. parts
                .SelectMany(part => part.Arms)
                .Where(arm => arm.Road.Kind.Style != RoadStyle.Ring)
                .Select(arm => new Mouth(shapeOf(arm.Road), arm, Centre))
                .OrderBy(mouth => mouth.Angle),
        ];
        Corners = [.. Mouths.Select((mouth, i) => Join(mouth, Mouths[(i + 1) % Mouths.Length]))];
    }

    /// <summary>The paved area, anticlockwise.</summary>
    public List<Vector3> Outline => [.. Corners.SelectMany(corner => corner.Kerb)];

    private Corner Join(Mouth a, Mouth b)
    {
        Vector3 from = a.Place(0, -a.Left),
            to = b.Place(0, b.Right);
        Vector2 inwards = -a.Out(0),
            outwards = b.Out(0);
        var kerb =
            IsRoundabout ? AroundRing(from, inwards, to, outwards)
            : Mouths.Length == 2 ? Bend(from, inwards, to, outwards)
            : Round(a, b, from, inwards, to, outwards);
        float wa = a.Road.Kind.Pavement,
            wb = b.Road.Kind.Pavement;
        var back = new List<Vector3>();
        for (var i = 0; i < kerb.Count; i++)
        {
            var direction =
                i == 0 ? inwards
                : i == kerb.Count - 1 ? outwards
                : Vector2.Normalize(Ground.Flat(kerb[i + 1] - kerb[i - 1]));
            // Walking from road to road the block lies to the right.
            back.Add(kerb[i] + new Vector3(direction.Y, 0, -direction.X) * (wa + (wb - wa) * i / (kerb.Count - 1f)));
        }
        return new Corner(kerb, back);
    }

    /// <summary>The two edges of one street that turns a corner.</summary>
    private static List<Vector3> Bend(Vector3 from, Vector2 inwards, Vector3 to, Vector2 outwards)
    {
        var curve = CurveBuilder.Turn(from, Ground.Up(inwards), to, Ground.Up(outwards));
        var steps = Math.Max(1, (int)(curve.Length / 3));
        return [.. Enumerable.Range(0, steps + 1).Select(i => curve.At(curve.Length * i / steps))];
    }

    /// <summary>Straight along both kerbs, and an arc between them.</summary>
    private static List<Vector3> Round(Mouth a, Mouth b, Vector3 from, Vector2 u, Vector3 to, Vector2 out2)
    {
        var v = -out2;
        var gap = Ground.Flat(to - from);
        var cross = Ground.Cross(u, v);
        if (MathF.Abs(cross) < .2f)
            return Cubic(from, from + Ground.Up(u) * gap.Length() * .4f, to + Ground.Up(v) * gap.Length() * .4f, to, gap.Length() < 1 ? 1 : 6);
        float reachA = Ground.Cross(gap, v) / cross,
            reachB = Ground.Cross(gap, u) / cross;
        if (reachA < 0 || reachB < 0)
            return Bend(from, u, to, out2); // an outer corner
        var half = MathF.Acos(Math.Clamp(Vector2.Dot(-u, -v), -1, 1)) / 2;
        var radius = RoadKind.CornerBetween(a.Road.Kind, b.Road.Kind, half * 2);
        var tangent = MathF.Max(.3f, MathF.Min(MathF.Min(reachA, reachB), radius / MathF.Tan(half)));
        Vector3 corner = from + Ground.Up(u) * reachA,
            start = corner - Ground.Up(u) * tangent,
            end = corner - Ground.Up(v) * tangent;
        var sweep = MathF.PI - 2 * half;
        // Handles that turn a cubic into a circular arc.
        var handle = 1 - 4f / 3 * MathF.Tan(sweep / 4) / MathF.Tan(sweep / 2);
        var line = Cubic(start, Vector3.Lerp(corner, start, handle), Vector3.Lerp(corner, end, handle), end, 8);
        if (Vector3.Distance(from, start) > .05f)
            line.Insert(0, from);
        else
            line[0] = from;
        if (Vector3.Distance(to, end) > .05f)
            line.Add(to);
        else
            line[^1] = to;
        return line;
    }

    /// <summary>Out of one road, round the ring's outer edge, into the next.</summary>
    private List<Vector3> AroundRing(Vector3 from, Vector2 inwards, Vector3 to, Vector2 outwards)
    {
        var entry = Flare(from, inwards, right: true);
        var exit = Flare(to, -outwards, right: false);
        exit.Reverse();
        float start = AngleOf(entry[^1]),
            end = AngleOf(exit[0]);
        while (end < start - .2f)
            end += MathF.Tau;
        var steps = (int)((end - start) / .14f);
        for (var i = 1; i < steps; i++)
        {
            var angle = start + (end - start) * i / steps;
            entry.Add(Centre + new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)) * _ring);
        }
        return [.. entry, .. exit];
    }

    /// <summary>From a kerb's end to the ring, by an arc that touches both.</summary>
    /// <param name="right">Whether the arc bends to the right, seen towards the ring.</param>
    private List<Vector3> Flare(Vector3 from, Vector2 u, bool right)
    {
        var side = right ? new Vector2(u.Y, -u.X) : new Vector2(-u.Y, u.X);
        var start = Ground.Flat(from - Centre);
        for (var radius = 8f; radius > 1; radius -= .5f)
        {
            // The arc's middle lies beside the kerb line, and that far from the ring.
            var q = start + side * radius;
            float b = Vector2.Dot(q, u),
                c = q.LengthSquared() - (_ring + radius) * (_ring + radius),
                root = b * b - c;
            if (root < 0)
                continue;
            var t = -b - MathF.Sqrt(root);
            if (t < 0)
                continue;
            var middle = q + u * t;
            Vector2 first = -side,
                last = -Vector2.Normalize(middle);
            var points = new List<Vector3> { from };
            var angle = MathF.Atan2(Ground.Cross(first, last), Vector2.Dot(first, last));
            for (var i = 0; i <= 6; i++)
            {
                var (sin, cos) = MathF.SinCos(angle * i / 6);
                var p = middle + new Vector2(first.X * cos - first.Y * sin, first.X * sin + first.Y * cos) * radius;
                if (i > 0 || t > .1f)
                    points.Add(Centre + new Vector3(p.X, 0, p.Y));
            }
            return points;
        }
        return [from, Centre + Ground.Up(Vector2.Normalize(start)) * _ring];
    }

    private float AngleOf(Vector3 p) => MathF.Atan2(p.Z - Centre.Z, p.X - Centre.X);

    private static List<Vector3> Cubic(Vector3 a, Vector3 b, Vector3 c, Vector3 d, int steps) =>
        [
            .. Enumerable
                .Range(0, steps + 1)
                .Select(i =>
                {
                    float t = i / (float)steps,
                        s = 1 - t;
                    return a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t);
                }),
        ];
}
