using Movaria.Roads.Network;

namespace Movaria.Traffic.Rules;

/// <summary>Keeps a safe gap to whatever is ahead on the car's own way: cars, the player, wrecks.</summary>
internal static class FollowLeader
{
    private const float RoomToComeOver = 5;

    public static void Advise(Vehicle vehicle, TrafficState state, ref Advice advice)
    {
        var sight = vehicle.Sight;
        if (vehicle.Leaving is { } left)
            FollowInOldLane(vehicle, state.On(left), ref advice);
        foreach (var ahead in new PathAhead(vehicle))
        {
            if (ahead.Distance > sight)
                return;
            var lane = state.On(ahead.Lane);
            if (lane.Obstacles.Count + lane.Leaving.Count > 0 && lane.IntruderAhead(vehicle, -ahead.Distance) is var (gap, speed, isPlayer))
                advice.Follow(gap, speed, isPlayer);
            if (lane.Asking is { } player)
                LetIn(vehicle, ahead.Distance + player.Rear, player.Speed, ref advice);
            if (ahead.Lane is TurnLane turn)
                FollowTailsOnSiblings(turn, ahead.Distance, state, ref advice);

            var next = ahead.Distance > 0 ? 0 : vehicle.Slot + 1;
            if (next >= lane.Vehicles.Count)
                continue;
            var leader = lane.Vehicles[next];
            // A car that overtakes may have to come back, so its place is kept free.
            if (leader.Detour is { Around: not null } detour)
                advice.Follow(ahead.Distance + detour.Start - leader.Length, 0);
            else
                advice.Follow(ahead.Distance + leader.Tail, leader.Speed);
            return;
        }
    }

    /// <summary>Leaves a gap for a player who signals, if that is possible without braking hard.</summary>
    private static void LetIn(Vehicle vehicle, float gap, float speed, ref Advice advice)
    {
        var closing = MathF.Max(0, vehicle.Speed - speed);
        if (gap > RoomToComeOver + vehicle.Speed * 0.4f + closing * closing / (2 * 2.8f))
            advice.Follow(gap - RoomToComeOver, speed);
    }

    /// <summary>While changing lanes the car ahead in the old lane is still in the way.</summary>
    private static void FollowInOldLane(Vehicle vehicle, LaneTraffic lane, ref Advice advice)
    {
        var along = lane.AlongOf(vehicle);
        foreach (var obstacle in lane.Obstacles)
            if (obstacle.Source.IsPlayer && obstacle.Front > along && obstacle.Blocks(vehicle))
                advice.Follow(obstacle.Rear - along, obstacle.Speed);
        foreach (var leader in lane.Leaving)
            if (leader != vehicle && lane.AlongOf(leader) > along)
                advice.Follow(lane.AlongOf(leader) - leader.Length - along, leader.Speed);
        foreach (var leader in lane.Vehicles)
        {
            if (leader.Along <= along)
                continue;
            advice.Follow(leader.Tail - along, leader.Speed);
            return;
        }
    }

    /// <summary>A car that turns off another way may still stick out into ours.</summary>
    private static void FollowTailsOnSiblings(TurnLane turn, float distance, TrafficState state, ref Advice advice)
    {
        foreach (var (sibling, shared) in turn.Siblings)
        {
            if (-distance > shared)
                continue;
            foreach (var leader in state.On(sibling).Vehicles)
                FollowTail(leader, leader.Along, ref advice);
            foreach (var leader in state.On(sibling.To).Vehicles)
            {
                if (leader.Previous != sibling)
                    break;
                FollowTail(leader, leader.Along + sibling.Length, ref advice);
            }

            void FollowTail(Vehicle leader, float along, ref Advice advice)
            {
                // The tail swings wide, so wait until it is a little further.
                if (along > -distance && along - leader.Length < shared + leader.Length * 0.2f)
                    advice.Follow(distance + along - leader.Length, leader.Speed);
            }
        }
    }
}
