using Movaria.Cars;
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Game.Cockpit.Glass;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Driving;

public sealed class WindscreenTests
{
    [Theory]
    [InlineData("tumble")]
    [InlineData("solista")]
    [InlineData("hauler")]
    [InlineData("metroline")]
    public void Drops_lie_on_the_glass_and_the_wipers_reach_them(string id)
    {
        using var game = GameSetup.Create();
        var car = new Workshop(game.Get<CarDesigns>().Get(id)).Model;
        var glass = new WetGlass(car);
        Assert.InRange(glass.Windscreen.Uvs.Max(at => at.Y), 0.4f, 2);
        Assert.InRange(glass.Windscreen.Uvs.Max(at => at.X), 0.45f, 1.3f);
        Assert.All(car.Parts.Where(part => part.Slot is Slot.WiperLeft or Slot.WiperRight), wiper =>
        {
            var (inner, outer) = WetGlass.BladeOf(wiper);
            var upright =
                wiper.Pivot + Vector3.Transform(outer - wiper.Pivot, Quaternion.CreateFromAxisAngle(wiper.Axis, float.DegreesToRadians(84)));
            Assert.InRange(Vector2.Distance(glass.OnWindscreen(inner), glass.OnWindscreen(outer)), 0.3f, 1.2f);
            Assert.InRange(glass.OnWindscreen(upright).Y, 0.35f, glass.Windscreen.Uvs.Max(at => at.Y) + 0.1f);
        });
    }

    [Fact]
    public void A_blade_sweeps_the_square_between_two_of_its_places_and_nothing_before_the_first()
    {
        var swept = new LineSweepPolygon();
        swept.UpdateLinePosition(new(1, 1), new(3, 1));
        Assert.All(swept.GetSortedPoints(), point => Assert.Equal(1, point.Y));
        swept.UpdateLinePosition(new(1, 2), new(3, 2));
        Assert.Equal([new(1, 1), new(3, 1), new(3, 2), new(1, 2)], swept.GetSortedPoints());
        Assert.Throws<ArgumentException>(() => LineSweepPolygon.SortPoints(new Vector2[3]));
    }
}
