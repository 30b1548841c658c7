namespace Movaria.Game.Cameras.Turning;

/// <summary>How far a view may be turned, in degrees.</summary>
public readonly record struct AngleInterval(float Minimum, float Maximum)
{
    /// <summary>Has no ends: angles wrap round.</summary>
    public static readonly AngleInterval FullCircle = new(0, 360);

    public AngleInterval Mirrored => this == FullCircle ? this : new(-Maximum, -Minimum);

    public float Limit(float angle) => this == FullCircle ? angle - 360 * MathF.Floor(angle / 360) : Math.Clamp(angle, Minimum, Maximum);

    /// <summary>Part of the way to a target: by the shorter arc, unless that leads past an end.</summary>
    public float Step(float angle, float target, float share) =>
        Limit(angle + (this == FullCircle ? Degrees.Between(angle, target) : target - angle) * share);
}
