using Movaria.Game.Driving;
using Movaria.Game.Rules;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Plays.Driving;

/// <summary>A lane that a course runs over.</summary>
/// <param name="Start">Where on the course the lane begins; before the course's start for the first one.</param>
/// <param name="Entry">Where the course gets onto it: later than its start after a change of lanes.</param>
internal readonly record struct Leg(Lane Lane, float Start, float Entry);

/// <summary>A line to drive along, with the lanes under it, which bring limits, lights and right of way.</summary>
internal sealed class Course(Curve line, IReadOnlyList<Leg> legs)
{
    /// <summary>A driver speeds up so many metres later than a sign allows it.</summary>
    private const float Reaction = 5;

    public Curve Line => line;

    public IReadOnlyList<Leg> Legs => legs;

    /// <summary>Along lanes that follow each other, from so far into the first to so far before the end of the last.</summary>
    public static Course Over(IReadOnlyList<Lane> lanes, float from = 0, float shortBy = 0)
    {
        var (points, legs) = (new List<Vector3>(), new List<Leg>());
        float start = -from;
        foreach (var lane in lanes)
        {
            legs.Add(new Leg(lane, start, start));
            for (float along = MathF.Max(0, -start); along < lane.Length - (legs.Count == lanes.Count ? shortBy : 0); along += 1)
                points.Add(lane.Curve.At(along));
            start += lane.Length;
        }

        return new Course(new Curve(points), legs);
    }

    /// <summary>Through points a few metres apart. Without a network the driver heeds no signs.</summary>
    public static Course Through(IReadOnlyList<Vector3> points, RoadNetwork? network = null)
    {
        var (line, legs) = (new Curve(points), new List<Leg>());
        for (float at = 0; network is not null && at < line.Length; at += 1)
        {
            var found = network.Index.Nearest(line.At(at), 1.5f, line.DirectionAt(at), includeTurns: false);
            if (found is not { Lane: var lane, Along: var along } || legs is [.., var last] && last.Lane == lane)
                continue;

            // Inside a junction many turns lie over each other: only the lanes before and after tell which it was.
            if (legs is [.., var before] && before.Lane.Next.Find(turn => turn.Next.Contains(lane)) is { } between)
                legs.Add(new Leg(between, before.Start + before.Lane.Length, before.Start + before.Lane.Length));
            legs.Add(new Leg(lane, at - along, at));
        }

        // A course that ends inside a junction still passes its lights and signs.
        if (legs is [.., var (from, start, _)] && TurnsAtEnd().FirstOrDefault(turn => turn.From == from) is { } onwards)
            legs.Add(new Leg(onwards, start + from.Length, start + from.Length));
        return new Course(line, legs);

        IEnumerable<TurnLane> TurnsAtEnd() =>
            network!
                .Index.Near(line.At(line.Length), 3, line.DirectionAt(line.Length))
                .OrderBy(point => point.Offset)
                .Select(point => point.Lane)
                .OfType<TurnLane>();
    }

    /// <summary>So many metres through the streets from where a car stands, mostly straight on; the same for the same seed.</summary>
    public static Course Wandering(RoadNetwork network, Transform car, float metres, int seed = 1, bool needsRoom = false)
    {
        var start = network.Index.Nearest(car.Position, 30, car.Forward) ?? throw new PlayException($"There is no lane at {car.Position}");
        var (random, lanes) = (new Random(seed), new List<Lane> { start.Lane });
        for (
            float length = start.Lane.Length - start.Along;
            (length < metres || lanes[^1] is TurnLane) && lanes[^1].Next.Count > 0;
            length += lanes[^1].Length
        )
            lanes.Add(lanes[^1].Next.MaxBy(lane => Appeal(lane) * random.NextSingle())!);
        // It ends where the middle of the car stands, and the nose must not be over the stop line by then.
        return Over(lanes, start.Along, shortBy: lanes.Count > 1 ? 8 : 0);

        float Appeal(Lane lane) =>
            lane switch
            {
                TurnLane { Direction: TurnDirection.Back } => 0.001f,
                TurnLane { IsRoomy: false } turn when needsRoom => turn.To.IsWide ? 1e-4f : 1e-8f,
                // A wide street may lead to nothing but alleys.
                TurnLane turn when needsRoom && turn.To.Next.TrueForAll(next => !((TurnLane)next).To.IsWide) => 1e-6f,
                TurnLane { Direction: TurnDirection.Straight } => 2,
                _ => 1,
            };
    }

    /// <summary>In m/s; no limit off the lanes. The last metres of a ramp are for getting up to the speed of the motorway.</summary>
    public float SpeedLimitAt(float distance)
    {
        foreach (var (lane, start, _) in legs)
        {
            if (lane is TurnLane { JoinsMotorway: true } merge && distance > start + Reaction - LaneFacts.RunUp && distance < start + lane.Length)
                return merge.To.SpeedLimit;
        }

        return LaneAt(distance + 1)?.SpeedLimit ?? float.MaxValue;
    }

    /// <summary>In m/s, for somebody who bears so many m/s² to the side.</summary>
    public float BendSpeedAt(float distance, float cornering) => MathF.Max(2.5f, MathF.Sqrt(cornering * line.RadiusNear(distance)));

    public Lane? LaneAt(float distance) => legs.LastOrDefault(leg => leg.Entry <= distance).Lane;

    /// <summary>What a driver shows here: from a good way before a turn or a change of lanes until it is done.</summary>
    public BlinkerState SignalAt(float distance)
    {
        for (int i = 0; i < legs.Count; i++)
        {
            var (lane, start, entry) = legs[i];
            if (lane is TurnLane turn && distance > start - (turn.LeavesMotorway ? 120 : 35) && distance < start + turn.Length)
                return turn.Signal;
            if (i > 0 && distance > entry - 35 && distance < entry + 8 && (legs[i - 1].Lane.Left == lane || legs[i - 1].Lane.Right == lane))
                return legs[i - 1].Lane.Left == lane ? BlinkerState.Left : BlinkerState.Right;
        }

        return BlinkerState.None;
    }

    /// <summary>The nearest place to a point within a stretch, which keeps a course that crosses itself apart.</summary>
    public (float Along, float Offset) Project(Vector3 point, float from, float to)
    {
        var (along, offset) = (from, float.MaxValue);
        for (float at = from; at <= to; at += 1)
        {
            if (Vector3.Distance(line.AtExtended(at), point) is var distance && distance < offset)
                (along, offset) = (at, distance);
        }

        along += Math.Clamp(Vector3.Dot(point - line.AtExtended(along), line.DirectionAt(along)), -1, 1);
        return (along, Vector3.Distance(line.AtExtended(along), point));
    }
}
