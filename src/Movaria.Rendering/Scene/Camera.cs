namespace Movaria.Rendering.Scene;

/// <summary>From where, and through which lens, a picture is taken.</summary>
public readonly record struct Camera(Vector3 Position, Vector3 Forward)
{
    public Vector3 Up { get; init; } = Vector3.UnitY;

    /// <summary>Vertical field of view in degrees.</summary>
    public float FieldOfView { get; init; } = 55;
    public float Near { get; init; } = .15f;
    public float Far { get; init; } = 4000;

    public static Camera LookAt(Vector3 eye, Vector3 target) => new(eye, Vector3.Normalize(target - eye));

    /// <summary>The foot of what the camera follows, if anything. Crowns of trees that would hide it thin out.</summary>
    public Vector3? Subject { get; init; }

    internal Matrix4x4 View => Matrix4x4.CreateLookToLeftHanded(Position, Forward, Up);

    internal float TanHalf => MathF.Tan(FieldOfView * MathF.PI / 360);

    /// <summary>Clip space as GL wants it, depth -1 to 1 (System.Numerics makes 0 to 1).</summary>
    internal Matrix4x4 Projection(float aspect) =>
        new()
        {
            M11 = 1 / (aspect * TanHalf),
            M22 = 1 / TanHalf,
            M33 = (Far + Near) / (Far - Near),
            M34 = 1,
            M43 = -2 * Far * Near / (Far - Near),
        };
}
