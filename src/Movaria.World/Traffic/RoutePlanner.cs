using Movaria.Roads.Network;

namespace Movaria.Traffic;

/// <summary>Traffic wanders: at each junction a car picks a way on, busy roads more often than quiet ones. Trams follow their line.</summary>
internal static class RoutePlanner
{
    private const int TurnsAhead = 3;
    private const float Unwanted = 0.0001f;
    private const float TooTight = 0.0000001f;

    /// <summary>Fills up the list of coming turns.</summary>
    public static void Extend(Vehicle vehicle, ref Dice dice)
    {
        var lane =
            vehicle.Route.Count > 0 ? vehicle.Route[^1].To
            : vehicle.Lane is TurnLane turn ? turn.To
            : vehicle.Lane;
        while (vehicle.Route.Count < TurnsAhead)
        {
            if ((vehicle.Tram?.Line.TurnFrom(lane) ?? Choose(lane, vehicle.Type, ref dice)) is not { } next)
                return;
            vehicle.Route.Add(next);
            lane = next.To;
        }
    }

    /// <summary>Starts over, for instance after a change of lane or when the way is blocked.</summary>
    public static void Replan(Vehicle vehicle, ref Dice dice, TurnLane? avoid = null)
    {
        vehicle.Route.Clear();
        if (avoid is not null && Choose(avoid.From, vehicle.Type, ref dice, avoid) is { } other)
            vehicle.Route.Add(other);
        Extend(vehicle, ref dice);
    }

    private static TurnLane? Choose(Lane lane, VehicleType type, ref Dice dice, TurnLane? avoid = null)
    {
        var total = 0f;
        foreach (var next in lane.Next)
            total += Weight((TurnLane)next, type, avoid);
        var pick = dice.Next() * total;
        foreach (var next in lane.Next)
            if ((pick -= Weight((TurnLane)next, type, avoid)) < 0)
                return (TurnLane)next;
        return lane.Next.Count > 0 ? (TurnLane)lane.Next[^1] : null;
    }

    private static float Weight(TurnLane turn, VehicleType type, TurnLane? avoid)
    {
        if (type.NeedsRoom && turn.To.LeadsToTrack)
            return TooTight / 1e6f;
        if (type.NeedsRoom && !turn.IsRoomy)
            return turn.To.IsWide ? TooTight : TooTight / 100;
        if (turn == avoid)
            return Unwanted;
        // Three of four cars leave a roundabout at each exit. With fewer, many a one would pass its entry again and again.
        if (turn.From.Ring is not null)
            return turn.To.Ring is null ? 3 : 1;
        return turn.To.Road!.Kind.Attraction * (turn.Direction == TurnDirection.Straight ? 1.5f : 1);
    }
}
