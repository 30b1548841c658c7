/*
 * Works out the pairs of incoming and outgoing lanes that a junction connects. Plan sends forks to
 * PlanFork, which falls back on PlanRamps when lane counts differ, and other junctions arm by arm
 * to PlanArm, which hands rings of several lanes to PlanRing. Outside PlanFork, which sorts lanes
 * by position, the choice rests on lane order: index 0 is the outermost lane and the last index
 * the innermost.
 */
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Roads.Building;

/// <summary>Decides which lane may turn where.</summary>
internal static class TurnPlanner
{
    public readonly record struct Turn(Arm FromArm, Lane From, Arm ToArm, Lane To, TurnDirection Direction);

    public static IEnumerable<Turn> Plan(Junction junction, bool isFork) =>
        isFork ? PlanFork(junction) : junction.Arms.Where(arm => arm.Incoming.Count > 0).SelectMany(arm => PlanArm(junction, arm));

    /// <summary>Lanes keep their order from left to right, so nobody has to merge.</summary>
    private static IEnumerable<Turn> PlanFork(Junction junction)
    {
        var arms = junction.Arms;
        // Pairing one to one works only if as many lanes leave as enter. A main road of 3 lanes
        // with a one-lane exit has 3 against 4 and goes to PlanRamps.
        if (arms.Where(arm => !arm.Leaves).Sum(arm => arm.Incoming.Count) != arms.Where(arm => arm.Leaves).Sum(arm => arm.Outgoing.Count))
            return PlanRamps(junction);
        var entering = Ordered(junction.Arms.Where(arm => !arm.Leaves));
        var leaving = Ordered(junction.Arms.Where(arm => arm.Leaves));
        return entering.Zip(leaving, (from, to) => new Turn(from.Arm, from.Lane, to.Arm, to.Lane, TurnDirection.Straight));

        static IEnumerable<(Arm Arm, Lane Lane)> Ordered(IEnumerable<Arm> arms)
        {
            // Forward lanes end at the junction on an entering road and begin there on a leaving
            // one, hence the choice between last and first curve point below. There must be at
            // least one lane, as all[0] sets the direction for the whole group.
            var all = arms.SelectMany(arm => arm.Road.Forward.Select(lane => (Arm: arm, Lane: lane))).ToList();
            var end = all[0].Arm.Leaves ? all[0].Lane.Curve.Points[0] : all[0].Lane.Curve.Points[^1];
            var right = Ground.Right(all[0].Arm.Leaves ? all[0].Arm.Outward : -all[0].Arm.Outward);
            // Sorts by the distance to the right of one common point, so lanes of different roads
            // fall into a single order from left to right. Entering and leaving lanes are both
            // measured facing the way they are driven, otherwise the pairs would cross.
            return all.OrderBy(item => Vector3.Dot((item.Arm.Leaves ? item.Lane.Curve.Points[0] : item.Lane.Curve.Points[^1]) - end, right));
        }
    }

    /// <summary>All lanes of the main road go on; ramps start from and end in its outer lane.</summary>
    private static IEnumerable<Turn> PlanRamps(Junction junction)
    {
        // The highest rank on either side marks the main road; whatever arm remains is treated as
        // a ramp.
        var from = junction.Arms.Where(arm => !arm.Leaves).MaxBy(arm => arm.Road.Kind.Rank)!;
        var to = junction.Arms.Where(arm => arm.Leaves).MaxBy(arm => arm.Road.Kind.Rank)!;
        foreach (var (lane, next) in from.Incoming.Zip(to.Outgoing))
            yield return new Turn(from, lane, to, next, TurnDirection.Straight);
        foreach (var ramp in junction.Arms.Where(arm => arm != from && arm != to))
            yield return ramp.Leaves
                ? new Turn(from, from.Incoming[0], ramp, ramp.Outgoing[0], TurnDirection.Right)
                : new Turn(ramp, ramp.Incoming[0], to, to.Outgoing[0], TurnDirection.Left);
    }

    /// <summary>
    /// In a ring of several lanes the outer one always leads out, and the others out or on. So nobody who leaves crosses
    /// the way of somebody who stays, and no car is caught in the middle.
    /// </summary>
    private static IEnumerable<Turn> PlanRing(Arm arm, Arm exit, Arm onward)
    {
        // With two ring lanes and two exit lanes, lane 0 only leaves, while lane 1 may leave or go
        // on. If the road here has no lane leading out, lane 0 goes on too, or it would have no
        // turn. Going on keeps the lane index, so the next ring road needs as many lanes as this
        // one.
        foreach (var (i, lane) in arm.Incoming.Index())
        {
            if (i < exit.Outgoing.Count)
                yield return new Turn(arm, lane, exit, exit.Outgoing[i], TurnDirection.Right);
            if (i > 0 || exit.Outgoing.Count == 0)
                yield return new Turn(arm, lane, onward, onward.Outgoing[i], TurnDirection.Straight);
        }
    }

    private static IEnumerable<Turn> PlanArm(Junction junction, Arm arm)
    {
        if (arm.Road.Kind.Style == RoadStyle.Ring && arm.Incoming.Count > 1)
        {
            var others = junction.Arms.Where(other => other != arm).ToLookup(other => other.Road.Kind.Style == RoadStyle.Ring);
            foreach (var turn in PlanRing(arm, others[false].First(), others[true].First()))
                yield return turn;
            yield break;
        }
        // Sorted by angle, in degrees: negative is to the right, positive to the left.
        var options = junction
            .Arms.Where(other => other != arm && other.Outgoing.Count > 0)
            .Select(other => (Arm: other, Angle: Ground.Turn(-arm.Outward, other.Outward)))
            .OrderBy(option => option.Angle)
            .ToList();
        if (options.Count == 0)
        {
            // Turning back is offered only where no other arm can be entered, and only between the
            // innermost lanes.
            if (arm.Outgoing.Count > 0)
                yield return new Turn(arm, arm.Incoming[^1], arm, arm.Outgoing[^1], TurnDirection.Back);
            yield break;
        }

        var straightest = options.MinBy(option => MathF.Abs(option.Angle));
        // The arm nearest to straight ahead counts as straight only below 40 degrees; otherwise it
        // is an ordinary left or right turn. The exact comparison of angles in Turns works because
        // both values come from the same list.
        var hasStraight = MathF.Abs(straightest.Angle) < 40;
        var lanes = arm.Incoming;
        var innermost = lanes.Count - 1;
        bool Turns(float angle, bool left) => (!hasStraight || angle != straightest.Angle) && (angle > 0) == left;
        var hasRight = options.Exists(option => Turns(option.Angle, false));
        var hasLeft = options.Exists(option => Turns(option.Angle, true));

        foreach (var (target, angle) in options)
        {
            var exits = target.Outgoing;
            if (hasStraight && angle == straightest.Angle)
            {
                // With three lanes or more the innermost is kept free for turning left.
                var through = hasLeft && lanes.Count > 2 ? innermost : lanes.Count;
                // A lane goes straight into the exit of its own index. If there is no left turn,
                // an innermost lane beyond the last exit joins that exit: with 2 lanes and 1 exit,
                // both lead into exit 0.
                for (var i = 0; i < through; i++)
                    if (i < exits.Count || (i == innermost && !hasLeft))
                        yield return new Turn(arm, lanes[i], target, exits[Math.Min(i, exits.Count - 1)], TurnDirection.Straight);
            }
            else if (angle > 0)
            {
                // Beside a straight or right turn, only the innermost lane turns left, and with no
                // other choice every lane does. Where the road ends in a T, lane 0 is left to the
                // right turn and the others go left; a single lane serves both.
                var first = hasStraight || hasRight ? innermost : 0;
                if (!hasStraight && hasRight && lanes.Count > 1)
                    first = 1;
                // Exits are counted from the inside, so innermost meets innermost. With 3 lanes at
                // a T and 2 exits, lane 1 takes exit 0 and lane 2 takes exit 1; with a single
                // exit, Max sends both into it.
                for (var i = first; i <= innermost; i++)
                    yield return new Turn(arm, lanes[i], target, exits[Math.Max(0, exits.Count - 1 - (innermost - i))], TurnDirection.Left);
            }
            else
            {
                // The mirror of the left turn, counted from the outside: only lane 0 turns right
                // if there is another way to go, otherwise all lanes do.
                var last = hasStraight || hasLeft ? 0 : innermost;
                for (var i = 0; i <= last; i++)
                    yield return new Turn(arm, lanes[i], target, exits[Math.Min(i, exits.Count - 1)], TurnDirection.Right);
            }
        }
    }
}
