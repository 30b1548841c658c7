/*
 * Tries a car against the map itself: enclosures, water, speed signs and junctions. Each test has
 * its own Street without traffic, puts the car somewhere with Throw or PutOn, lets time pass and
 * looks at the outcome. The sign test also switches units through Choose.
 */
using Movaria.City.Drawing;
using Movaria.Game.Driving;
using Movaria.Game.Options;
using Movaria.Game.Rules;
using Movaria.Game.States;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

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
        // Takes low, wide enclosures and keeps one for each depth, rounded to 0.1 m, so that the
        // loop doesn't try hundreds of equal ones.
        var fronts = map
            .Generated.Chunks.SelectMany(chunk => chunk.Enclosures)
            .Where(fence => fence is { Height: < 1.2f, Footprint.Width: > 3.5f })
            .DistinctBy(fence => MathF.Round(Vector2.Distance(fence.Footprint.A, fence.Footprint.D), 1))
            .ToList();
        Assert.NotEmpty(fronts);
        foreach (var (site, _) in fronts)
        {
            // A to B is the front edge and A to D points inwards. Plan coordinates are flat, so
            // their Y becomes the world's Z.
            var (middle, inwards) = ((site.A + site.B) / 2, Vector2.Normalize(site.D - site.A));
            var (front, way) = (new Vector3(middle.X, 0, middle.Y), new Vector3(inwards.X, 0, inwards.Y));
            _street.Throw(front - way * 3, front, 20);
            _street.Host.StepFor(1);
            // Measured along the way in, with 0 at the front edge. The car starts at -3; it may
            // bounce back to -8 but must not get past 0.
            Assert.InRange(Vector3.Dot(_street.Car.Transform.Position - front, way), -8, 0);
        }
    }

    [Fact]
    public void ACarInTheWaterOrUnderTheGroundComesBackOnARoad()
    {
        var map = _street.Map;
        // Without this, a car brought back to a road could be in the water again.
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
        // Remembered while the signs are still metric, to compare with after the switch.
        var metricThirty = thirty.Shown.Model;
        var lane = _street.Map.Network.Lanes.First(lane => lane is { Road: not null, Length: > 120 } && MathF.Round(lane.SpeedLimit * 3.6f) == 60);
        PutOn(lane, 30);
        var limit = new RoadLimit();

        Choose(Units.Mph);
        // 50 km/h is about 31 mph, so that sign now shows 30 and shares its model with the metric
        // 30.
        Assert.Same(metricThirty, fifty.Shown.Model);
        // 60 km/h is about 37 mph, which goes up to 40 on the sign. The judged limit follows it
        // and is 64 km/h, so a driver who obeys the sign is within it.
        Assert.Equal((64, 40), (limit.Follow(_street.Car.Transform), SpeedConverter.OnSign(64)));
        Choose(Units.Km);
        Assert.Same(metricThirty, thirty.Shown.Model);
        Assert.Equal(60, limit.Follow(_street.Car.Transform));

        PlacedProp Sign(int kmh) => props.First(prop => prop.Model == $"SignLimit{kmh}");
    }

    [Theory]
    [InlineData(TurnDirection.Left, BlinkerState.None)]
    [InlineData(TurnDirection.Right, BlinkerState.Left)]
    [InlineData(TurnDirection.Straight, BlinkerState.Left)]
    public void AnIndicatorEndsBehindAGentleTurnToItsSide(TurnDirection direction, BlinkerState after)
    {
        // Needs a real junction without a roundabout, a turn below 80, and enough road on both
        // sides for the places used below.
        var turn = _street
            .Map.Network.Lanes.OfType<TurnLane>()
            .First(turn =>
                turn is { Junction: { Arms.Count: > 2, Roundabout: null }, IsOnMotorway: false, From.Length: > 30, To.Length: > 80 }
                && turn.Direction == direction
                && MathF.Abs(Ground.Turn(turn.Curve.DirectionAt(0), turn.Curve.DirectionAt(turn.Length))) < 80
            );
        _street.Car.Engine.StartAtOnce();
        // The car isn't driven through the turn. It stands 5 m before it, where the indicator must
        // stay on, and is then put 10 m behind it.
        PutOn(turn.From, turn.From.Length - 5);
        LevelManager.Instance.VehicleControllerManager.ToggleLeftBlinkerState();
        _street.Host.StepFor(4);
        Assert.Equal(BlinkerState.Left, _street.Car.Lights.Indicator);
        PutOn(turn.To, 10);
        _street.Host.StepFor(4);
        Assert.Equal(after, _street.Car.Lights.Indicator);
    }

    /// <summary>
    /// The heading comes from a point 1 m further on, so there must be at least that much lane
    /// left.
    /// </summary>
    private void PutOn(Lane lane, float along) => _street.Throw(lane.Curve.At(along), lane.Curve.At(along + 1), 0);

    /// <summary>
    /// The setting is assigned while the argument is evaluated, so whoever receives the message
    /// already finds the new unit in the settings.
    /// </summary>
    private void Choose(Units units) =>
        _street.Host.Get<Messenger>().Publish(Topics.Settings.UNITS, SettingsManager.Instance.GetCurrentSettings().Units = (int)units);
}
