namespace Movaria.Interface.Animation;

public enum Ease
{
    Linear,
    Out,
    OutStrong,
    InOut,
}

/// <summary>How a value travels: over a fixed time with an ease, or on a damped spring.</summary>
public readonly record struct Motion(float Seconds, Ease Ease)
{
    public float Stiffness { get; private init; }
    public float Damping { get; private init; }
    public bool IsSpring => Stiffness > 0;

    public static Motion Spring(float stiffness, float damping) => new() { Stiffness = stiffness, Damping = damping };

    public float At(float progress) =>
        Ease switch
        {
            Ease.Out => 1 - MathF.Pow(1 - progress, 2),
            Ease.OutStrong => 1 - MathF.Pow(1 - progress, 4),
            Ease.InOut => progress * progress * (3 - 2 * progress),
            _ => progress,
        };
}
