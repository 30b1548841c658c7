namespace Movaria.Traffic.Rules;

/// <summary>Lets the game stop a car.</summary>
internal sealed class MovementLock : IDriverRule
{
    public void Advise(Vehicle vehicle, TrafficState state, ref Advice advice)
    {
        if (vehicle.IsHeld)
            advice.StopIn(vehicle.Speed * vehicle.Speed / (2 * 4));
    }
}
