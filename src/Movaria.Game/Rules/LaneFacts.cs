using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules;

/// <summary>Queries about lanes that several rules share.</summary>
public static class LaneFacts
{
    /// <summary>The cosine of 120°.</summary>
    private const float Against = -0.5f;

    /// <summary>Metres by which a car's middle is over that of the road at most while it still counts as driving along the middle.</summary>
    private const float AlongTheMiddle = 1;

    /// <summary>The last metres of a ramp are for getting up to the speed of the motorway: its limit counts there already.</summary>
    public const float RunUp = 80;

    extension(TurnLane turn)
    {
        public bool JoinsMotorway => turn is { FromArm.Road.Kind.Style: RoadStyle.Ramp, ToArm.Road.Kind.Style: RoadStyle.Highway };

        public bool LeavesMotorway => turn is { FromArm.Road.Kind.Style: RoadStyle.Highway, ToArm.Road.Kind.Style: RoadStyle.Ramp };

        /// <summary>What a driver who takes it shows.</summary>
        public BlinkerState Signal =>
            turn.Indicator switch
            {
                Indicator.Left => BlinkerState.Left,
                Indicator.Right => BlinkerState.Right,
                _ => BlinkerState.None,
            };

        public bool IsOnMotorway => turn.FromArm.Road.Kind.Style == RoadStyle.Highway || turn.ToArm.Road.Kind.Style == RoadStyle.Highway;
    }

    /// <summary>The nearest lane or turn, whichever way it runs.</summary>
    public static LanePoint? LaneUnder(Transform car, float reach) => CityMap.InstanceOrNull?.Network.Index.Nearest(car.Position, reach);

    /// <summary>The nearest lane or turn of those that don't run across the car's way or against it.</summary>
    public static LanePoint? LaneFollowedBy(Transform car, float reach) =>
        CityMap.InstanceOrNull?.Network.Index.Nearest(car.Position, reach, car.Forward);

    /// <summary>
    /// Whether a car follows the road on the side of those who come towards it: all of it, or most. On streets without
    /// lines everybody drives along the middle.
    /// </summary>
    /// <param name="point">Of the lane under it.</param>
    public static bool IsOnWrongHalf(VehicleController car, LanePoint point)
    {
        var (lane, along, _) = point;
        if (Agreement(car.Transform, point) >= Against || lane.Road is not { } road)
            return false;

        var fromLane = car.Transform.Position - lane.Curve.At(along);
        float overMiddle = road.Kind.LaneWidth / 2 + Vector3.Dot(fromLane, Ground.Right(lane.Curve.DirectionAt(along)));
        return road.IsOneWay || lane.Left is not null || overMiddle > MathF.Min(AlongTheMiddle, car.Design.Size.Width / 2);
    }

    /// <summary>The cosine between the car's heading and the lane's.</summary>
    public static float Agreement(Transform car, LanePoint point) => Vector3.Dot(car.Forward, point.Lane.Curve.DirectionAt(point.Along));
}
