using Movaria.City.Plan;
using Movaria.Game.City;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Roads.Description;

namespace Movaria.Game.Hud.Services;

/// <summary>Announces, once a visit, that the car has stopped at a pump, a charger, a workshop or a car wash of the map.</summary>
internal sealed class ServicePlaces : HudPart
{
    private const float StandingSpeed = 1,
        BayRadius = 9.5f;

    // Farther out than the way in, so that shunting at the edge is still the same visit.
    private const float LeftRadius = 12.5f;

    private IReadOnlyList<ServiceLot> _lots = [];
    private ServiceLot? _visited;

    protected override void OnStarted() => _lots = CityMap.InstanceOrNull?.Places.Services ?? [];

    protected override void OnFrame(VehicleController car)
    {
        var position = car.Transform.Position;
        if (_visited is not null && Vector3.Distance(position, _visited.Bay.Position) > LeftRadius)
            _visited = null;
        if (_visited is not null || MathF.Abs(car.Speed) >= StandingSpeed || Keys.IsTaken)
            return;

        for (int i = 0; i < _lots.Count && _visited is null; i++)
        {
            if (Vector3.Distance(position, _lots[i].Bay.Position) < BayRadius && Serves(_lots[i].Place.Kind, car))
                Publish(TopicOf((_visited = _lots[i]).Place.Kind));
        }
    }

    private static bool Serves(ServiceKind kind, VehicleController car) =>
        kind switch
        {
            ServiceKind.Fuel => !car.Spec.Engine.IsElectric,
            ServiceKind.Charging => car.Spec.Engine.IsElectric,
            _ => true,
        };

    private static Topic TopicOf(ServiceKind kind) =>
        kind switch
        {
            ServiceKind.Fuel => Topics.PointsOfInterest.GAS_STATION_REACHED,
            ServiceKind.Charging => Topics.PointsOfInterest.RECHARGING_STATION_REACHED,
            ServiceKind.Repair => Topics.PointsOfInterest.REPAIR_SHOP_REACHED,
            _ => Topics.PointsOfInterest.CAR_WASH_REACHED,
        };
}
