/*
 * Sends trains over level crossings and checks the barriers, the road traffic and whatever stands
 * on the rails. Each test takes a crossing from Railways, clears the traffic, places the player's
 * car or a trailer, and then sends a train or lowers the barrier by hand. Positions of train and
 * crossings are both distances along the track, so the tests tell by comparing Front with
 * Place.Along whether the train has arrived or passed.
 */
using Movaria.Game.City.Rails;
using Movaria.Game.OnFoot;
using Movaria.Game.States;
using Movaria.Game.Towing;

namespace Movaria.Game.Tests.City;

public class TrainTests
{
    /// <summary>In the first city the track ends in a yard, behind a street that no train reaches.</summary>
    [Fact]
    public void ATrainClosesItsCrossingsOneAfterTheOtherAndBlocksNoneForGood()
    {
        using var street = new Street();
        var railways = street.Host.World.Find<Railways>()!;
        // Sorted in the order in which the train meets them, which makes the last one the crossing
        // that it must never close.
        var crossings = railways.Crossings.OrderBy(crossing => crossing.Place.Along).ToList();
        var (first, second, last) = (crossings[0], crossings[1], crossings[^1]);

        // Who stays near sees the train stop before the yard.
        var road = second.Place.Road.Axis;
        street.TakeAwayTheTraffic();
        street.Car.Teleport(Pose.Facing(road.At(second.Place.At - 25), road.DirectionAt(0)));
        // Sending the train closes the first crossing at once, before any step, for the traffic's
        // lanes as well. The second stays open until the train is nearer.
        var train = railways.Send(first);
        Assert.True(first is { IsClosed: true, IsOpen: false });
        Assert.All(first.Place.Road.Lanes, lane => Assert.True(street.Map.Traffic.IsRailwayClosed(lane)));
        Assert.False(second.IsClosed);

        var passed = new HashSet<LevelCrossing>();
        // 800 steps of a tenth make 80 seconds, time for the train to pass both crossings and come
        // to rest.
        for (int tenth = 0; tenth < 800; tenth++)
        {
            street.Host.StepFor(.1f);
            foreach (var crossing in crossings)
            {
                // The train reaches from Front back by its length, and the road is given 2 to each
                // side. For a crossing at 100 this holds from a front of 98 until the rear has
                // passed 102.
                bool isOnRoad = train.Front > crossing.Place.Along - 2 && train.Front - Train.Length < crossing.Place.Along + 2;
                // It isn't enough for the barrier to be down: it must have been closed for more
                // than 8 seconds by the time the train is there.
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
        // The train still exists but stands clear, so it mustn't keep a barrier down.
        Assert.All(crossings, crossing => Assert.True(crossing.IsOpen));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ATrainPushesAsideACarOnItsRailsWhetherOrNotItsDriverHasLeftIt(bool isLeft)
    {
        using var street = new Street();
        var (host, railways) = (street.Host, street.Host.World.Find<Railways>()!);
        var crossing = railways.Crossings.MinBy(crossing => crossing.Place.Along)!;
        street.TakeAwayTheTraffic();
        var road = crossing.Place.Road.Axis;
        street.Car.Teleport(Pose.Facing(crossing.Place.Position, road.DirectionAt(crossing.Place.At)));
        host.StepFor(1);
        var feet = host.World.Find<FreeRideEnterExit>()!;
        if (isLeft)
            feet.Press();
        // Makes sure that the driver really got out, or stayed in, before the train is sent.
        Assert.Equal(isLeft, feet.IsOutside);

        var place = street.Car.Transform.Position;
        var train = railways.Send(crossing);
        // A front 20 beyond the crossing means that the train has run into whatever stood there.
        Assert.True(host.StepUntil(() => train.Front > crossing.Place.Along + 20, atMost: 200));
        Assert.True(Vector3.Distance(place, street.Car.Transform.Position) > 2);
        // A car stuck to the train's nose would stay level with its front. Falling 10 behind shows
        // that it was pushed off the track and the train went on.
        Assert.True(
            host.StepUntil(() => train.Line.Track.Project(street.Car.Transform.Position).Along < train.Front - 10, atMost: 8),
            "The train carries the car along"
        );
        if (!isLeft)
            return;

        // The driver must be neither thrown up nor sunk into the ground, and at least 1.4 to the
        // side of the track's middle.
        var walker = LevelManager.Instance.Walker!.Transform.Position;
        Assert.InRange(walker.Y, place.Y - .5f, place.Y + .5f);
        Assert.True(MathF.Abs(train.Line.Track.Project(walker).Offset) > 1.4f, "The train is where he stands");
        // The car may have been pushed out of his reach, so the distance is ignored. Getting in
        // has to wake it again.
        feet.Press(bypassDistanceCheck: true);
        host.StepFor(1);
        Assert.True(street.Car.IsAwake);
    }

    [Fact]
    public void ATrainPushesAsideATrailerThatWasLeftOnItsRails()
    {
        using var street = new Street();
        var (host, railways) = (street.Host, street.Host.World.Find<Railways>()!);
        var crossing = railways.Crossings.MinBy(crossing => crossing.Place.Along)!;
        street.TakeAwayTheTraffic();
        var road = crossing.Place.Road.Axis;
        // The car waits 60 from the crossing, so that only the trailer is hit.
        street.Car.Teleport(Pose.Facing(road.At(crossing.Place.At - 60), road.DirectionAt(0)));
        host.Finish(host.Get<TrailerFactory>().Bring("box", Pose.Facing(crossing.Place.Position, road.DirectionAt(crossing.Place.At))));
        var trailer = host.Get<TrailerFactory>().Trailers[^1];
        host.StepFor(1);
        var train = railways.Send(crossing);
        Assert.True(host.StepUntil(() => train.Front > crossing.Place.Along + 20, atMost: 200));
        Assert.True(Vector3.Distance(crossing.Place.Position, trailer.Transform.Position) > 2);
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
        // The arms need their time to come down. A car sent any sooner could slip under them.
        street.Host.StepFor(LevelCrossing.BarrierTime + .5f);
        var lane = crossing.Place.Road.Forward[0];
        float rails = lane.RailwayAt!.Value;
        // Starts 11 short of the rails. At 14 the car would cover 35 in the time given, which
        // leaves it plenty to get across even after losing speed to the arm.
        street.Car.Teleport(Pose.Facing(lane.Curve.At(rails - 11), lane.Curve.DirectionAt(rails)), speed);
        street.Host.StepFor(2.5f);

        // Inactive arms are searched too, so that a broken one that has been switched off is still
        // found.
        Assert.Equal(breaks, crossing.Object.GetAllInChildren<BarrierArm>(Include.Inactive).Any(arm => arm.IsBroken));
        Assert.Equal(breaks, lane.Curve.Project(street.Car.Transform.Position).Along > rails);
    }
}
