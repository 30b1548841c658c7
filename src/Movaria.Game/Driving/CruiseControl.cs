namespace Movaria.Game.Driving;

/// <summary>Keeps the speed at which it was switched on, until the driver brakes or something happens to the car.</summary>
public sealed class CruiseControl
{
    private const float SlowestSpeed = 1.5f;

    private readonly VehicleController _car;
    private float _steadyThrottle;

    internal CruiseControl(VehicleController car) => _car = car;

    /// <summary>Stays off unless the car is driving forwards under its own power.</summary>
    public bool IsOn
    {
        get;
        set
        {
            if (value && !field)
                (TargetSpeed, _steadyThrottle) = (_car.Speed, 0.1f);
            field = value && CanCruise && TargetSpeed >= SlowestSpeed;
        }
    }

    /// <summary>In m/s.</summary>
    public float TargetSpeed { get; private set; }

    private bool CanCruise =>
        _car.Engine.IsRunning && _car.Transmission.Gear > 0 && _car.Input is { Brakes: < 0.05f, Handbrake: < 0.05f, Clutch: > 0.5f };

    internal float Throttle(float seconds)
    {
        if (!CanCruise)
            IsOn = false;
        if (!IsOn)
            return 0;

        float missing = TargetSpeed - _car.Speed;
        // While the driver overtakes, what it has learnt about the road stays.
        if (_car.Input.Throttle < 0.05f && missing > -1)
            _steadyThrottle = Math.Clamp(_steadyThrottle + missing * 0.12f * seconds, 0, 1);
        return Math.Clamp(_steadyThrottle + missing * 0.25f, 0, 1);
    }
}
