namespace Movaria.Physics.Bodies;

/// <summary>A place and a direction in the world.</summary>
public readonly record struct Pose(Vector3 Position, Quaternion Rotation)
{
    public static readonly Pose Origin = new(Vector3.Zero, Quaternion.Identity);

    public Matrix4x4 Matrix => Matrix4x4.CreateFromQuaternion(Rotation) * Matrix4x4.CreateTranslation(Position);

    public static Pose At(Vector3 position) => new(position, Quaternion.Identity);

    /// <summary>Angles in degrees: X pitch (nose down), Y yaw (to the right), Z roll.</summary>
    public static Pose At(Vector3 position, Vector3 angles) => new(position, Degrees.ToRotation(angles));

    /// <summary>Upright, and turned the way of a heading as seen from above.</summary>
    public static Pose Facing(Vector3 position, Vector3 heading) =>
        At(position, new Vector3(0, float.RadiansToDegrees(MathF.Atan2(heading.X, heading.Z)), 0));

    /// <summary>Pointing exactly along a direction, and with its top as near to <paramref name="up"/> as that allows.</summary>
    public static Pose Along(Vector3 position, Vector3 direction, Vector3 up) =>
        new(position, Quaternion.CreateFromRotationMatrix(Matrix4x4.CreateWorld(Vector3.Zero, -direction, up)));

    public static Pose Lerp(in Pose from, in Pose to, float fraction) =>
        new(Vector3.Lerp(from.Position, to.Position, fraction), Quaternion.Slerp(from.Rotation, to.Rotation, fraction));

    public Vector3 ToWorld(Vector3 local) => Position + Vector3.Transform(local, Rotation);

    public Vector3 ToLocal(Vector3 world) => Vector3.Transform(world - Position, Quaternion.Conjugate(Rotation));
}
