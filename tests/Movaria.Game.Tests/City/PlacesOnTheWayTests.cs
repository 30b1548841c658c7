/*
 * Checks places that act on a player passing through: tunnels that lock the view, and pumps,
 * chargers and workshops that serve a car. The tests put a zone around the car or the car into a
 * zone, let some time pass for it to be noticed, and read the result. The last one uses the
 * service lots of the map instead of zones of its own.
 */
using Movaria.City;
using Movaria.Game.Cameras;
using Movaria.Game.Cars.Performance;
using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Resources;
using Movaria.Game.Hud.Services;
using Movaria.Game.OnFoot;
using Movaria.Game.States;
using Movaria.Game.Towing;
using Movaria.Physics.Bodies;
using Movaria.Roads.Description;

namespace Movaria.Game.Tests.City;

public class PlacesOnTheWayTests
{
    [Fact]
    public void ATunnelKeepsTheViewUntilThePlayerHimselfHasLeftIt()
    {
        using var street = new Street();
        var (host, cameras, place) = (street.Host, street.Host.Get<CameraData>(), street.Car.Transform.Pose);
        street.TakeAwayTheTraffic();
        cameras.SetCameraMode(CameraMode.Exterior);
        host.World.Create("Tunnels", home =>
            home.Add(new TunnelZoneTrigger { Tunnels = [new Zone(ZoneKind.Tunnel, place.Position, Vector3.UnitZ, new Vector3(15))] })
        );
        // The trailer stands 6 m aside, inside the tunnel zone too. When it is destroyed, the zone
        // must not take that for the player leaving.
        host.Finish(host.Get<TrailerFactory>().Bring("box", Pose.At(place.Position + Vector3.UnitX * 6)));
        host.StepFor(.3f);
        Assert.Equal((CameraMode.Interior, true), (cameras.CameraMode, cameras.IsCameraSwitchLocked));

        host.Get<TrailerFactory>().Trailers[^1].Object.Destroy();
        host.StepFor(.3f);
        Assert.Equal((CameraMode.Interior, true), (cameras.CameraMode, cameras.IsCameraSwitchLocked));

        // On foot the view is exterior even in the tunnel. Getting back in must return to the
        // interior view, as the car is still inside.
        var feet = host.World.Find<FreeRideEnterExit>()!;
        feet.Press();
        host.StepFor(.3f);
        Assert.Equal((true, CameraMode.Exterior), (feet.IsOutside, cameras.CameraMode));
        feet.Press();
        host.StepFor(.3f);
        Assert.Equal((false, CameraMode.Interior), (feet.IsOutside, cameras.CameraMode));

        // Forty metres on is outside the zone, so the view chosen before the tunnel comes back and
        // the lock ends.
        street.Car.Teleport(place with { Position = place.ToWorld(Vector3.UnitZ * 40) });
        host.StepFor(.3f);
        Assert.Equal((CameraMode.Exterior, false), (cameras.CameraMode, cameras.IsCameraSwitchLocked));

        cameras.SetCameraMode(CameraMode.Bonnet);
        street.Car.Teleport(place);
        host.StepFor(.3f);
        feet.Press();
        // Restarts while the player is on foot and his car in the tunnel. He must be back in the
        // car with the bonnet view he had before, unlocked.
        host.Finish(GameStateManager.Mode!.Restart());
        host.StepFor(.3f);
        Assert.Equal((false, CameraMode.Bonnet, false), (feet.IsOutside, cameras.CameraMode, cameras.IsCameraSwitchLocked));
    }

    [Fact]
    public void EachCarIsServedOnlyWhereItBelongs()
    {
        using var street = new Street();
        var (host, rig) = (street.Host, street.Car.Get<CarPerformanceManager>()!.Rig);
        var (fuel, damage) = (FuelManager.Instance, DamageManager.Instance);
        // Half is taken from both so that there is room to fill up; the quarters added later would
        // otherwise not show.
        fuel.TakeResource(.5f, positive: false);
        damage.TakeResource(.5f, positive: false);
        float health = damage.GetResourceValue();

        Assert.False(IsServedAt(new ElectricFuelPOI()));
        var pump = new FuelPOI();
        Assert.True(IsServedAt(pump));
        float tank = fuel.GetResourceValue();
        pump.InteractWithPOI(.25f);
        Assert.Equal(tank + .25f, fuel.GetResourceValue(), .01f);

        Assert.True(rig.ChangeSetup(CarSetupType.Electric));
        // The same car is now turned away from fuel and accepted for charging: the setup decides,
        // not the car.
        Assert.False(IsServedAt(new FuelPOI()));
        Assert.True(IsServedAt(new ElectricFuelPOI()));

        var workshop = new RepairPOI();
        // The car hasn't been at this workshop yet, so the call must leave the health exactly as
        // it was.
        workshop.InteractWithPOI(.25f);
        Assert.Equal(health, damage.GetResourceValue());
        Assert.True(IsServedAt(workshop));
        workshop.InteractWithPOI(.25f);
        Assert.Equal(health + .25f, damage.GetResourceValue(), .01f);

        bool IsServedAt(PointOfInterest point)
        {
            host.World.Find<CarRepairPanel>()?.Close();
            // Zones of earlier calls stay around the car, so the answer is read from the point
            // just added and not from the world.
            host.World.Create("Service", at: street.Car.Transform.Pose).Add(new TriggerZone { Shape = new SphereCollider(8) }).Object.Add(point);
            host.StepFor(1);
            return point.PlayerInside;
        }
    }

    [Fact]
    public void EachPumpAndEachChargerServesTheCarBesideIt()
    {
        using var game = StartedGame.InFreeRide("tumble");
        var car = LevelManager.Instance.PlayerCar!;
        game.Host.StepFor(1);
        Assert.True(IsServedAt<FuelPOI>(ServiceKind.Fuel, aside: 8, deep: 15));
        // The setup changes between the two visits, as a charger serves only an electric car.
        Assert.True(car.Get<CarPerformanceManager>()!.Rig.ChangeSetup(CarSetupType.Electric));
        Assert.True(IsServedAt<ElectricFuelPOI>(ServiceKind.Charging, aside: -10, deep: 16));

        bool IsServedAt<T>(ServiceKind kind, float aside, float deep)
            where T : PointOfInterest
        {
            game.Host.World.Find<CarRepairPanel>()?.Close();
            var lot = CityMap.Instance.Places.Services.First(lot => lot.Place.Kind == kind);
            // Places are given in the lot's own frame. At the pump the car stands along the lot's
            // right, at the charger it faces ahead.
            car.Teleport(Pose.Facing(lot.Frame.At(aside, 0.5f, deep), kind == ServiceKind.Fuel ? lot.Frame.Right : lot.Frame.Ahead));
            game.Host.StepFor(1);
            return game.Host.World.FindAll<T>().Any(point => point.PlayerInside);
        }
    }
}
