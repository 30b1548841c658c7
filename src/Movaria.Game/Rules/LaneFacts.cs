using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Roads.Description;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules;

/// <summary>Queries about lanes that several rules share.</summary>
public static class LaneFacts
{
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

    /// <summary>The cosine between the car's heading and the lane's.</summary>
    public static float Agreement(Transform car, LanePoint point) => Vector3.Dot(car.Forward, point.Lane.Curve.DirectionAt(point.Along));
}
