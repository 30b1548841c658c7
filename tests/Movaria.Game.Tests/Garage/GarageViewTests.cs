using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Game.Garage;
using Movaria.Game.Garage.Views;
using Movaria.Game.Looks;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Tests.Garage;

public sealed class GarageViewTests
{
    private static readonly string[] Anchors =
    [
        AnchorNames.RIM_ANCHOR,
        AnchorNames.LICENSE_PLATE_ANCHOR,
        AnchorNames.SPOILER_ANCHOR,
        AnchorNames.FRONT_BUMPER_ANCHOR,
        AnchorNames.MIRRORS_ANCHOR,
        AnchorNames.BONNET_ANCHOR,
        AnchorNames.EXHAUST_ANCHOR,
        AnchorNames.ROOF_ANCHOR,
    ];

    [Theory]
    [InlineData("pip")]
    [InlineData("sovrin")]
    [InlineData("longway")]
    public void No_way_between_two_views_leads_through_the_car(string id)
    {
        using var game = GameSetup.Create();
        var car = game.Get<CarDesigns>().Get(id);
        var points = new Workshop(car).Model.Anchors;
        var views = Anchors.Select(anchor => GarageCameraSettings.OfAnchor(anchor, car, points)!.Value).ToList();
        var size = car.Size;

        foreach (var (from, to) in views.SelectMany(from => views.Select(to => (from, to.Mirrored()))))
        {
            var path = new GarageCameraPathAdjuster();
            path.CameraTransitionStarted(from, to, size, seconds: 1);
            for (int frame = 0; frame <= 60; frame++)
            {
                var eye = path.Update(to, 1 / 60f).Eye;
                bool isInside = MathF.Abs(eye.X) < size.Width / 2 && eye.Y < size.Height && eye.Z > size.TailZ && eye.Z < size.NoseZ;
                Assert.False(isInside, $"{eye} on the way from {from} to {to}");
            }
        }
    }

    [Fact]
    public void A_big_vehicle_stands_outside_and_the_camera_is_there_in_the_same_frame()
    {
        using var game = StartedGame.InGarage();
        var holder = game.Host.World.Find<GarageCarHolder>()!;
        var camera = GarageCameraController.Instance.Transform;
        // A lesson for lorries is asked for, but what stands there decides.
        holder.AdjustPositionForVehicleType(VehicleType.Truck);
        Assert.Same(holder.PositionInsideGarage, holder.Object.Parent);

        float farthest = 0;
        foreach (
            var (car, place) in ((string, SceneObject)[])
                [("longway", holder.PositionOutsideGarage), ("parcel", holder.PositionOutsideGarage), ("pip", holder.PositionInsideGarage)]
        )
        {
            GarageCarSpawner.Instance.SpawnCar(car, raiseEvent: true, car);
            game.Host.StepUntil(() =>
            {
                farthest = MathF.Max(farthest, Vector3.Distance(camera.Position, holder.Transform.Position));
                return !GarageCarSpawner.Instance.IsBusy;
            });
            game.Host.Step();
            Assert.Same(place, holder.Object.Parent);
        }

        Assert.InRange(farthest, 3, 60);
        Assert.Empty(game.Complaints);
    }
}
