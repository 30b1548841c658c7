using Movaria.Roads.Network;

namespace Movaria.Traffic.Rules;

/// <summary>Waits for trains, and never stops on the track.</summary>
internal static class MindTheRailway
{
    /// <summary>Metres, so that the barrier comes down before the car.</summary>
    private const float StopBefore = 7;
    private const float ClearAfter = 3;
    private const float Sight = 70;

    public static void Advise(Vehicle vehicle, TrafficState state, ref Advice advice)
    {
        if (vehicle.Lane.RailwayAt is { } track)
            StopIn(track - vehicle.Along, vehicle, state.On(vehicle.Lane).IsRailwayClosed || IsFullBehind(vehicle, track, state), ref advice);
        if (vehicle.Remaining > Sight)
            return;

        // Behind a junction the barrier may be too near to stop for who sees it only there.
        var turn = vehicle.Lane as TurnLane ?? (vehicle.Route.Count > 0 ? vehicle.Route[0] : null);
        if (turn?.To.RailwayAt is { } next && state.On(turn.To).IsRailwayClosed)
            StopIn(vehicle.Remaining + (turn == vehicle.Lane ? 0 : turn.Length) + next, vehicle, isClosed: true, ref advice);
    }

    private static void StopIn(float toTrack, Vehicle vehicle, bool isClosed, ref Advice advice)
    {
        var (distance, latest) = (toTrack - StopBefore, vehicle.Speed * vehicle.Speed / (2 * 4));
        // On a fast road it has to brake long before.
        if (isClosed && distance >= latest && distance <= MathF.Max(Sight, 2 * latest))
            advice.StopIn(distance);
    }

    private static bool IsFullBehind(Vehicle vehicle, float track, TrafficState state)
    {
        var lane = state.On(vehicle.Lane).Vehicles;
        return vehicle.Slot + 1 < lane.Count
            && lane[vehicle.Slot + 1] is { Speed: < 2 } leader
            && leader.Tail < track + ClearAfter + vehicle.Length
            && leader.Along > track;
    }
}
