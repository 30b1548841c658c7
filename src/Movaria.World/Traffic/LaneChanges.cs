using Movaria.Roads.Network;
using Movaria.Traffic.Obstacles;

namespace Movaria.Traffic;

/// <summary>Changes lanes when that gains speed without forcing others to brake hard.</summary>
internal sealed class LaneChanges(TrafficState state)
{
    private const float LeastGain = 0.35f;
    private const float HardestForOthers = 2.5f;
    private const float SecondsPerChange = 2.8f;
    private const float RoomToPullOut = 30;
    private const float NearEnd = 80;
    private const float WedgedSeconds = 6;
    private const float WedgedPace = 0.4f;

    /// <summary>Reads only; the wish is carried out later, one car at a time.</summary>
    public void Consider(Vehicle vehicle)
    {
        vehicle.WantedLane = null;
        var lane = vehicle.Lane;
        if (lane is TurnLane || lane.Left is null && lane.Right is null || !HasTime(vehicle) || IsCloseBehindPlayer(vehicle))
            return;

        var own = GainOf(vehicle, lane, out _);
        var best = LeastGain;
        ReadOnlySpan<Lane?> neighbours = [lane.Right, lane.Left];
        foreach (var target in neighbours)
        {
            if (target is null || !IsSafe(vehicle, target))
                continue;
            var gain = GainOf(vehicle, target, out var costForOthers) - own - vehicle.Style.Courtesy * costForOthers;
            // Keep right unless the left is really better, but out of an exit lane that leads elsewhere.
            gain += target == lane.Right ? 0.25f : -0.1f;
            if (target.LeadsOff != lane.LeadsOff)
                gain += target.LeadsOff == WantsOff(vehicle, lane) ? 1 : -2;
            if (gain <= best)
                continue;
            best = gain;
            vehicle.WantedLane = target;
        }
    }

    /// <summary>One driver in four takes the next exit.</summary>
    private static bool WantsOff(Vehicle vehicle, Lane lane) => (vehicle.Id + lane.Road!.Number) % 4 == 0;

    public bool TryStart(Vehicle vehicle)
    {
        if (vehicle.WantedLane is not { } target || !HasTime(vehicle) || !IsSafe(vehicle, target))
            return false;
        var lane = vehicle.Lane;
        var width = lane.Road!.Kind.LaneWidth;
        state.On(lane).Remove(vehicle);
        state.On(lane).Leaving.Add(vehicle);
        vehicle.Along = target.Abreast(lane, vehicle.Along);
        vehicle.Leaving = lane;
        vehicle.Shift(target == lane.Left ? width : -width);
        vehicle.Lane = target;
        vehicle.Previous = vehicle.BeforePrevious = null;
        state.On(target).Insert(vehicle);
        return true;
    }

    /// <summary>Slides the car over; the old lane is free once it is clear of the line.</summary>
    public void Slide(Vehicle vehicle, float seconds)
    {
        var width = vehicle.Leaving!.Road!.Kind.LaneWidth;
        var share = MathF.Abs(vehicle.Lateral) / width;
        // Slow at both ends, quick in the middle, and never at a sharper angle than a car can steer.
        var pace = MathF.Min((0.35f + 4.2f * share * (1 - share)) * width / SecondsPerChange, vehicle.Speed * 0.14f);
        // Stopped half-way behind a car that waits to get round something, it would block that car and be blocked by it for ever.
        var isWedged = vehicle.Waiting > WedgedSeconds && state.On(vehicle.Leaving).Obstacles.Count > 0;
        var step = pace * seconds;
        if (isWedged)
            vehicle.PullIn(WedgedPace * seconds);
        else
            vehicle.Lateral += Math.Clamp(-vehicle.Lateral, -step, step);
        if (vehicle.IsInLane)
            Finish(vehicle);
    }

    public void Finish(Vehicle vehicle)
    {
        if (vehicle.Leaving is null)
            return;
        vehicle.Lateral = 0;
        state.On(vehicle.Leaving).Leaving.Remove(vehicle);
        vehicle.Leaving = null;
    }

    private static bool HasTime(Vehicle vehicle) =>
        vehicle.Tram is null
        && vehicle.Leaving is null
        && vehicle.Detour is null
        && vehicle.Speed > 3
        && vehicle.Along > vehicle.Length + 4
        && vehicle.Remaining > vehicle.Speed * (SecondsPerChange + 1) + 15
        && (vehicle.Route.Count == 0 || vehicle.Granted != vehicle.Route[0]);

    /// <summary>It would come to a halt half-way over. From there a detour, which steers more sharply, is the way round.</summary>
    private bool IsCloseBehindPlayer(Vehicle vehicle)
    {
        foreach (var obstacle in state.On(vehicle.Lane).Obstacles)
            if (obstacle is { Source.IsPlayer: true, Speed: < 3 } && obstacle.Rear - vehicle.Along is > 0 and < RoomToPullOut)
                return true;
        return false;
    }

    /// <summary>The acceleration that a lane allows, and what the change would cost the next car behind.</summary>
    private float GainOf(Vehicle vehicle, Lane lane, out float costForOthers)
    {
        var along = lane == vehicle.Lane ? vehicle.Along : lane.Abreast(vehicle.Lane, vehicle.Along);
        var (leader, follower) = Around(vehicle, lane, along);
        var wanted = lane.SpeedLimit * vehicle.Style.Pace;
        costForOthers = 0;
        if (follower is not null && lane != vehicle.Lane)
        {
            var before = leader is null ? 0 : Following.Pressure(follower, leader.Tail - follower.Along, leader.Speed);
            var after = Following.Pressure(follower, along - vehicle.Length - follower.Along, vehicle.Speed);
            costForOthers = Following.Accelerate(follower, wanted, before) - Following.Accelerate(follower, wanted, after);
        }
        var pressure = leader is null ? 0 : Following.Pressure(vehicle, leader.Tail - along, leader.Speed);
        if (state.On(lane).IntruderAhead(vehicle, along) is var (gap, speed, _))
            pressure = MathF.Max(pressure, Following.Pressure(vehicle, gap, speed));
        if (state.On(lane).Asking is { } player && player.Rear > along)
            pressure = MathF.Max(pressure, Following.Pressure(vehicle, player.Rear - along, player.Speed));
        return Following.Accelerate(vehicle, wanted, pressure);
    }

    private bool IsSafe(Vehicle vehicle, Lane target)
    {
        var along = target.Abreast(vehicle.Lane, vehicle.Along);
        var (leader, follower) = Around(vehicle, target, along);
        if (leader is not null && !Fits(vehicle, leader.Tail - along, leader.Speed))
            return false;
        if (follower is not null && !Fits(follower, along - vehicle.Length - follower.Along, vehicle.Speed))
            return false;
        var traffic = state.On(target);
        foreach (var leaving in traffic.Leaving)
            if (MathF.Abs(traffic.AlongOf(leaving) - along) < 25)
                return false;
        foreach (var obstacle in traffic.Obstacles)
            if (!KeepsClear(vehicle, along, obstacle))
                return false;
        if (traffic.Asking is { } player && !KeepsClear(vehicle, along, player) || IsPlayerAboutToJoin(target))
            return false;
        return along > vehicle.Length + 4
            && target.Length - along > 12
            && (follower is not null || IsClearBehind(vehicle, target, along - vehicle.Length));
    }

    /// <summary>From a ramp or a side road. He has looked whether this lane is free, and can't foresee who comes over from the next one.</summary>
    private bool IsPlayerAboutToJoin(Lane target)
    {
        if (!state.At(target.End!).HasObstacles)
            return false;
        foreach (var turn in target.Next)
        foreach (var conflict in ((TurnLane)turn).Conflicts)
            if (conflict.Merges && (HasPlayer(conflict.Other, 0) || HasPlayer(conflict.Other.From, conflict.Other.From.Length - NearEnd)))
                return true;
        return false;

        bool HasPlayer(Lane lane, float from)
        {
            foreach (var obstacle in state.On(lane).Obstacles)
                if (obstacle.Source.IsPlayer && obstacle.Front > from && obstacle.Facing > 0.9f)
                    return true;
            return false;
        }
    }

    /// <summary>Wider gaps than to other cars: nobody knows what a player will do next.</summary>
    private static bool KeepsClear(Vehicle vehicle, float along, LaneObstacle obstacle) =>
        obstacle.Front > along
            ? obstacle.Rear - along > 5 + vehicle.Speed * 1.2f && Fits(vehicle, obstacle.Rear - along, obstacle.Speed)
            : along - vehicle.Length - obstacle.Front > 4 + obstacle.Speed * 0.6f + MathF.Max(0, obstacle.Speed - vehicle.Speed) * 4;

    /// <summary>Somebody may be about to drive onto the lane.</summary>
    private bool IsClearBehind(Vehicle vehicle, Lane target, float room)
    {
        foreach (var turn in target.Previous)
        {
            if (state.On(turn).Vehicles is [.., var entering] && !Fits(entering, room + entering.Remaining, vehicle.Speed))
                return false;
            foreach (var obstacle in state.On(turn).Obstacles)
                if (!KeepsClear(vehicle, turn.Length + room + vehicle.Length, obstacle))
                    return false;
            foreach (var before in turn.Previous)
            {
                if (state.On(before).Vehicles is [.., var coming] && !Fits(coming, room + turn.Length + coming.Remaining, vehicle.Speed))
                    return false;
                foreach (var obstacle in state.On(before).Obstacles)
                    if (!KeepsClear(vehicle, before.Length + turn.Length + room + vehicle.Length, obstacle))
                        return false;
            }
        }
        return true;
    }

    private static bool Fits(Vehicle behind, float gap, float leaderSpeed) =>
        gap > 2 && Following.Accelerate(behind, behind.Speed + 0.1f, Following.Pressure(behind, gap, leaderSpeed)) > -HardestForOthers;

    private (Vehicle? Leader, Vehicle? Follower) Around(Vehicle vehicle, Lane lane, float along)
    {
        var vehicles = state.On(lane).Vehicles;
        var (low, high) = (0, vehicles.Count);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (vehicles[middle].Along <= along)
                low = middle + 1;
            else
                high = middle;
        }
        var follower = low - 1;
        if (follower >= 0 && vehicles[follower] == vehicle)
            follower--;
        return (low < vehicles.Count ? vehicles[low] : null, follower >= 0 ? vehicles[follower] : null);
    }
}
