namespace Movaria.Sound.Spatial;

/// <summary>How a sound gets weaker with distance.</summary>
/// <param name="Near">Full level up to here, in metres.</param>
/// <param name="Far">Silent from here on.</param>
public readonly record struct DistanceCurve(float Near, float Far)
{
    public static readonly DistanceCurve Engine = new(4f, 260f);
    public static readonly DistanceCurve Landmark = new(15f, 600f);

    public float Gain(float distance)
    {
        if (distance >= Far)
            return 0f;
        float fall = Near / MathF.Max(distance, Near); // as in open air: 6 dB less per doubled distance
        float edge = 1f - distance / Far; // reaches exactly zero at the far end, without a step
        return fall * MathF.Min(1f, edge * 4f);
    }
}

/// <summary>Place and movement of a sound in the world.</summary>
public readonly record struct Emitter(Vector3 Position, Vector3 Velocity, DistanceCurve Curve);

/// <summary>The ears, usually at the camera.</summary>
public readonly record struct Listener(Vector3 Position, Vector3 Velocity, Vector3 Forward, Vector3 Up);
