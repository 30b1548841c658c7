using Movaria.City.Drawing;
using Movaria.Game.Options;
using Movaria.Game.Rules;

namespace Movaria.Game.Tests.City;

public sealed class MapTests : IDisposable
{
    private readonly Street _street = new();

    public MapTests() => _street.TakeAwayTheTraffic();

    public void Dispose() => _street.Dispose();

    [Fact]
    public void HedgesAndFencesStopACar()
    {
        var map = _street.Map;
        var fronts = map
            .Generated.Chunks.SelectMany(chunk => chunk.Enclosures)
            .Where(fence => fence is { Height: < 1.2f, Footprint.Width: > 3.5f })
            .DistinctBy(fence => MathF.Round(Vector2.Distance(fence.Footprint.A, fence.Footprint.D), 1))
            .ToList();
        Assert.NotEmpty(fronts);
        foreach (var (site, _) in fronts)
        {
            var (middle, inwards) = ((site.A + site.B) / 2, Vector2.Normalize(site.D - site.A));
            var (front, way) = (new Vector3(middle.X, 0, middle.Y), new Vector3(inwards.X, 0, inwards.Y));
            _street.Throw(front - way * 3, front, 20);
            _street.Host.StepFor(1);
            Assert.InRange(Vector3.Dot(_street.Car.Transform.Position - front, way), -8, 0);
        }
    }

    [Fact]
    public void ACarInTheWaterOrUnderTheGroundComesBackOnARoad()
    {
        var map = _street.Map;
        Assert.DoesNotContain(map.Network.Lanes.SelectMany(lane => lane.Curve.Points.ToArray()), map.IsUnderWater);
        var boat = map.Scene.Props.First(prop => prop.Model == "Boat").Home.Translation;
        foreach (var place in (Vector3[])[boat, new(0, map.Places.WaterLevel, -900), new(100, -6, 100)])
        {
            _street.Throw(place, place + Vector3.UnitZ, 5);
            _street.Host.StepFor(3);
            Assert.True(
                map.Network.Index.Nearest(_street.Car.Transform.Position, 1) is not null,
                $"from {place} to {_street.Car.Transform.Position}"
            );
        }
    }

    [Fact]
    public void SignsShowTheLimitThatIsJudgedInEitherUnit()
    {
        var props = _street.Map.Scene.Props;
        var (thirty, fifty) = (Sign(30), Sign(50));
        var metricThirty = thirty.Shown.Model;
        var lane = _street.Map.Network.Lanes.First(lane => lane is { Road: not null, Length: > 120 } && MathF.Round(lane.SpeedLimit * 3.6f) == 60);
        _street.Throw(lane.Curve.At(30), lane.Curve.At(31), 0);
        var limit = new RoadLimit();

        Choose(Units.Mph);
        Assert.Same(metricThirty, fifty.Shown.Model);
        Assert.Equal((64, 40), (limit.Follow(_street.Car.Transform), SpeedConverter.OnSign(64)));
        Choose(Units.Km);
        Assert.Same(metricThirty, thirty.Shown.Model);
        Assert.Equal(60, limit.Follow(_street.Car.Transform));

        PlacedProp Sign(int kmh) => props.First(prop => prop.Model == $"SignLimit{kmh}");
    }

    private void Choose(Units units) =>
        _street.Host.Get<Messenger>().Publish(Topics.Settings.UNITS, SettingsManager.Instance.GetCurrentSettings().Units = (int)units);
}
