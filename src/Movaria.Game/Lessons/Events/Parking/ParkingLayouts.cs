using Movaria.Game.City;
using Movaria.Game.City.Props;
using Movaria.Game.Driving;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Events.Parking;

/// <summary>A roomy box on the lane to come to a halt in.</summary>
internal sealed class StopLayout : EventLayout
{
    private const float ShortestWarning = 50;

    /// <summary>In m/s².</summary>
    private const float GentleBraking = 2.5f;

    /// <summary>Metres before a box in the lane at which it is announced: enough to brake gently from the speed that is allowed there.</summary>
    public static float WarningBefore(RouteStop stop) => MathF.Max(ShortestWarning, MathF.Pow(stop.Node.Lane.SpeedLimit, 2) / (2 * GentleBraking));

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        point.Add(
            new RouteEventParkCar
            {
                Stretch = stop.Stretch(WarningBefore(stop), after: ParkingSpot.JustPast),
                ParkPosition = point.AddChild("Spot").Transform,
                Task = Advice.StopHere,
                Reward = 50,
                RewardReason = "CORRECT_STOP",
                PositionDelta = 6.25f,
            }
        );
    }
}

/// <summary>The marked bay at the kerb that is nearest to the place, in a gap long enough to drive in forwards.</summary>
internal sealed class ParkLayout : EventLayout
{
    private const float FarthestBay = 6,
        ClearedRadius = 11;

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        var spot = ClearBay(point, stop);
        point.Add(
            new RouteEventParkCar
            {
                Stretch = stop.Stretch(before: 40, after: ParkingSpot.JustPast),
                ParkPosition = spot,
                Task = Advice.Park,
            }
        );
    }

    /// <summary>The nearest bay, with room to drive into it.</summary>
    internal static Transform ClearBay(SceneObject point, RouteStop stop)
    {
        var beside = point.Transform.Position + point.Transform.Right * 3;
        var bay = CityMap.Instance.Places.ParkingBays.MinBy(bay => Vector3.Distance(bay.Position, beside));
        if (bay is null || Vector3.Distance(bay.Position, beside) > FarthestBay || bay.Road.Section != stop.Node.Lane.Road)
            throw new InvalidDataException($"{stop.Place}: there is no parking bay");

        var spot = point.AddChild("Spot").Transform;
        spot.Position = bay.Position;
        DynamicLoadrixManager.Instance.ClearParkedCars(bay.Position - spot.Forward * 4, ClearedRadius);
        return spot;
    }
}
