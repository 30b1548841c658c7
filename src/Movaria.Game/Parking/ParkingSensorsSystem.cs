using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Physics.Queries;

namespace Movaria.Game.Parking;

/// <summary>
/// The parking sensors of the player's car: while it rolls slowly they measure five times a second how near the next
/// obstacle is.
/// </summary>
public sealed class ParkingSensorsSystem : Component
{
    private const float SPEED_THRESHOLD = 5.6f,
        SENSOR_CHECK_INTERVAL = 0.2f;

    /// <summary>What faces up like this is no obstacle but the road: a ramp, or a hill ahead.</summary>
    private const float GroundFrom = 0.7f;

    [Inject]
    private PhysicsModule _physics;
    private readonly List<ParkingSensor> _sensorsList = new(16),
        _workSensors = new(16);
    private readonly Observable<bool> _useParkingSensor = new(true);
    private VehicleController _vc = null!;
    private bool _pausedForLocalExit;
    private float _sinceSweep;

    /// <summary>An obstacle nearer than so many metres is far, near, or very near.</summary>
    public float FarThreshold { get; init; } = 2.7f;

    public float MediumThreshold { get; init; } = 1.8f;

    public float NearThreshold { get; init; } = 0.4f;

    public float MaxDistance { get; init; } = 3;

    /// <summary>Metres that the sweep begins behind the bumper, to notice also what touches it.</summary>
    public float RaycastIndent { get; init; } = 1;

    /// <summary>Of the sphere that each sensor sends out.</summary>
    public float Radius { get; init; } = 0.3f;

    /// <summary>Whether they measure now: the engine runs, the car is slow, and its driver wants them.</summary>
    public Observable<bool> Active { get; } = new(false);

    public Dictionary<string, ParkingSensor> SensorPositions { get; } = [];

    /// <summary>False while a trailer stands in front of them.</summary>
    public bool RearSensorsActive { get; private set; } = true;

    public bool IsWanted => _useParkingSensor.Value;

    /// <summary>After each sweep: whether anything is near, and how near.</summary>
    public event Action<bool, float>? OnDetectionUpdated;

    public event Action? ActiveSensorsChanged;

    public void ToggleUseParkingSensors() => SetUseParkingSensors(!IsWanted);

    public void SetUseParkingSensors(bool enabled)
    {
        if (enabled != IsWanted)
            _useParkingSensor.Set(enabled);
    }

    protected override void OnCreated()
    {
        _vc = Object.GetInParents<VehicleController>()!;
        _useParkingSensor.OnValueChanged += _ => UpdateActiveState();
        // A lesson's trailer is coupled before this car has had its first frame.
        Listen(Topics.Car.TRAILER_ATTACHED, _ => SetRearSensors(false));
        Listen(Topics.Car.TRAILER_DETACHED, () => SetRearSensors(true));
        Listen(Topics.Car.INSIDE_CAR_STATE_CHANGED, PauseOutside);
    }

    protected override void OnStarted()
    {
        foreach (var sensor in Object.GetAllInChildren<ParkingSensor>())
            sensor.RegisterSensor(this);
        _sensorsList.AddRange(SensorPositions.Values);
        BuildWorkSensors();
        Publish(Topics.Car.PARKING_SENSORS_INITIALIZED, this);
    }

    protected override void OnFixedStep()
    {
        _sinceSweep += Time.Delta;
        if (_sinceSweep < SENSOR_CHECK_INTERVAL)
            return;

        _sinceSweep = 0;
        UpdateActiveState();
        if (Active.Value)
            Sweep();
    }

    protected override void OnDisabled() => SetActive(false);

    private void Sweep()
    {
        float closest = float.PositiveInfinity;
        foreach (var sensor in _workSensors)
        {
            float? distance = Measure(sensor.Transform);
            closest = MathF.Min(closest, distance ?? closest);
            sensor.Tell(distance);
        }

        OnDetectionUpdated?.Invoke(closest < float.PositiveInfinity, closest);
    }

    private float? Measure(Transform sensor)
    {
        var from = sensor.Position - sensor.Forward * (RaycastIndent + Radius);
        var others = new CastFilter(Layers.All.Mask, Ignore: _vc.Rigid);
        return
            _physics.World.Queries.SphereCast(from, Radius, sensor.Forward, RaycastIndent + MaxDistance, others, out var hit)
            && hit.Normal.Y < GroundFrom
            ? MathF.Max(0, hit.Distance - RaycastIndent)
            : null;
    }

    private void UpdateActiveState() => SetActive(IsWanted && !_pausedForLocalExit && _vc.Engine.IsRunning && MathF.Abs(_vc.Speed) < SPEED_THRESHOLD);

    private void SetActive(bool wanted)
    {
        if (wanted == Active.Value)
            return;

        Active.Set(wanted);
        if (!wanted)
            OnDetectionUpdated?.Invoke(false, float.PositiveInfinity);
    }

    private void PauseOutside(bool isInCar)
    {
        _pausedForLocalExit = !isInCar;
        UpdateActiveState();
    }

    private void SetRearSensors(bool active)
    {
        if (active == RearSensorsActive)
            return;

        RearSensorsActive = active;
        BuildWorkSensors();
        Log.Info(active ? "[ParkingSensorsSystem] Back sensors reactivated." : "[ParkingSensorsSystem] Back sensors deactivated for this session.");
    }

    private void BuildWorkSensors()
    {
        _workSensors.Clear();
        foreach (var sensor in _sensorsList)
        {
            if (sensor.Enabled && (RearSensorsActive || !sensor.IsRearSensor))
                _workSensors.Add(sensor);
        }

        ActiveSensorsChanged?.Invoke();
    }
}
