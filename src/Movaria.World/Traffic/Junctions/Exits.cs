using Movaria.Roads.Network;
using static Movaria.Traffic.Junctions.Judgement;

namespace Movaria.Traffic.Junctions;

/// <summary>Nobody enters a junction that they could not leave again.</summary>
internal static class Exits
{
    public static bool HasRoom(TrafficState state, List<JunctionTraffic.Entry> line, Vehicle vehicle, TurnLane turn)
    {
        // Those on a ring keep it turning, even bumper to bumper; others enter only while it flows.
        if (turn.To.Ring is { } ring)
            return turn.From.Ring is not null || IsRingOpen(state, vehicle, ring);
        var exit = state.On(turn.To);
        var room = float.MaxValue;
        if (exit.Vehicles.Count > 0)
        {
            var last = exit.Vehicles[0];
            room = last.Tail + last.Speed * last.Speed / (2 * 4);
            if (IsDesperate(vehicle) && last.Speed > 1.5f)
                room += vehicle.Length / 2;
        }
        foreach (var leaving in exit.Leaving)
            room = MathF.Min(room, exit.AlongOf(leaving) - leaving.Length);
        foreach (var obstacle in exit.Obstacles)
            if (obstacle.Speed < 2 && obstacle.Blocks(vehicle))
                room = MathF.Min(room, obstacle.Rear);
        if (room == float.MaxValue)
            return true;
        foreach (var entry in line)
            if (entry.Turn.To == turn.To && entry.Vehicle.Lane != turn.To)
                room -= entry.Vehicle.Length + Following.StandingGap;
        return room >= vehicle.Length + Following.StandingGap;
    }

    private static bool IsRingOpen(TrafficState state, Vehicle vehicle, int ring)
    {
        var load = state.RingLoad(ring);
        if (!IsDesperate(vehicle))
            return load < (state.IsPleadedFor(ring) ? 0.3f : 0.45f);
        state.PleadFor(ring);
        return load < 0.5f;
    }
}
