using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Traffic;

/// <summary>Drives around something that blocks the lane, on the left, once the road beside it is free for long enough.</summary>
internal sealed class Detours(TrafficState state)
{
    /// <summary>The detour of a car that passes nothing and only steers back into its lane.</summary>
    public static readonly Obstacle Returning = new();

    private const float Patience = 4;
    private const float SecondsNeeded = 7;
    private const float RoomToReturn = 10;

    public void Consider(Vehicle vehicle)
    {
        if (vehicle.Waiting < Patience || vehicle.Leaving is not null || vehicle.Lane is TurnLane)
            return;
        var lane = state.On(vehicle.Lane);
        foreach (var obstacle in lane.Obstacles)
        {
            if (obstacle.Speed > 0.5f || obstacle.Rear < vehicle.Along || obstacle.Rear - vehicle.Along > 12)
                continue;
            // Who can't get back in would stand in the way of the oncoming cars, and the queue ahead may be waiting for just those.
            var leader = vehicle.Slot + 1 < lane.Vehicles.Count ? lane.Vehicles[vehicle.Slot + 1] : null;
            var freeUpTo = leader is null ? vehicle.Lane.Length : leader.Along - leader.Length;
            if (obstacle.Front + vehicle.Length + RoomToReturn > freeUpTo || !IsFreeBeside(vehicle, obstacle.Front))
                return;
            vehicle.Detour = obstacle.Source;
            vehicle.Waiting = 0;
            return;
        }
    }

    public void Steer(Vehicle vehicle, float seconds)
    {
        var width = vehicle.Lane.Road?.Kind.LaneWidth ?? 3.3f;
        var passes = false;
        foreach (var obstacle in state.On(vehicle.Lane).Obstacles)
        {
            if (obstacle.Source != vehicle.Detour)
                continue;

            // What drives off can't be passed in the time for which the other side was free: fall in behind it.
            if (obstacle.Speed > 1.5f && obstacle.Rear > vehicle.Along + 2)
                vehicle.Detour = Returning;
            else
                passes |= vehicle.Along - vehicle.Length < obstacle.Front + 1;
        }
        var target = passes ? -width : 0;
        var step = vehicle.Speed * 0.45f * seconds;
        vehicle.LateralSpeed = Math.Clamp(target - vehicle.Lateral, -step, step) / seconds;
        vehicle.Lateral += vehicle.LateralSpeed * seconds;
        if (!passes && vehicle.Lateral == 0)
            (vehicle.Detour, vehicle.KerbOffset) = (null, null);
    }

    private bool IsFreeBeside(Vehicle vehicle, float front)
    {
        var (lane, width) = (vehicle.Lane, vehicle.Lane.Road!.Kind.LaneWidth);
        for (var along = vehicle.Along; along < front + vehicle.Length + 4; along += 6)
        {
            var point = lane.Curve.At(along) - Ground.Right(lane.Curve.DirectionAt(along)) * width;
            foreach (var beside in state.Network.Index.Near(point, 1.6f))
                if (beside.Lane != lane && !IsFree(beside))
                    return false;
        }
        return true;
    }

    private bool IsFree(LanePoint point)
    {
        var traffic = state.On(point.Lane);
        foreach (var obstacle in traffic.Obstacles)
            if (obstacle.Rear < point.Along + 3 && obstacle.Front > point.Along - 3)
                return false;
        foreach (var previous in point.Lane.Previous)
            if (!IsFree(state.On(previous).Vehicles, point.Along + previous.Length))
                return false;
        return IsFree(traffic.Vehicles, point.Along);
    }

    private static bool IsFree(List<Vehicle> vehicles, float along)
    {
        foreach (var vehicle in vehicles)
            if (vehicle.Along - vehicle.Length < along + 3 && vehicle.Along > along - 8 - vehicle.Speed * SecondsNeeded)
                return false;
        return true;
    }
}
