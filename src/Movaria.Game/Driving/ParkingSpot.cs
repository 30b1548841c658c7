namespace Movaria.Game.Driving;

/// <summary>Decides whether a car stands on a marked spot, and the right way round.</summary>
/// <param name="PositionDelta">The square of how many metres the car may be off.</param>
/// <param name="RotationDelta">In degrees.</param>
/// <param name="VelocityDelta">In m/s: anything slower stands.</param>
public sealed record ParkingSpot(Transform Place, float PositionDelta, float RotationDelta, float VelocityDelta = 0.1f)
{
    public bool CarStillGoing(VehicleController car, out bool facingTheWrongWay)
    {
        float alike = MathF.Min(1, MathF.Abs(Quaternion.Dot(car.Transform.Rotation, Place.Rotation)));
        facingTheWrongWay = float.RadiansToDegrees(2 * MathF.Acos(alike)) > RotationDelta;
        return OffsetOf(car).LengthSquared() > PositionDelta || car.Velocity.Length() > VelocityDelta;
    }

    /// <summary>Seen from above: a kerb or a camber must not eat the tolerance.</summary>
    public Vector3 OffsetOf(VehicleController car) => Place.ToLocal(car.Transform.Position) with { Y = 0 };
}
