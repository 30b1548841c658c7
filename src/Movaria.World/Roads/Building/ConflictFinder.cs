/*
 * Compares each turn of a junction with all its others. Two that start from the same place become
 * siblings, with the length they share; others become a conflict if their sampled curves come too
 * close. Each pair is met twice, once from either side, so both turns get their own entry.
 */
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Roads.Building;

/// <summary>Finds where the paths of two turns come closer than the width of a vehicle.</summary>
internal static class ConflictFinder
{
    // Cars pass side by side in neighbouring lanes, but need more room where their paths cross at an angle.
    private const float ClearanceBeside = 2.7f;
    private const float ClearanceAcross = 3.4f;

    public static void Find(Junction junction)
    {
        foreach (var turn in junction.Turns)
        {
            foreach (var other in junction.Turns)
            {
                if (turn == other)
                    continue;
                if (turn.From == other.From)
                    turn.Siblings.Add((other, SharedLength(turn, other)));
                else if (Overlap(turn.Curve, other.Curve) is var (start, end) && Overlap(other.Curve, turn.Curve) is var (otherStart, otherEnd))
                    turn.Conflicts.Add(
                        new Conflict(other, start, end, otherStart, otherEnd, turn.To == other.To, RegulationPlanner.MustYield(turn, other))
                    );
            }
            // Runs only once this turn's list of conflicts is complete.
            turn.IndexConflicts();
        }
    }

    private static (float Start, float End)? Overlap(Curve curve, Curve other)
    {
        // Near samples 4 to 7 with a step of 1 give 3 to 8: one step is added at both ends, within
        // the curve. Separate near stretches merge into one range.
        var (first, last) = (-1, -1);
        for (var i = 0; i < curve.Points.Length; i++)
        {
            if (!IsNear(curve, i, other))
                continue;
            if (first < 0)
                first = i;
            last = i;
        }
        return first < 0 ? null : (MathF.Max(0, (first - 1) * curve.StepLength), MathF.Min(curve.Length, (last + 1) * curve.StepLength));
    }

    private static float SharedLength(TurnLane turn, TurnLane other)
    {
        // The first sample farther off than the clearance ends the shared part; if none is, the
        // whole turn is shared.
        for (var i = 0; i < turn.Curve.Points.Length; i++)
            if (other.Curve.Project(turn.Curve.Points[i]).Offset > ClearanceAcross)
                return i * turn.Curve.StepLength;
        return turn.Length;
    }

    private static bool IsNear(Curve curve, int sample, Curve other)
    {
        var point = Ground.Flat(curve.Points[sample]);
        for (var i = 0; i < other.Points.Length; i++)
        {
            // At 13.4 from the other curve with a step of 1, nine samples are skipped, and the
            // last of them is still at least 4.4 away.
            var squared = Vector2.DistanceSquared(point, Ground.Flat(other.Points[i]));
            if (squared > ClearanceAcross * ClearanceAcross)
            {
                // The curve comes no nearer than a step with each point.
                i += (int)((MathF.Sqrt(squared) - ClearanceAcross) / other.StepLength * 0.9f);
                continue;
            }
            var heading = curve.DirectionAt(sample * curve.StepLength);
            // Within about 14 degrees of parallel, in the same or opposite direction, the smaller
            // clearance holds: 3 m apart is then no conflict, but at a crossing it is.
            var isBeside = MathF.Abs(Vector3.Dot(heading, other.DirectionAt(i * other.StepLength))) > 0.97f;
            if (!isBeside || squared < ClearanceBeside * ClearanceBeside)
                return true;
        }
        return false;
    }
}
