using Movaria.Cars;

namespace Movaria.Game.Driving;

/// <summary>The engine as the driver knows it: key, starter and rev counter.</summary>
public sealed class VehicleEngine
{
    private readonly VehicleController _car;
    private bool _wasPressed;

    internal VehicleEngine(VehicleController car) => (_car, PeakPower) = (car, DrivingFigures.PeakPower(car.Spec.Engine));

    /// <summary>The starter begins to turn.</summary>
    public event Action? Starting;

    public event Action? Started;

    public event Action? Stopped;

    /// <summary>On from the press of the button until the engine is stopped.</summary>
    public bool Ignition { get; private set; }

    public bool IsRunning { get; private set; }

    public bool IsStarting => Ignition && !IsRunning;

    public bool AutoStartOnThrottle { get; set; } = true;

    /// <summary>Stops the engine and refuses to start it. Lifting the block starts nothing.</summary>
    public bool IsBlocked
    {
        get;
        set
        {
            field = value;
            if (value)
                Stop();
        }
    }

    public float Rpm => _car.State.Rpm;

    /// <summary>Where the limiter cuts in.</summary>
    public float MaxRpm => _car.Spec.Engine.RedlineRpm;

    public bool IsLimiting => _car.State.IsLimiting;

    /// <summary>Share of its full torque that it gives, 0 to 1.</summary>
    public float Load => _car.State.Load;

    /// <summary>What it gives now, in kW.</summary>
    public float Power => _car.State.Power;

    /// <summary>
    /// The most that it gives, in kW. Upgrades set it, also while the car drives: torque, clutch, gears and top speed
    /// follow.
    /// </summary>
    public float PeakPower
    {
        get;
        set
        {
            field = value;
            _car.Simulation?.Strength = Strength;
        }
    }

    /// <summary>All that decides whether a car's engine runs, for the log.</summary>
    public static string DescribeVehicleEngineState(VehicleController? vehicle) =>
        vehicle.Alive is not { Engine: var engine } car
            ? "vehicle=<null>"
            : $"vehicle='{car.Object.Name}', activeSelf={car.Object.Active}, activeInHierarchy={car.Object.ActiveInHierarchy}, "
                + $"ignition={engine.Ignition}, starterActive={engine.IsStarting}, isRunning={engine.IsRunning}, damage={(engine.IsBlocked ? 1 : 0)}";

    /// <summary>Its power against that on record.</summary>
    internal float Strength => PeakPower / DrivingFigures.PeakPower(_car.Spec.Engine);

    public void Start()
    {
        if (Ignition || IsBlocked)
            return;

        Ignition = true;
        Starting?.Invoke();
    }

    /// <summary>Without the starter, for a car that appears ready to go.</summary>
    public void StartAtOnce()
    {
        if (IsRunning || IsBlocked)
            return;

        Ignition = IsRunning = true;
        _car.Simulation?.SetEngine(running: true);
        Started?.Invoke();
    }

    public void Stop()
    {
        if (!Ignition)
            return;

        Ignition = IsRunning = false;
        if (_car.Simulation is { } simulation)
            simulation.Input = simulation.Input with { Ignition = false };
        Stopped?.Invoke();
    }

    public void StartStop()
    {
        if (Ignition)
            Stop();
        else
            Start();
    }

    internal void Step(float throttle)
    {
        if (IsStarting && _car.Simulation is { Input.Ignition: true, State.IsEngineRunning: true })
        {
            IsRunning = true;
            Started?.Invoke();
        }

        // Only a fresh press: who switches the engine off with a foot on the pedal means it.
        bool isPressed = throttle > 0.05f;
        if (isPressed && !_wasPressed && AutoStartOnThrottle)
            Start();
        _wasPressed = isPressed;
    }
}
