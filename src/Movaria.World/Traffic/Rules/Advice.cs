namespace Movaria.Traffic.Rules;

/// <summary>Collects the answers of the rules for one car.</summary>
internal struct Advice(Vehicle vehicle)
{
    private float _allowedSpeed = vehicle.Type.TopSpeed;
    private float _pressure;
    private bool _isForPlayer;

    public readonly float Acceleration => Following.Accelerate(vehicle, _allowedSpeed, _pressure);

    /// <summary>
    /// How hard the player makes the car brake, in m/s². Braking for a bend or a speed limit isn't counted. 0 if somebody
    /// else gives it more reason to brake. A car that stands can't brake, however close the player is.
    /// </summary>
    public readonly float BrakingForPlayer =>
        _isForPlayer ? MathF.Min(-Following.Accelerate(vehicle, vehicle.Speed, _pressure), vehicle.Speed / TrafficWorld.StepSeconds) : 0;

    public void LimitSpeed(float speed) => _allowedSpeed = float.MinNative(_allowedSpeed, speed);

    /// <summary>Reach a lower speed by the time a distance has been driven.</summary>
    public void LimitSpeedIn(float distance, float speed) => LimitSpeed(MathF.Sqrt(speed * speed + 2 * 1.8f * distance));

    public void StopIn(float distance, bool isForPlayer = false) => Press(Following.Pressure(vehicle, distance, 0, 0.4f, 0.5f), isForPlayer);

    /// <summary>Keep behind something that moves; the gap runs from bumper to bumper.</summary>
    public void Follow(float gap, float speed, bool isPlayer = false) => Press(Following.Pressure(vehicle, gap, speed), isPlayer);

    private void Press(float pressure, bool isForPlayer)
    {
        if (pressure > _pressure)
            (_pressure, _isForPlayer) = (pressure, isForPlayer);
    }
}
