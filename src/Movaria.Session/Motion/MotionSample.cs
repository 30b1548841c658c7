namespace Movaria.Session.Motion;

/// <summary>Where something was at a moment, and how it moved. Time is that of the room, turning in radians per second.</summary>
public readonly record struct MotionSample(double Time, Vector3 Position, Quaternion Rotation, Vector3 Velocity, Vector3 Turning)
{
    public bool IsStill => Velocity.LengthSquared() < 0.0004f && Turning.LengthSquared() < 0.0004f;
}
