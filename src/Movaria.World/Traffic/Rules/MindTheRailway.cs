namespace Movaria.Traffic.Rules;

/// <summary>Waits for trains, and never stops on the track.</summary>
internal sealed class MindTheRailway : IDriverRule
{
    private const float StopBefore = 4;
    private const float ClearAfter = 3;

    public void Advise(Vehicle vehicle, TrafficView traffic, ref Advice advice)
    {
        if (vehicle.Lane.RailwayAt is not { } track)
            return;
        var distance = track - StopBefore - vehicle.Along;
        if (distance < 0 || distance > 70 || distance < vehicle.Speed * vehicle.Speed / (2 * 4))
            return;
        var lane = traffic.State.On(vehicle.Lane).Vehicles;
        var isFull =
            vehicle.Slot + 1 < lane.Count
            && lane[vehicle.Slot + 1] is { Speed: < 2 } leader
            && leader.Along - leader.Length < track + ClearAfter + vehicle.Length
            && leader.Along > track;
        if (traffic.State.TrainPasses || isFull)
            advice.StopIn(distance);
    }
}
