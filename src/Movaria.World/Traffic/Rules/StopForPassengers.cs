using Movaria.Traffic.Trams;

namespace Movaria.Traffic.Rules;

/// <summary>Brings a tram to a halt beside its platform, and keeps it there until the doors are shut.</summary>
internal static class StopForPassengers
{
    public static void Advise(Vehicle vehicle, Tram tram, ref Advice advice)
    {
        if (tram.ToStand is not { } way)
            return;
        // After an accident nobody waits for a place to stop.
        var needed = tram.Purpose == Tram.StoppingPurpose.Accident ? vehicle.Speed * vehicle.Speed / (2 * 5) : 0;
        advice.StopIn(MathF.Max(way, needed));
    }
}
