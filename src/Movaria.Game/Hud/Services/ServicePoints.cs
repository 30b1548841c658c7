using Movaria.City;
using Movaria.Game.Cars.Performance;
using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Resources;
using Movaria.Physics.Bodies;
using Movaria.Roads.Description;

namespace Movaria.Game.Hud.Services;

/// <summary>Puts the pumps, chargers, workshops and car washes of a map into service.</summary>
internal sealed class ServicePoints : MapFitting
{
    private const float Reach = 8,
        RowLength = 24;

    public override MapPart Prepare(GeneratedCity city) => new("ServicePoints", points =>
        {
            foreach (var lot in city.Places.Services)
            {
                var (position, heading) = lot.Bay;
                points.AddChild(lot.Place.Kind.ToString(), point =>
                {
                    point.Transform.Pose = Pose.Facing(position, heading);
                    point.Add(new TriggerZone { Shape = ReachOf(lot.Place.Kind) });
                    point.Add(PointOf(lot.Place.Kind));
                });
            }
        });

    /// <summary>Pumps and chargers stand in a row along the street, and each of them serves the car beside it.</summary>
    private static ColliderShape ReachOf(ServiceKind kind) =>
        kind is ServiceKind.Fuel or ServiceKind.Charging ? new BoxCollider(new Vector3(2 * Reach, Reach, RowLength)) : new SphereCollider(Reach);

    private static PointOfInterest PointOf(ServiceKind kind) =>
        kind switch
        {
            ServiceKind.Fuel => new FuelPOI(),
            ServiceKind.Charging => new ElectricFuelPOI(),
            ServiceKind.Repair => new RepairPOI(),
            _ => new CarWashPOI(),
        };
}

/// <summary>A pump, for cars that burn something.</summary>
public sealed class FuelPOI : PointOfInterest
{
    public void InteractWithPOI(float value)
    {
        if (PlayerInside)
            FuelManager.InstanceOrNull?.TakeResource(value, positive: true);
    }

    protected override bool Serves(VehicleController car) =>
        car.Get<CarPerformanceManager>() is { IsInitialized: true, Rig.SelectedSetupType: CarSetupType.Combustion };

    protected override void OnPointReached() => Publish(Topics.PointsOfInterest.GAS_STATION_REACHED);
}

/// <summary>A charger, for cars that don't.</summary>
public sealed class ElectricFuelPOI : PointOfInterest
{
    protected override bool Serves(VehicleController car) =>
        car.Get<CarPerformanceManager>() is { IsInitialized: true, Rig.SelectedSetupType: CarSetupType.Electric };

    protected override void OnPointReached() => Publish(Topics.PointsOfInterest.RECHARGING_STATION_REACHED);
}

public sealed class RepairPOI : PointOfInterest
{
    public void InteractWithPOI(float value)
    {
        if (PlayerInside)
            DamageManager.InstanceOrNull?.TakeResource(value, positive: true);
    }

    protected override void OnPointReached() => Publish(Topics.PointsOfInterest.REPAIR_SHOP_REACHED);
}
