using Movaria.Roads.Description;
using Movaria.Roads.Network;

namespace Movaria.Roads.Building;

/// <summary>Groups the turns of a junction with lights into phases.</summary>
internal static class SignalPlanner
{
    private const float ArrowSeconds = 7;

    public static void Plan(Junction junction)
    {
        if (junction.Node.Control != JunctionControl.Lights || junction.Arms.Count < 3)
            return;
        var waiting = junction.Arms.Where(arm => arm.Incoming.Count > 0).ToList();
        while (waiting.Count > 0)
        {
            var arm = waiting[0];
            var opposite = waiting
                .Skip(1)
                .Where(other => Vector3.Dot(arm.Outward, other.Outward) < -0.7f)
                .MinBy(other => Vector3.Dot(arm.Outward, other.Outward));
            Arm[] axis = opposite is null ? [arm] : [arm, opposite];
            waiting.RemoveAll(axis.Contains);

            var lanes = axis.Max(member => member.Incoming.Count);
            junction.Phases.Add(new SignalPhase(Mask(junction, axis, _ => true), lanes > 1 ? 20 : 14));
            // Left turns must wait for oncoming traffic; a short arrow of their own empties the queue. The lights of a road with
            // a single lane have no arrows.
            var left = Mask(junction, axis, turn => turn.Direction == TurnDirection.Left && turn.FromArm.Incoming.Count > 1);
            if (opposite is not null && left != 0)
                junction.Phases.Add(new SignalPhase(left, ArrowSeconds));
        }
    }

    private static ulong Mask(Junction junction, Arm[] arms, Func<TurnLane, bool> belongs) =>
        junction.Turns.Where(turn => arms.Contains(turn.FromArm) && belongs(turn)).Aggregate(0ul, (mask, turn) => mask | 1ul << turn.Number);
}
