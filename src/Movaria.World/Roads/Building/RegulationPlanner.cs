/*
 * Gives each arm of a junction its regulation, from the control in the description and the ranks
 * of the roads, and compares two turns by it. Ordinary junctions go through PutUpSigns, forks
 * through PutUpRampSigns. MustYield reads what these have set, so the signs have to be up before
 * it is asked.
 */
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Roads.Building;

/// <summary>Decides which signs stand at a junction and who must give way to whom.</summary>
internal static class RegulationPlanner
{
    public static void PutUpSigns(Junction junction)
    {
        var arms = junction.Arms;
        var control = junction.Node.Control;
        // Where a road just goes on or ends, arms keep the regulation they had.
        if (arms.Count < 3)
            return;
        if (control == JunctionControl.Lights)
            SetAll(Regulation.Lights);
        else if (control == JunctionControl.AllWayStop)
            SetAll(Regulation.Stop);
        else if (MainRoad(junction) is { } main)
            foreach (var arm in arms)
                arm.Regulation =
                    main.Contains(arm) ? Regulation.RightOfWay
                    : control == JunctionControl.Stop ? Regulation.Stop
                    : Regulation.Yield;
        else
            SetAll(Regulation.GiveWayToRight);

        void SetAll(Regulation regulation)
        {
            foreach (var arm in arms)
                arm.Regulation = regulation;
        }
    }

    /// <summary>Cars from a ramp give way to those on the highway.</summary>
    public static void PutUpRampSigns(Junction junction)
    {
        var main = junction.Arms.Max(arm => arm.Road.Kind.Rank);
        // Yielding is needed where lanes merge: 2 and 1 arriving with 2 leaving. With 3 leaving,
        // nobody gets a sign.
        var (lanesArriving, lanesLeaving) = (junction.Arms.Sum(arm => arm.Incoming.Count), junction.Arms.Sum(arm => arm.Outgoing.Count));
        foreach (var arm in junction.Arms)
            if (arm.Road.Kind.Rank < main && arm.Incoming.Count > 0 && lanesArriving > lanesLeaving)
                arm.Regulation = Regulation.Yield;
    }

    /// <summary>The two arms of the road with priority, or null where all are equal.</summary>
    private static Arm[]? MainRoad(Junction junction)
    {
        var ranks = junction.Arms.Select(arm => arm.Road.Kind.Rank).OrderDescending().ToArray();
        var isEqual = ranks[0] == ranks[^1];
        if (isEqual && junction.Node.Control == JunctionControl.Yield && junction.Arms.Count > 3)
            return null;
        // Ranks 3, 2, 2 leave all three arms to choose from; with 3, 3, 2 the two highest remain.
        var candidates = isEqual ? junction.Arms : junction.Arms.Where(arm => arm.Road.Kind.Rank >= ranks[1]).ToList();
        // The dot product lies between -1 and 1, so a whole rank outweighs it; among equal ranks
        // the straightest pair wins.
        return candidates
            .SelectMany((a, i) => candidates.Skip(i + 1).Select(b => new[] { a, b }))
            .MaxBy(pair => pair.Sum(arm => arm.Road.Kind.Rank) * 10 - Vector3.Dot(pair[0].Outward, pair[1].Outward));
    }

    public static bool MustYield(TurnLane turn, TurnLane other)
    {
        var (own, theirs) = (Precedence(turn), Precedence(other));
        if (own != theirs)
            return own < theirs;
        // The angle between the two driving directions: near 180 they meet head-on.
        var approach = Ground.Turn(-turn.FromArm.Outward, -other.FromArm.Outward);
        var isOncoming = MathF.Abs(approach) > 135;
        if (isOncoming || turn.FromArm.Regulation == Regulation.Lights)
            return turn.Direction == TurnDirection.Left && other.Direction != TurnDirection.Left;
        // A car from the right drives towards our left.
        return turn.FromArm.Regulation == Regulation.GiveWayToRight && approach > 0;
    }

    /// <summary>
    /// The lower number waits: a stop sign for a yield sign, both for the rest. Where everyone has
    /// a stop sign they count as equal.
    /// </summary>
    private static int Precedence(TurnLane turn) =>
        turn.FromArm.Regulation switch
        {
            Regulation.Yield => 1,
            Regulation.Stop => turn.Junction.Node.Control == JunctionControl.AllWayStop ? 2 : 0,
            _ => 2,
        };
}
