namespace Movaria.Session.Motion;

/// <summary>Dead reckoning: predicts where a car is a moment after its last update. It goes on turning, and getting faster or slower.</summary>
internal static class Continuation
{
    /// <summary>So long it is trusted; after that the car rolls to a halt, so that it doesn't drive through houses.</summary>
    private const float Trusted = 0.45f;

    private const float HaltTime = 0.3f;

    /// <summary>The most that a car is pushed sideways, in m/s².</summary>
    private const float Grip = 11;

    public static MotionSample Of(in MotionSample last, float push, double time)
    {
        float age = (float)(time - last.Time);
        float driven = age <= Trusted ? age : Trusted + HaltTime * (1 - MathF.Exp((Trusted - age) / HaltTime));
        float going = age <= Trusted ? 1 : MathF.Exp((Trusted - age) / HaltTime);

        float speed = last.Velocity.Length();
        if (speed < 0.01f)
            return last with { Time = time };

        // A pedal rarely stays where it is for long: count on half of the change, and never on driving backwards.
        push = Math.Clamp(push, -12, 8);
        float pushed = MathF.Min(driven, 0.35f);
        if (push < 0)
            pushed = MathF.Min(pushed, speed / -push);
        float newSpeed = MathF.Max(0, speed + push * pushed);
        float way = speed * driven + push * pushed * (driven - pushed / 2);
        way = MathF.Max(0, way);

        // Where the car goes bends with the car, but no more than tyres can hold: one that spins slides straight on.
        float rate = Math.Clamp(last.Turning.Y, -Grip / speed, Grip / speed);
        float bent = rate * driven;
        Vector3 direction = last.Velocity / speed;
        Vector3 chord = Vector3.Transform(direction, Quaternion.CreateFromAxisAngle(Vector3.UnitY, bent / 2));
        float shortened = MathF.Abs(bent) < 0.001f ? 1 : MathF.Sin(bent / 2) / (bent / 2);
        return new MotionSample(
            time,
            last.Position + chord * (way * shortened),
            Quaternion.Normalize(Turns.ToRotation(new Vector3(0, last.Turning.Y * driven, 0)) * last.Rotation),
            Vector3.Transform(direction, Quaternion.CreateFromAxisAngle(Vector3.UnitY, bent)) * (newSpeed * going),
            last.Turning * going
        );
    }
}
