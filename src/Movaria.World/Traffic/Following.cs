namespace Movaria.Traffic;

/// <summary>
/// The improved intelligent driver model: smooth, free of collisions, and steady at the wanted speed.
/// Obstacles are weighed by "pressure", the wanted gap over the real one, so that only the worst one counts.
/// </summary>
internal static class Following
{
    public const float HardestBraking = 8.5f;
    public const float StandingGap = 1.8f;

    public static float Pressure(Vehicle vehicle, float gap, float leaderSpeed, float standingGap = StandingGap, float headway = -1)
    {
        var (speed, type) = (vehicle.Speed, vehicle.Type);
        var closing = speed * (speed - leaderSpeed) / (2 * MathF.Sqrt(type.Acceleration * type.Braking));
        var wanted = standingGap + float.MaxNative(0, speed * (headway < 0 ? vehicle.Style.Headway : headway) + closing);
        return wanted / float.MaxNative(gap, 0.05f);
    }

    public static float Accelerate(Vehicle vehicle, float wantedSpeed, float pressure)
    {
        var (speed, strength) = (vehicle.Speed, vehicle.Type.Acceleration);
        wantedSpeed = float.MaxNative(wantedSpeed, 0.1f);
        var ratio = speed / wantedSpeed;
        float result;
        if (ratio <= 1)
        {
            var free = strength * (1 - ratio * ratio * ratio * ratio);
            result =
                pressure >= 1 ? strength * (1 - pressure * pressure)
                : free < 0.01f ? 0
                : pressure == 0 ? free
                : free * (1 - MathF.Pow(pressure, 2 * strength / free));
        }
        else
        {
            var free = -MathF.Min(8 * (1 - 1 / (ratio * ratio)), 1.4f) * vehicle.Type.Braking;
            result = pressure >= 1 ? free + strength * (1 - pressure * pressure) : free;
        }
        return float.MaxNative(result, -HardestBraking);
    }
}
