using Movaria.Game.City;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Running;
using Movaria.Game.States;
using Movaria.Traffic;

namespace Movaria.Game.Lessons.Events.Hazards;

/// <summary>
/// While the car is in the event's <see cref="Stretch"/>, cars just ahead of it stop without warning: the lead car for certain, others
/// by chance. Its times are fixed steps.
/// </summary>
public sealed class RouteEventTrafficVehicleBraking : RouteEvent
{
    private const int STOP_ODDS = 25,
        MostStopped = 3,
        LeadStopTime = 350;
    private const float MinDistance = 5,
        MaxDistance = 20,
        LeastAlignment = 0.9848f,
        LeastAhead = 0.85f;

    /// <summary>The lead car has got going at this speed, and must brake this far before the end of its block at the latest.</summary>
    private const float UnderWay = 8,
        LastChance = 45;

    private readonly List<StoppedVehicleInfo> _stoppedVehicles = [];
    private int _stopDelay;

    public required LeadCar Lead { get; init; }

    public override bool HappensOnce => true;

    public override Advice Hint => _stoppedVehicles.Exists(static stopped => stopped.StopTime > 0) ? Advice.CarBrakes : Advice.Distance;

    public override void Initialize() { }

    public override void StartEvent(MissionDataPipeline pipeline)
    {
        base.StartEvent(pipeline);
        Lead.LetGo();
        _stopDelay = Chance.Of("braking car").Next(30, 60);
    }

    public override bool ProcessEvent()
    {
        StopLeadCar();
        if (_stoppedVehicles.Count < MostStopped && --_stopDelay <= 0)
            StopNewVehicle();
        foreach (var stopped in _stoppedVehicles)
            stopped.StopVehicle.IsHeld = stopped.StopTime-- > 0;
        return true;
    }

    public override void LazyHide() => Lead.LetGo();

    public override void EndEvent()
    {
        base.EndEvent();
        Cleanup();
    }

    public override void Cleanup()
    {
        foreach (var stopped in _stoppedVehicles)
            stopped.StopVehicle.IsHeld = false;
        _stoppedVehicles.Clear();
    }

    private static bool IsJustAhead(Vehicle other)
    {
        var (way, forward) = (other.Pose.Position - LevelManager.Instance.CarPosition, LevelManager.Instance.CarForward);
        return other.Tram is null
            && way.Length() is >= MinDistance and <= MaxDistance
            && Vector3.Dot(forward, other.Pose.Heading) >= LeastAlignment
            && Vector3.Dot(forward, Vector3.Normalize(way)) >= LeastAhead;
    }

    private void StopLeadCar()
    {
        if (Lead.Vehicle is { } lead && !HasStopped(lead) && (lead.Speed > UnderWay && IsJustAhead(lead) || lead.Remaining < LastChance))
            Stop(lead, LeadStopTime);
    }

    private void StopNewVehicle()
    {
        var chance = Chance.Of("braking car");
        foreach (var vehicle in CityMap.Instance.Traffic.Vehicles)
        {
            if (vehicle != Lead.Vehicle && IsJustAhead(vehicle) && !HasStopped(vehicle) && chance.Next(100) <= STOP_ODDS)
                Stop(vehicle, chance.Next(250, 1000));
        }

        _stopDelay = chance.Next(30, 60);
    }

    private bool HasStopped(Vehicle vehicle)
    {
        foreach (var stopped in _stoppedVehicles)
        {
            if (stopped.StopVehicle == vehicle)
                return true;
        }

        return false;
    }

    private void Stop(Vehicle vehicle, int steps)
    {
        _stoppedVehicles.Add(new(vehicle) { StopTime = steps });
        Log.Info($"Stopped vehicle: {vehicle.Id}");
    }

    private sealed record StoppedVehicleInfo(Vehicle StopVehicle)
    {
        public int StopTime { get; set; }
    }
}
