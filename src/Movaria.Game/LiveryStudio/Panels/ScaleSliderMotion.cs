using Movaria.Rendering;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>How fast a size changes while its slider is held off the middle: gently at first, and less while the thumb comes back.</summary>
internal struct ScaleSliderMotion
{
    private const float Acceleration = 4,
        MaxVelocity = 0.8f,
        VelocityDecay = 8;

    private float _distance;

    /// <summary>Change a second.</summary>
    public float Velocity { get; private set; }

    /// <param name="offset">Of the thumb, -1 to 1.</param>
    /// <returns>The change of this frame.</returns>
    public float Evaluate(float offset, float delta)
    {
        float distance = MathF.Min(1, MathF.Abs(offset));
        if (distance <= 0.0001f)
        {
            Slow(VelocityDecay * delta);
        }
        else
        {
            if (Velocity * offset < 0)
                Slow(VelocityDecay * delta);
            float push = Easing.Smooth(distance) * Acceleration;
            Velocity = Math.Clamp(Velocity + MathF.Sign(offset) * push * delta, -MaxVelocity, MaxVelocity);
            if (distance < _distance)
                Slow((1 - distance) * VelocityDecay * delta);
        }

        _distance = distance;
        return Velocity * delta;
    }

    private void Slow(float by) => Velocity = MathF.Sign(Velocity) * MathF.Max(0, MathF.Abs(Velocity) - by);
}
