namespace Movaria.Game.OnFoot.Movement;

/// <param name="Input">The stick: right and forward.</param>
/// <param name="CurrentForward">The way the character faces.</param>
/// <param name="MoveSpeed">In m/s, at a full stick.</param>
public readonly record struct CharacterMovementInput(
    Vector2 Input,
    Vector3 CameraForward,
    Vector3 CameraRight,
    Vector3 CurrentForward,
    bool IsGrounded,
    float PreviousVerticalSpeed,
    float PreviousLerpedInputMagnitude,
    float DeltaTime,
    float Gravity,
    float MaxVerticalSpeed,
    float MoveSpeed,
    float InputMagnitudeLerpFactor,
    float RotationDeadZone,
    float SpeedCurveMultiplier = 1
)
{
    /// <summary>From 0 to 1 to a factor of the speed; stands in for <see cref="SpeedCurveMultiplier"/>.</summary>
    public Func<float, float>? SpeedCurve { get; init; }
}

/// <param name="DesiredRotation">Only while <paramref name="ShouldRotate"/>.</param>
public readonly record struct CharacterMovementResult(
    float VerticalSpeed,
    float LerpedInputMagnitude,
    float RealInputMagnitude,
    Vector3 IntendedDirection,
    Vector3 MoveVelocity,
    bool ShouldRotate,
    Quaternion DesiredRotation
)
{
    public float AnimationVerticalBlend => LerpedInputMagnitude;

    public float AnimationMovementSpeed => new Vector2(MoveVelocity.X, MoveVelocity.Z).Length();
}

/// <summary>
/// One step of a character that walks where it faces: the stick turns it and says how fast, and a released stick lets it
/// glide to a stop. This is how characters walk in sessions.
/// </summary>
public static class CharacterMovementCore
{
    public static CharacterMovementResult Evaluate(in CharacterMovementInput input)
    {
        Vector3 forward = DirectionOr(input.CameraForward, Vector3.UnitZ),
            right = DirectionOr(input.CameraRight, Vector3.UnitX),
            intended = forward * input.Input.Y + right * input.Input.X,
            way = DirectionOr(intended, Vector3.Zero);
        float real = input.Input.Length(),
            magnitude = float.Lerp(input.PreviousLerpedInputMagnitude, real, Math.Clamp(input.InputMagnitudeLerpFactor, 0, 1));
        float factor = input.SpeedCurve?.Invoke(Math.Clamp(magnitude, 0, 1))
            ?? (MathF.Abs(input.SpeedCurveMultiplier) < 1e-6f ? 1 : input.SpeedCurveMultiplier);
        bool turns = real > input.RotationDeadZone && way != Vector3.Zero;

        float falling = input.IsGrounded && input.PreviousVerticalSpeed < 0 ? 0 : input.PreviousVerticalSpeed;
        float vertical = MathF.Max(falling + input.Gravity * input.DeltaTime, -input.MaxVerticalSpeed);
        float speed = factor * input.MoveSpeed * magnitude;
        return new(
            vertical,
            magnitude,
            real,
            intended,
            new(speed * input.CurrentForward.X, vertical, speed * input.CurrentForward.Z),
            turns,
            turns ? Pose.Facing(Vector3.Zero, way).Rotation : Quaternion.Identity
        );
    }

    private static Vector3 DirectionOr(Vector3 vector, Vector3 fallback) => vector.LengthSquared() > 0.0001f ? Vector3.Normalize(vector) : fallback;
}
