namespace Movaria.Rendering.Scene;

/// <summary>A viewpoint. With <see cref="MapHeight"/> above zero it is a flat map view of that many metres.</summary>
public readonly record struct Camera(Vector3 Position, Vector3 Forward)
{
    public Vector3 Up { get; init; } = Vector3.UnitY;

    /// <summary>Vertical field of view in degrees.</summary>
    public float FieldOfView { get; init; } = 55;
    public float Near { get; init; } = .15f;
    public float Far { get; init; } = 4000;
    public float MapHeight { get; init; }

    public static Camera LookAt(Vector3 eye, Vector3 target, float fieldOfView = 55) =>
        new(eye, Vector3.Normalize(target - eye)) { FieldOfView = fieldOfView };

    internal Matrix4x4 View => Matrix4x4.CreateLookToLeftHanded(Position, Forward, Up);

    internal float TanHalf => MathF.Tan(FieldOfView * MathF.PI / 360);

    /// <summary>Clip space as GL wants it, depth -1 to 1 (System.Numerics makes 0 to 1).</summary>
    internal Matrix4x4 Projection(float aspect)
    {
        if (MapHeight > 0)
            return new Matrix4x4(
                2 / (MapHeight * aspect),
                0,
                0,
                0,
                0,
                2 / MapHeight,
                0,
                0,
                0,
                0,
                2 / (Far - Near),
                0,
                0,
                0,
                -(Far + Near) / (Far - Near),
                1
            );
        return new Matrix4x4(
            1 / (aspect * TanHalf),
            0,
            0,
            0,
            0,
            1 / TanHalf,
            0,
            0,
            0,
            0,
            (Far + Near) / (Far - Near),
            1,
            0,
            0,
            -2 * Far * Near / (Far - Near),
            0
        );
    }
}
