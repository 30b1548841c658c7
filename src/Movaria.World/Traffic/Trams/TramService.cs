/*
 * Compares the trams on the road with those that should run, at every traffic step. It takes out
 * types that no longer run, sends a tram for each line and type that has none, then steps them
 * all. The shared vehicle list is its only record of what is out, so a tram counts as missing only
 * once it has been removed from there.
 */
using Movaria.Roads.Network;

namespace Movaria.Traffic.Trams;

/// <summary>Keeps one tram of each type on every line, and brings another one for a tram that had an accident.</summary>
internal sealed class TramService(TrafficState state, TrafficOptions options, List<Vehicle> vehicles, Action<Vehicle> add, Action<Vehicle> remove)
{
    /// <summary>Metres that stay free around the player when the streets are first filled.</summary>
    private const float AroundFocus = 45;

    /// <summary>
    /// Metres between a new tram's nose and the end of its lane.
    /// </summary>
    private const float BeforeLine = 12;

    private int _nextId = 1_000_000;

    public void Step(Vector3 focus, bool isFirst, float seconds)
    {
        if (state.Network.Trams.Count == 0)
            return;
        // Backwards, because removing shortens this same list.
        for (var i = vehicles.Count - 1; i >= 0; i--)
            if (vehicles[i] is { Tram: not null } vehicle && !Runs(vehicle.Type) && (isFirst || !options.IsInSight(vehicle.Pose.Position)))
                remove(vehicle);
        // Counted, since this runs all the time and must leave no garbage.
        for (var i = 0; i < state.Network.Trams.Count; i++)
        for (var type = 0; type < TramTypes.All.Count; type++)
            if (state.Network.Trams[i] is var line && Runs(TramTypes.All[type]) && !IsOut(line, TramTypes.All[type]))
                Send(line, TramTypes.All[type], firstLane: line.Lanes.Count * type / TramTypes.All.Count / 2 * 2, focus, isFirst);
        foreach (var vehicle in vehicles)
            vehicle.Tram?.Step(seconds);
    }

    /// <summary>
    /// A VehicleCount of 0 stops trams as well as cars.
    /// </summary>
    private bool Runs(VehicleType type) => options.VehicleCount > 0 && (type.StopsForPassengers || options.HasHeritageTrams);

    private bool IsOut(TramLine line, VehicleType type)
    {
        foreach (var vehicle in vehicles)
            if (vehicle.Type == type && vehicle.Tram!.Line == line)
                return true;
        return false;
    }

    /// <summary>
    /// Tries every second lane, once round the line. With 10 lanes the second type starts at 10 * 1
    /// / 2 / 2 * 2 = 4, then tries 6, 8, 0 and 2. If none suits, the next step tries again.
    /// </summary>
    private void Send(TramLine line, VehicleType type, int firstLane, Vector3 focus, bool isFirst)
    {
        for (var i = 0; i < line.Lanes.Count; i += 2)
        {
            var lane = line.Lanes[(firstLane + i) % line.Lanes.Count];
            var along = lane.Length - BeforeLine;
            // The tail must fit too: 22.5 m of tram needs a lane of 34.5 m.
            if (along < type.Length || !IsFree(lane))
                continue;
            var nose = lane.Curve.At(along);
            var tail = lane.Curve.At(along - type.Length);
            var isHidden = isFirst
                ? MathF.Min(Vector3.Distance(nose, focus), Vector3.Distance(tail, focus)) > AroundFocus
                : !options.IsInSight(nose) && !options.IsInSight(tail);
            if (!isHidden)
                continue;

            var vehicle = new Vehicle();
            vehicle.Renew(_nextId++, type, new DriverStyle(Pace: 1, Headway: 1.5f, Courtesy: 0), lane, along, line);
            state.On(lane).Insert(vehicle);
            // Throwaway dice, so the world's own sequence isn't advanced.
            Dice unused = default;
            RoutePlanner.Extend(vehicle, ref unused);
            // Needs lane and place set; it also picks the first stop. Listeners to add then see a
            // finished pose.
            vehicle.ResetPose();
            add(vehicle);
            return;
        }
    }

    /// <summary>Nobody is on it, or about to drive onto it.</summary>
    private bool IsFree(Lane lane)
    {
        var traffic = state.On(lane);
        if (traffic.Vehicles.Count + traffic.Obstacles.Count + traffic.Leaving.Count > 0)
            return false;
        foreach (var turn in lane.Previous)
            if (state.On(turn).Vehicles.Count > 0)
                return false;
        // A negative tail still reaches back into this lane.
        foreach (var turn in lane.Next)
        foreach (var vehicle in state.On(turn).Vehicles)
            if (vehicle.Tail < 0)
                return false;
        return true;
    }
}
