using Movaria.Roads.Network;

namespace Movaria.Traffic.Rules;

/// <summary>
/// Each rule is one reason to drive slower or stop, and the strictest wins. Everybody decides on the same picture of
/// the street, so a rule reads what it likes and changes nothing.
/// </summary>
internal static class Driver
{
    public static Advice Advise(Vehicle vehicle, TrafficState state)
    {
        var advice = new Advice(vehicle);
        KeepToSpeedLimit.Advise(vehicle, ref advice);
        FollowLeader.Advise(vehicle, state, ref advice);
        RespectJunctions.Advise(vehicle, state, ref advice);
        if (vehicle.Detour is { } detour)
            OvertakeWithCare.Advise(vehicle, detour, state, ref advice);
        if (vehicle.Lane is not TurnLane && vehicle.Lane.Crossings.Count > 0)
            GiveWayToPeople.Advise(vehicle, state, ref advice);
        if (state.HasRailways)
            MindTheRailway.Advise(vehicle, state, ref advice);
        if (vehicle.Tram is { } tram)
            StopForPassengers.Advise(vehicle, tram, ref advice);
        if (vehicle.IsHeld)
            MovementLock.Advise(vehicle, ref advice);
        return advice;
    }
}
