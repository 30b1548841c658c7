namespace Movaria.Game.Driving;

/// <summary>How a car that is to be parked lies to its spot, and so what brings it in.</summary>
public enum ParkingState
{
    OnItsWay,

    /// <summary>The spot is straight ahead.</summary>
    TooShort,

    /// <summary>The spot is behind the car.</summary>
    TooFar,

    /// <summary>At an angle or to the side: it takes a new run.</summary>
    Askew,

    /// <summary>The car has to turn round first.</summary>
    WrongWayRound,
    Right,
}

/// <summary>Decides whether a car stands on a marked spot, and the right way round.</summary>
/// <param name="PositionDelta">The square of how many metres the car may be off.</param>
/// <param name="RotationDelta">In degrees.</param>
/// <param name="VelocityDelta">In m/s: anything slower stands.</param>
public sealed record ParkingSpot(Transform Place, float PositionDelta, float RotationDelta, float VelocityDelta = 0.1f)
{
    /// <summary>With the car's tail so many metres past it anybody would reverse.</summary>
    public const float JustPast = 30;

    /// <summary>In metres: what it takes to line a car up with the spot, and how far before it a car may have stopped short.</summary>
    private const float RunUp = 6,
        JustShort = 15;

    /// <summary>The cosine of 45°: the road may bend behind the spot.</summary>
    private const float SameWay = 0.7f;

    public bool CarStillGoing(VehicleController car, out bool facingTheWrongWay)
    {
        facingTheWrongWay = IsAskew(car);
        return OffsetOf(car).LengthSquared() > PositionDelta || car.Velocity.Length() > VelocityDelta;
    }

    /// <summary>Judged by where the spot lies as seen from the car, so it is true whichever way the car has come.</summary>
    public ParkingState StateOf(VehicleController car)
    {
        var spot = car.Transform.ToLocal(Place.Position);
        float distance = OffsetOf(car).Length(),
            tolerance = MathF.Sqrt(PositionDelta);
        bool isAskew = IsAskew(car),
            isInLine = !isAskew && MathF.Abs(spot.X) < 0.8f * tolerance;
        if (distance <= tolerance && !isAskew)
            return ParkingState.Right;
        float alike = Vector3.Dot(car.Transform.Forward, Place.Forward);
        if (alike < 0)
            return distance < JustShort ? ParkingState.WrongWayRound : ParkingState.OnItsWay;
        if (distance < RunUp && !isInLine)
            return ParkingState.Askew;
        if (spot.Z < 0)
            return distance + car.Design.Size.TailZ < JustPast && alike > SameWay ? ParkingState.TooFar : ParkingState.OnItsWay;
        return distance < JustShort && isInLine ? ParkingState.TooShort : ParkingState.OnItsWay;
    }

    /// <summary>Seen from above: a kerb or a camber must not eat the tolerance.</summary>
    public Vector3 OffsetOf(VehicleController car) => Place.ToLocal(car.Transform.Position) with { Y = 0 };

    private bool IsAskew(VehicleController car)
    {
        float alike = MathF.Min(1, MathF.Abs(Quaternion.Dot(car.Transform.Rotation, Place.Rotation)));
        return float.RadiansToDegrees(2 * MathF.Acos(alike)) > RotationDelta;
    }
}
