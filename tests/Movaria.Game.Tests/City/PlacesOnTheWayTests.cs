using Movaria.City;
using Movaria.Game.Cameras;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Resources;
using Movaria.Game.Hud.Services;
using Movaria.Game.Towing;
using Movaria.Physics.Bodies;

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
        host.Finish(host.Get<TrailerFactory>().Bring("box", Pose.At(place.Position + Vector3.UnitX * 6)));
        host.StepFor(.3f);
        Assert.Equal((CameraMode.Interior, true), (cameras.CameraMode, cameras.IsCameraSwitchLocked));

        host.Get<TrailerFactory>().Trailers[^1].Object.Destroy();
        host.StepFor(.3f);
        Assert.Equal((CameraMode.Interior, true), (cameras.CameraMode, cameras.IsCameraSwitchLocked));

        street.Car.Teleport(place with { Position = place.ToWorld(Vector3.UnitZ * 40) });
        host.StepFor(.3f);
        Assert.Equal((CameraMode.Exterior, false), (cameras.CameraMode, cameras.IsCameraSwitchLocked));
    }

    [Fact]
    public void AWorkshopMendsOnlyACarThatHasStoppedThere()
    {
        using var street = new Street();
        var damage = DamageManager.Instance;
        damage.TakeResource(.5f, positive: false);
        float before = damage.GetResourceValue();
        RepairPOI workshop = null!;
        street.Host.World.Create("Workshop", home =>
        {
            home.Transform.Pose = street.Car.Transform.Pose;
            home.Add(new TriggerZone { Shape = new SphereCollider(8) });
            workshop = home.Add(new RepairPOI());
        });
        workshop.InteractWithPOI(.25f);
        Assert.Equal(before, damage.GetResourceValue());

        street.Host.StepUntil(() => workshop.PlayerInside);
        workshop.InteractWithPOI(.25f);
        Assert.Equal(before + .25f, damage.GetResourceValue(), .01f);
    }
}
