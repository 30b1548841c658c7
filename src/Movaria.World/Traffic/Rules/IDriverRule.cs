namespace Movaria.Traffic.Rules;

/// <summary>
/// One reason to drive slower or stop. All rules are asked for each car in each step, and the strictest answer wins.
/// Everybody decides on the same picture of the street, so a rule reads what it likes and changes nothing.
/// </summary>
public interface IDriverRule
{
    void Advise(Vehicle vehicle, TrafficView traffic, ref Advice advice);
}

/// <summary>Collects the answers of the rules for one car.</summary>
public struct Advice(Vehicle vehicle)
{
    private readonly Vehicle _vehicle = vehicle;
    private float _pressure;

    /// <summary>Metres per second.</summary>
    public float AllowedSpeed { get; private set; } = vehicle.Type.TopSpeed;

    /// <summary>Metres to the nearest point where the car has to stand.</summary>
    public float StoppingDistance { get; private set; } = float.MaxValue;

    public void LimitSpeed(float speed) => AllowedSpeed = MathF.Min(AllowedSpeed, speed);

    /// <summary>Reach a lower speed by the time a distance has been driven.</summary>
    public void LimitSpeedIn(float distance, float speed) => LimitSpeed(MathF.Sqrt(speed * speed + 2 * 1.8f * MathF.Max(distance, 0)));

    public void StopIn(float distance)
    {
        StoppingDistance = MathF.Min(StoppingDistance, distance);
        _pressure = MathF.Max(_pressure, Following.Pressure(_vehicle, distance, 0, 0.4f, 0.5f));
    }

    /// <summary>Keep behind something that moves; the gap runs from bumper to bumper.</summary>
    public void Follow(float gap, float speed) => _pressure = MathF.Max(_pressure, Following.Pressure(_vehicle, gap, speed));

    internal readonly float Acceleration => Following.Accelerate(_vehicle, AllowedSpeed, _pressure);
}
