namespace Movaria.Game.Driving;

/// <summary>How a car that is to be parked lies to its spot.</summary>
public enum ParkingState
{
    OnItsWay,
    TooShort,
    TooFar,
    Askew,
    Right,
}

/// <summary>Decides whether a car stands on a marked spot, and the right way round.</summary>
/// <param name="PositionDelta">The square of how many metres the car may be off.</param>
/// <param name="RotationDelta">In degrees.</param>
/// <param name="VelocityDelta">In m/s: anything slower stands.</param>
public sealed record ParkingSpot(Transform Place, float PositionDelta, float RotationDelta, float VelocityDelta = 0.1f)
{
    /// <summary>The metres that it takes to line a car up with the spot.</summary>
    private const float RunUp = 6;

    public bool CarStillGoing(VehicleController car, out bool facingTheWrongWay)
    {
        facingTheWrongWay = IsAskew(car);
        return OffsetOf(car).LengthSquared() > PositionDelta || car.Velocity.Length() > VelocityDelta;
    }

    public ParkingState StateOf(VehicleController car)
    {
        var (off, tolerance, isAskew) = (OffsetOf(car), MathF.Sqrt(PositionDelta), IsAskew(car));
        if (off.Length() <= tolerance && !isAskew)
            return ParkingState.Right;
        if (off.Z > tolerance)
            return ParkingState.TooFar;
        if (isAskew || MathF.Abs(off.X) >= 0.8f * tolerance)
            return off.Z > -RunUp ? ParkingState.Askew : ParkingState.OnItsWay;
        return off.Z < 0 ? ParkingState.TooShort : ParkingState.OnItsWay;
    }

    /// <summary>Seen from above: a kerb or a camber must not eat the tolerance.</summary>
    public Vector3 OffsetOf(VehicleController car) => Place.ToLocal(car.Transform.Position) with { Y = 0 };

    private bool IsAskew(VehicleController car)
    {
        float alike = MathF.Min(1, MathF.Abs(Quaternion.Dot(car.Transform.Rotation, Place.Rotation)));
        return float.RadiansToDegrees(2 * MathF.Acos(alike)) > RotationDelta;
    }
}
