namespace Movaria.Traffic.Rules;

/// <summary>Waits for trains, and never stops on the track.</summary>
internal static class MindTheRailway
{
    /// <summary>Metres, so that the barrier comes down before the car.</summary>
    private const float StopBefore = 7;
    private const float ClearAfter = 3;

    public static void Advise(Vehicle vehicle, float track, TrafficState state, ref Advice advice)
    {
        var distance = track - StopBefore - vehicle.Along;
        if (distance < 0 || distance > 70 || distance < vehicle.Speed * vehicle.Speed / (2 * 4))
            return;
        var lane = state.On(vehicle.Lane).Vehicles;
        var isFull =
            vehicle.Slot + 1 < lane.Count
            && lane[vehicle.Slot + 1] is { Speed: < 2 } leader
            && leader.Tail < track + ClearAfter + vehicle.Length
            && leader.Along > track;
        if (state.On(vehicle.Lane).IsRailwayClosed || isFull)
            advice.StopIn(distance);
    }
}
