using Movaria.Game.City;
using Movaria.Game.City.Props;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Events.Parking;

/// <summary>A roomy box on the lane to come to a halt in.</summary>
internal sealed class StopLayout : EventLayout
{
    public override void Furnish(SceneObject point, RouteStop stop)
    {
        AddArea(point, new RouteEventActiveArea(), Zone(width: 32, length: 70, ahead: -19));
        point.Add(
            new RouteEventParkCar
            {
                RouteCollider = point.Add(Zone(width: 24, length: 54, ahead: -23)),
                ParkPosition = point.AddChild("Spot").Transform,
                Task = Advice.StopHere,
                Reward = 50,
                RewardReason = "CORRECT_STOP",
                PositionDelta = 6.25f,
                CanBeMissed = !stop.IsLast,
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
        AddArea(point, new RouteEventActiveArea(), Zone(width: 32, length: 64, ahead: -12));
        point.Add(
            new RouteEventParkCar
            {
                RouteCollider = point.Add(Zone(width: 24, length: 44, ahead: -18)),
                ParkPosition = spot,
                Task = Advice.Park,
                CanBeMissed = !stop.IsLast,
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
