using Movaria.Game.City.Rails;

namespace Movaria.Game.Tests.City;

public class TrainTests
{
    /// <summary>In the first city the track ends in a yard, behind a street that no train reaches.</summary>
    [Fact]
    public void ATrainClosesItsCrossingsOneAfterTheOtherAndBlocksNoneForGood()
    {
        using var street = new Street();
        var railways = street.Host.World.Find<Railways>()!;
        var crossings = railways.Crossings.OrderBy(crossing => crossing.Place.Along).ToList();
        var (first, second, last) = (crossings[0], crossings[1], crossings[^1]);

        // Who stays near sees the train stop before the yard.
        var road = second.Place.Road.Axis;
        street.TakeAwayTheTraffic();
        street.Car.Teleport(Pose.Facing(road.At(second.Place.At - 25), road.DirectionAt(0)));
        var train = railways.Send(first);
        Assert.True(first is { IsClosed: true, IsOpen: false });
        Assert.All(first.Place.Road.Lanes, lane => Assert.True(street.Map.Traffic.IsRailwayClosed(lane)));
        Assert.False(second.IsClosed);

        var passed = new HashSet<LevelCrossing>();
        for (int tenth = 0; tenth < 800; tenth++)
        {
            street.Host.StepFor(.1f);
            foreach (var crossing in crossings)
            {
                bool isOnRoad = train.Front > crossing.Place.Along - 2 && train.Front - Train.Length < crossing.Place.Along + 2;
                Assert.True(
                    !isOnRoad || crossing is { IsClosed: true, SecondsClosed: > 8 },
                    $"The train came without a warning to {crossing.Place.Along:0} m."
                );
                if (isOnRoad)
                    passed.Add(crossing);
            }

            Assert.True(last.IsOpen);
        }

        Assert.True(passed.SetEquals([first, second]));
        Assert.True(train.IsAlive);
        Assert.All(crossings, crossing => Assert.True(crossing.IsOpen));
    }

    [Theory]
    [InlineData(3, false)]
    [InlineData(14, true)]
    public void ALoweredBarrierStopsASlowCarAndBreaksUnderAFastOne(float speed, bool breaks)
    {
        using var street = new Street();
        var crossing = street.Host.World.Find<Railways>()!.Crossings.First();
        street.TakeAwayTheTraffic();
        crossing.Close(true);
        street.Host.StepFor(LevelCrossing.BarrierTime + .5f);
        var lane = crossing.Place.Road.Forward[0];
        float rails = lane.RailwayAt!.Value;
        street.Car.Teleport(Pose.Facing(lane.Curve.At(rails - 11), lane.Curve.DirectionAt(rails)), speed);
        street.Host.StepFor(2.5f);

        Assert.Equal(breaks, crossing.Object.GetAllInChildren<BarrierArm>(Include.Inactive).Any(arm => arm.IsBroken));
        Assert.Equal(breaks, lane.Curve.Project(street.Car.Transform.Position).Along > rails);
    }
}
