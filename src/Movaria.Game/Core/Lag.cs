namespace Movaria.Game.Core;

/// <summary>Smooths values towards a target, independently of the frame rate.</summary>
public static class Lag
{
    /// <summary>The part of a gap that closes in one frame, if two thirds of it close in <paramref name="seconds"/>.</summary>
    public static float Share(float delta, float seconds) => seconds > 0 ? 1 - MathF.Exp(-delta / seconds) : 1;

    /// <summary>
    /// The new gap to a target that has moved evenly during the frame. With <see cref="Share"/> the gap to such a target
    /// would depend on the frame's length, and uneven frames would show as trembling.
    /// </summary>
    public static float Behind(float gap, float moved, float delta, float seconds)
    {
        if (delta <= 0)
            return gap;

        float share = Share(delta, seconds);
        return gap * (1 - share) + moved * seconds / delta * share;
    }

    /// <summary>Like a needle: it sets off gently and doesn't overshoot.</summary>
    public static float Spring(float value, float target, ref float velocity, float delta, float seconds)
    {
        float rate = 2 / seconds,
            gap = value - target,
            push = (velocity + rate * gap) * delta,
            decay = MathF.Exp(-rate * delta);
        velocity = (velocity - rate * push) * decay;
        return target + (gap + push) * decay;
    }

    public static Vector3 Spring(Vector3 value, Vector3 target, ref Vector3 velocity, float delta, float seconds) =>
        new(
            Spring(value.X, target.X, ref velocity.X, delta, seconds),
            Spring(value.Y, target.Y, ref velocity.Y, delta, seconds),
            Spring(value.Z, target.Z, ref velocity.Z, delta, seconds)
        );
}
