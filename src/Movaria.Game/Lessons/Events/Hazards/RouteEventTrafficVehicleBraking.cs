using Movaria.Game.City;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Running;
using Movaria.Game.States;
using Movaria.Traffic;

namespace Movaria.Game.Lessons.Events.Hazards;

/// <summary>While the car is in the active area, cars just ahead of it stop without warning. Its times are fixed steps.</summary>
public sealed class RouteEventTrafficVehicleBraking : RouteEvent
{
    private const int STOP_ODDS = 25,
        MostStopped = 3;
    private const float MinDistance = 5,
        MaxDistance = 20,
        LeastAlignment = 0.9848f,
        LeastAhead = 0.85f;

    private readonly List<StoppedVehicleInfo> _stoppedVehicles = [];
    private int _stopDelay;

    public override Advice Hint => Advice.Distance;

    public static bool IsJustAhead(VehiclePose other, Vector3 position, Vector3 forward)
    {
        var way = other.Position - position;
        return way.Length() is >= MinDistance and <= MaxDistance
            && Vector3.Dot(forward, other.Heading) >= LeastAlignment
            && Vector3.Dot(forward, Vector3.Normalize(way)) >= LeastAhead;
    }

    public override void Initialize() { }

    public override void StartEvent(MissionDataPipeline pipeline)
    {
        base.StartEvent(pipeline);
        _stopDelay = Chance.Of("braking car").Next(30, 60);
    }

    public override bool ProcessEvent()
    {
        if (!IsInsideActiveArea)
            return false;

        if (_stoppedVehicles.Count < MostStopped && --_stopDelay <= 0)
            StopNewVehicle();
        foreach (var stopped in _stoppedVehicles)
            stopped.StopVehicle.IsHeld = stopped.StopTime-- > 0;
        return true;
    }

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

    private void StopNewVehicle()
    {
        var level = LevelManager.Instance;
        foreach (var vehicle in CityMap.Instance.Traffic.Vehicles.Except(_stoppedVehicles.Select(stopped => stopped.StopVehicle)).ToList())
        {
            if (Chance.Of("braking car").Next(100) > STOP_ODDS || !IsJustAhead(vehicle.Pose, level.CarPosition, level.CarForward))
                continue;

            _stoppedVehicles.Add(new(vehicle) { StopTime = Chance.Of("braking car").Next(250, 1000) });
            Log.Info($"Stopped vehicle: {vehicle.Id}");
        }

        _stopDelay = Chance.Of("braking car").Next(30, 60);
    }

    private sealed record StoppedVehicleInfo(Vehicle StopVehicle)
    {
        public int StopTime { get; set; }
    }
}
