namespace Movaria.Game.Cameras.Rig;

/// <summary>Position, rotation and lens of a camera for one frame, as they pass through the stages.</summary>
public record struct CameraState(Vector3 Position, Quaternion Orientation, float FieldOfView, float Near)
{
    /// <summary>The point in the world that the camera is about, if there is one.</summary>
    public Vector3? LookAt { get; set; }

    /// <summary>Where that point appears, from (0, 0) at the bottom left to (1, 1).</summary>
    public Vector2 ScreenPosition { get; set; }

    /// <param name="around">Goes round the point looked at instead of straight.</param>
    public static CameraState Lerp(in CameraState from, in CameraState to, float share, bool around = false)
    {
        var mixed = new CameraState(
            Vector3.Lerp(from.Position, to.Position, share),
            Quaternion.Slerp(from.Orientation, to.Orientation, share),
            float.Lerp(from.FieldOfView, to.FieldOfView, share),
            MathF.Min(from.Near, to.Near)
        );
        if (from.LookAt is not { } first || to.LookAt is not { } second)
            return mixed;

        // Both ends look at something: it stays in the picture all the way.
        var target = Vector3.Lerp(first, second, share);
        var (fromAim, toAim) = (Towards(first - from.Position), Towards(second - to.Position));
        if (around)
        {
            float distance = float.Lerp(Vector3.Distance(first, from.Position), Vector3.Distance(second, to.Position), share);
            mixed.Position = target - Vector3.Transform(Vector3.UnitZ * distance, Quaternion.Slerp(fromAim, toAim, share));
        }

        var framing = Quaternion.Slerp(Quaternion.Conjugate(fromAim) * from.Orientation, Quaternion.Conjugate(toAim) * to.Orientation, share);
        return mixed with { Orientation = Towards(target - mixed.Position) * framing, LookAt = target };
    }

    /// <summary>Looking along a direction, with a level horizon.</summary>
    public static Quaternion Towards(Vector3 direction) =>
        Quaternion.CreateFromYawPitchRoll(MathF.Atan2(direction.X, direction.Z), MathF.Atan2(-direction.Y, float.Hypot(direction.X, direction.Z)), 0);

    /// <summary>Turns the view by degrees: X down, Y to the right, Z roll.</summary>
    public void Turn(Vector3 angles) => Orientation *= Degrees.ToRotation(angles);

    /// <summary>Moves the camera along its own axes.</summary>
    public void Shift(Vector3 offset) => Position += Vector3.Transform(offset, Orientation);
}
