namespace Movaria.Traffic.Rules;

/// <summary>Drives at the legal speed and slows down for bends in time.</summary>
internal static class KeepToSpeedLimit
{
    public static void Advise(Vehicle vehicle, ref Advice advice)
    {
        advice.LimitSpeed(vehicle.Lane.SafeSpeedAt(vehicle.Along) * vehicle.Style.Pace);
        var sight = vehicle.Speed * vehicle.Speed / (2 * 1.8f) + 5;
        if (vehicle.Remaining > sight)
            return;
        foreach (var ahead in new PathAhead(vehicle))
        {
            if (ahead.Distance > sight)
                return;
            if (ahead.Distance > 0)
                advice.LimitSpeedIn(ahead.Distance, ahead.Lane.SafeSpeedAt(0) * vehicle.Style.Pace);
        }
    }
}
