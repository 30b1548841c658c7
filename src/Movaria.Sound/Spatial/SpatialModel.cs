namespace Movaria.Sound.Spatial;

/// <summary>What the listener hears of an emitter.</summary>
public readonly record struct Hearing(float Gain, float Pan, float Pitch, float Cutoff);

public static class SpatialModel
{
    private const float SpeedOfSound = 343f;

    public static Hearing Hear(in Listener listener, in Emitter emitter)
    {
        var offset = emitter.Position - listener.Position;
        float distance = offset.Length();
        var direction = distance > 0.01f ? offset / distance : listener.Forward;
        var right = Vector3.Normalize(Vector3.Cross(listener.Up, listener.Forward)); // left-handed world

        // A close source surrounds the listener, so it never sits in one ear only.
        float spread = Math.Clamp(distance / (emitter.Curve.Near * 2f), 0f, 1f);
        float pan = Vector3.Dot(direction, right) * 0.85f * spread;

        float approaching = -Vector3.Dot(emitter.Velocity, direction);
        float following = Vector3.Dot(listener.Velocity, direction);
        float pitch = (SpeedOfSound + Math.Clamp(following, -150f, 150f)) / (SpeedOfSound - Math.Clamp(approaching, -150f, 150f));

        // Air swallows the highs over distance, and the head those from behind.
        float behind = MathF.Max(0f, -Vector3.Dot(direction, listener.Forward)) * spread;
        float cutoff = 20000f / (1f + distance / 60f) * (1f - 0.45f * behind);

        return new Hearing(emitter.Curve.Gain(distance), pan, pitch, cutoff);
    }
}
