using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;

namespace Movaria.Traffic.Obstacles;

/// <summary>Drives around something that blocks the lane, once a lane beside it is free for long enough.</summary>
internal sealed class Detours(TrafficState state)
{
    private const float Patience = 5;
    private const float SecondsNeeded = 7;
    private const float RoomToReturn = 10;
    private const float Berth = 0.8f;

    /// <summary>Metres between cars that stand in one queue, and from its first car to what that waits for.</summary>
    private const float QueueGap = 6,
        AtTheLine = 8;

    public void Consider(Vehicle vehicle)
    {
        if (vehicle.Waiting < Patience || vehicle.IsHeld || vehicle.ToBackOff > 0 || vehicle.Lane is TurnLane || vehicle.Tram is not null)
            return;
        var lane = vehicle.Lane;
        foreach (var obstacle in state.On(lane).Obstacles)
        {
            var isNext = obstacle.Front > vehicle.Along && obstacle.Rear - vehicle.Along < 12;
            if (!isNext || obstacle.Source is not { IsStanding: true, IsTraffic: false } || !obstacle.Blocks(vehicle))
                continue;
            var end = obstacle.Front + vehicle.Length + RoomToReturn;
            if (IsWayOnFree(vehicle, obstacle, end) && !TryPass(vehicle, obstacle, lane.Left ?? lane.Oncoming, side: -1, end))
                TryPass(vehicle, obstacle, lane.Right, side: 1, end);
            return;
        }
    }

    /// <summary>Whether something stands on a stretch of a lane that nobody has to wait for: a wreck, or a car that has broken down.</summary>
    public bool IsBlocked(Lane lane, float from, float to)
    {
        foreach (var obstacle in state.On(lane).Obstacles)
            if (obstacle.Source is { IsStanding: true, IsTraffic: false, IsPlayer: false } && obstacle.Rear < to && obstacle.Front > from)
                return true;
        foreach (var vehicle in state.On(lane).Vehicles)
            if (vehicle.Speed < 0.5f && vehicle.Tail < to && vehicle.Along > from && !IsInQueue(vehicle))
                return true;
        return false;
    }

    /// <summary>The first one in its row waits at a junction, for people or for a train.</summary>
    private bool IsInQueue(Vehicle vehicle)
    {
        var row = state.On(vehicle.Lane).Vehicles;
        var first = vehicle;
        while (first.Slot + 1 < row.Count && row[first.Slot + 1] is { Speed: < 0.5f } next && next.Tail - first.Along < QueueGap)
            first = next;
        return first is { Refusal: not Refusal.None, Remaining: < AtTheLine } || IsCrossed(first.Lane, first.Along, first.Along + AtTheLine);
    }

    public void Steer(Vehicle vehicle, float seconds)
    {
        var detour = vehicle.Detour!.Value;
        var target = 0f;
        foreach (var obstacle in state.On(vehicle.Lane).Obstacles)
        {
            if (obstacle.Source != detour.Around)
                continue;
            // What drives off can't be passed in the time for which the other side was free: fall in behind it.
            if (obstacle.Speed > 1.5f && obstacle.Rear > vehicle.Along + 2)
                vehicle.Detour = detour with { Around = null };
            else if (vehicle.Along - vehicle.Length < obstacle.Front + 1)
                // Tied to the place, so that a car that backs off takes the way by which it came.
                target = MathF.CopySign(Math.Clamp((vehicle.Along - detour.Start) * Detour.Slope, 0, MathF.Abs(detour.Aside)), detour.Aside);
        }
        var step = MathF.Abs(vehicle.Velocity) * Detour.Slope * seconds;
        vehicle.Lateral += Math.Clamp(target - vehicle.Lateral, -step, step);
        vehicle.Indicator = (target == 0 ? -vehicle.TailLateral : detour.Aside) > 0 ? Indicator.Right : Indicator.Left;
        // Backing off ends where the detour began, whether the tail has come in or not.
        if (vehicle.IsReversing ? vehicle.Along < detour.Start + 0.1f : vehicle.IsInLane && target == 0 && vehicle.Speed > 0)
            (vehicle.Detour, vehicle.Lateral) = (null, 0);
    }

    /// <summary>Who can't get back in would stand in the way of the oncoming cars, and the queue ahead may be waiting for just those.</summary>
    private bool IsWayOnFree(Vehicle vehicle, LaneObstacle passed, float end)
    {
        var (lane, traffic) = (vehicle.Lane, state.On(vehicle.Lane));
        // Nobody passes a car that waits for people or for a train.
        if (IsCrossed(lane, vehicle.Along, end))
            return false;
        foreach (var other in traffic.Obstacles)
            if (other.Source != passed.Source && other.Front > vehicle.Along && other.Rear < end && other.Blocks(vehicle))
                return false;
        var leader = vehicle.Slot + 1 < traffic.Vehicles.Count ? traffic.Vehicles[vehicle.Slot + 1] : null;
        return end < (leader?.Tail ?? lane.Length);
    }

    /// <summary>People or a train have a stretch of a lane to themselves.</summary>
    private bool IsCrossed(Lane lane, float from, float to)
    {
        foreach (var point in lane.Crossings)
            if (point.At > from && point.At < to && state.On(point.Crossing).Blocks(lane.Curve.At(point.At)))
                return true;
        return state.On(lane).IsRailwayClosed && lane.RailwayAt > from && lane.RailwayAt < to;
    }

    private bool TryPass(Vehicle vehicle, LaneObstacle obstacle, Lane? beside, int side, float end)
    {
        var (laneWidth, half) = (vehicle.Lane.Road!.Kind.LaneWidth, vehicle.Type.Width / 2);
        var overlap = half + (side < 0 ? -obstacle.Left : obstacle.Right);
        var aside = MathF.Min(overlap + Berth + vehicle.Length / 20, 1.5f * laneWidth - half);
        if (beside is null || aside < overlap + Berth || !IsFree(beside, vehicle, end))
            return false;

        var lacking = overlap / Detour.Slope + vehicle.Length / 8 - (obstacle.Rear - vehicle.Along);
        if (lacking > 0)
            vehicle.ToBackOff = lacking + 0.5f;
        else
            (vehicle.Detour, vehicle.Waiting) = (new Detour(obstacle.Source, beside, vehicle.Along, end, side * aside), 0);
        return true;
    }

    private bool IsFree(Lane beside, Vehicle vehicle, float end)
    {
        var (a, b) = (beside.Abreast(vehicle.Lane, vehicle.Along - vehicle.Length), beside.Abreast(vehicle.Lane, end));
        var (from, to) = (MathF.Min(a, b), MathF.Max(a, b));
        foreach (var turn in beside.Previous)
        {
            if (!IsFree(state.On(turn), from + turn.Length, float.MaxValue))
                return false;
            foreach (var before in turn.Previous)
                if (!IsFree(state.On(before), from + turn.Length + before.Length, float.MaxValue))
                    return false;
        }
        return state.On(beside).Leaving.Count == 0 && IsFree(state.On(beside), from, to);
    }

    /// <summary>Nobody is on a stretch, or gets there soon.</summary>
    private static bool IsFree(LaneTraffic lane, float from, float to)
    {
        foreach (var obstacle in lane.Obstacles)
            if (obstacle.Rear < to && obstacle.Front + MathF.Max(obstacle.Speed, 0) * SecondsNeeded > from)
                return false;
        foreach (var vehicle in lane.Vehicles)
            if (vehicle.Tail < to && vehicle.Along + 2 + vehicle.Speed * SecondsNeeded > from)
                return false;
        return true;
    }
}
