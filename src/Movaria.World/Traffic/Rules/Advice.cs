namespace Movaria.Traffic.Rules;

/// <summary>Collects the answers of the rules for one car.</summary>
internal struct Advice(Vehicle vehicle)
{
    private float _allowedSpeed = vehicle.Type.TopSpeed;
    private float _pressure;

    public readonly float Acceleration => Following.Accelerate(vehicle, _allowedSpeed, _pressure);

    public void LimitSpeed(float speed) => _allowedSpeed = float.MinNative(_allowedSpeed, speed);

    /// <summary>Reach a lower speed by the time a distance has been driven.</summary>
    public void LimitSpeedIn(float distance, float speed) => LimitSpeed(MathF.Sqrt(speed * speed + 2 * 1.8f * distance));

    public void StopIn(float distance) => _pressure = float.MaxNative(_pressure, Following.Pressure(vehicle, distance, 0, 0.4f, 0.5f));

    /// <summary>Keep behind something that moves; the gap runs from bumper to bumper.</summary>
    public void Follow(float gap, float speed) => _pressure = float.MaxNative(_pressure, Following.Pressure(vehicle, gap, speed));
}
