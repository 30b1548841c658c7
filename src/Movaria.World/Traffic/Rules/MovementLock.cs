namespace Movaria.Traffic.Rules;

/// <summary>Lets the game stop a car.</summary>
internal static class MovementLock
{
    public static void Advise(Vehicle vehicle, ref Advice advice) => advice.StopIn(vehicle.Speed * vehicle.Speed / (2 * 4));
}
