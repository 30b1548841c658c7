namespace Movaria.Traffic.Rules;

/// <summary>Stops before a crossing when somebody walks or waits there. Crossings inside junctions belong to the junction.</summary>
internal static class GiveWayToPeople
{
    public static void Advise(Vehicle vehicle, TrafficState state, ref Advice advice)
    {
        foreach (var point in vehicle.Lane.Crossings)
        {
            var distance = point.At - 2 - vehicle.Along;
            if (distance < 0 || distance > 60 || !state.On(point.Crossing).Blocks(vehicle.Lane.Curve.At(point.At)))
                continue;
            // Only who can't stop at all drives on; people wait for those.
            if (distance > vehicle.Speed * vehicle.Speed / (2 * 7.5f))
                advice.StopIn(distance);
        }
    }
}
