namespace Movaria.Traffic.Junctions;

/// <summary>How drivers judge distances and times near a junction.</summary>
internal static class Judgement
{
    private const float FullPatience = 20;

    /// <summary>Metres to a halt when braking firmly, but not in fright.</summary>
    public static float StoppingDistance(Vehicle vehicle) => vehicle.Speed * vehicle.Speed / (2 * 3.2f) + vehicle.Speed * 0.2f;

    /// <summary>From here on a car would have to slow down if it were not let in.</summary>
    public static float AskingDistance(Vehicle vehicle) => 6 + vehicle.Speed * 0.8f + vehicle.Speed * vehicle.Speed / (2 * 1.9f);

    /// <summary>Who has waited this long is let in by those who can still stop with ease.</summary>
    public static bool IsDesperate(Vehicle vehicle) => vehicle.Waiting > 18;

    /// <summary>Seconds to spare before somebody else arrives. Who has waited long dares more, and the other lets them in.</summary>
    public static float Margin(Vehicle vehicle, float seconds) => float.Lerp(seconds, 0.2f, Math.Clamp((vehicle.Waiting - 5) / FullPatience, 0, 1));

    /// <summary>Somebody much faster needs time to slow down behind a car that comes from a side road or a ramp.</summary>
    public static float BrakingTime(Vehicle vehicle, float otherSpeed) => MathF.Max(0, otherSpeed - vehicle.Speed - 9) / 4;

    /// <summary>Seconds to drive a distance, gaining speed up to a limit.</summary>
    public static float TravelTime(Vehicle vehicle, float distance, float limit)
    {
        if (distance <= 0)
            return 0;
        var (speed, gain) = (vehicle.Speed, vehicle.Type.Acceleration * 0.8f);
        if (speed >= limit)
            return distance / limit;
        var boost = (limit * limit - speed * speed) / (2 * gain);
        return boost >= distance
            ? (MathF.Sqrt(speed * speed + 2 * gain * distance) - speed) / gain
            : (limit - speed) / gain + (distance - boost) / limit;
    }
}
