using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Game.Garage.Views;
using Movaria.Game.Looks;
using Movaria.Game.Startup;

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
}
