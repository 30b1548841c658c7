/*
 * Checks where a respawn puts the car, its trailer or a driver on foot, and which way they face
 * afterwards. Most tests bring the car into an awkward place, publish a respawn message, step the
 * host so that it takes effect and measure the result against the curve of a lane. Where the
 * direction or the street is in question, the car is first driven along a lane, because the place
 * and heading at the moment of the respawn don't settle the matter alone. The last test stands
 * apart and only counts the call that a spawning system makes.
 */
using Movaria.Game.Cameras;
using Movaria.Game.City;
using Movaria.Game.City.Respawn;
using Movaria.Game.OnFoot;
using Movaria.Game.States;
using Movaria.Game.Towing;
using Movaria.Roads.Network;

namespace Movaria.Game.Tests.City;

public sealed class RespawnTests
{
    [Fact]
    public void WhoeverHasBackedAway_GoesOnAndLooksForwardsOnceHeIsBackOnTheRoad()
    {
        using var game = StartedGame.InFreeRide("tumble");
        var gearbox = LevelManager.Instance.PlayerCar!.Transmission;
        game.Host.StepFor(1);
        // Reverse is engaged at once and then kept for two seconds, after which the camera no
        // longer looks the way the car points. Without this the checks after the respawn would
        // prove nothing.
        gearbox.ShiftInto(-1, instant: true);
        game.Host.StepFor(2);
        Assert.Equal(-1, gearbox.Gear);
        Assert.False(LooksAhead());

        game.Host.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR);
        game.Host.StepFor(0.04f);
        Assert.Equal(1, gearbox.Gear);
        Assert.True(LooksAhead());

        // Beside the road it began on, where no lane is asked for.
        var before = LevelManager.Instance.PlayerCar!.Transform.Position;
        // This respawn keeps close to where the car was: it has to move by at least half a metre,
        // but by no more than 16.
        game.Host.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR_PROXIMITY);
        game.Host.StepFor(0.5f);
        Assert.InRange(Vector3.Distance(before, LevelManager.Instance.PlayerCar!.Transform.Position), 0.5f, 16);

        // Minutes beyond the last road.
        LevelManager.Instance.PlayerCar!.Teleport(Pose.At(new Vector3(6000, 5, 0)));
        game.Host.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR);
        game.Host.StepFor(0.5f);
        // From so far out no particular road is expected. Any lane within a metre of the car will
        // do.
        Assert.NotNull(CityMap.Instance.Network.Index.Nearest(LevelManager.Instance.PlayerCar!.Transform.Position, radius: 1));
        Assert.Empty(game.Complaints);

        // Above 0.5 the camera's view is within 60 degrees of the car's own direction.
        static bool LooksAhead() =>
            Vector3.Dot(CameraData.Instance.CurrentCamera!.Transform.Forward, LevelManager.Instance.PlayerCar!.Transform.Forward) > 0.5f;
    }

    [Fact]
    public void WhoeverHasSpunGoesOnTheWayThatHeWasDriving()
    {
        using var street = new Street();
        street.TakeAwayTheTraffic();
        // The lane needs an oncoming one to be thrown onto and no rails, which would shift the
        // place of the respawn. Its length leaves ample room for the points at 30, 45 and 60.
        var lane = street.Map.Network.Lanes.First(lane => lane is { Oncoming: not null, RailwayAt: null, Length: > 150 });
        var (oncoming, heading) = (lane.Oncoming!, lane.Curve.DirectionAt(60));
        // Quarter turns about the vertical: 2 points the car against its lane, while 4 is a full
        // turn and points it along the lane again, though on the wrong side of the road.
        foreach (int quarters in (int[])[1, 2, 3, 4])
        {
            // Half a second of driving along the lane gives the car the way that the respawn must
            // find again.
            street.Throw(lane.Curve.At(30), lane.Curve.At(60), speed: 15);
            street.Host.StepFor(0.5f);
            // A spin has carried him over to the wrong side of the road.
            var way = Vector3.Transform(heading, Quaternion.CreateFromAxisAngle(Vector3.UnitY, quarters * MathF.PI / 2));
            // The car is brought to rest and stepped before it is moved, so that the jump to the
            // other side doesn't carry the old speed with it.
            street.Car.Rigid.Velocity = Vector3.Zero;
            street.Host.StepFor(0.1f);
            street.Car.Rigid.Teleport(Pose.Facing(oncoming.Curve.At(oncoming.Abreast(lane, 45)), way));
            street.Host.StepFor(0.1f);
            street.Host.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR);
            street.Host.StepFor(0.1f);
            // Above 0.9 the car points within about 26 degrees of the lane, so a respawn that kept
            // even a quarter turn would fail.
            Assert.True(Vector3.Dot(street.Car.Transform.Forward, heading) > 0.9f, $"Turned round after {quarters} quarters");
            Assert.InRange(lane.Curve.Project(street.Car.Transform.Position).Offset, 0, 0.3f);
        }
    }

    [Fact]
    public void WhoeverHasTurnedSlowlyIntoAStreetStaysInIt()
    {
        using var street = new Street();
        street.TakeAwayTheTraffic();
        // Both streets must be longer than 60, so that the run from 10 to 40 fits in the first and
        // the place at 12 in the second. Lanes that belong to a ring are left out.
        var turns = street
            .Map.Network.Lanes.OfType<TurnLane>()
            .Where(turn => turn is { From: { Ring: null, Length: > 60 }, To: { Ring: null, Length: > 60 } });
        foreach (var turn in turns.Where(turn => turn.Direction is TurnDirection.Left or TurnDirection.Right).Take(8))
        {
            street.Throw(turn.From.Curve.At(10), turn.From.Curve.At(40), speed: 15);
            street.Host.StepFor(0.5f);
            street.Car.Rigid.Velocity = Vector3.Zero;
            street.Host.StepFor(0.1f);
            // Puts the car at rest 12 into the new street, already facing along it. The last real
            // driving was in the old street, and the respawn must not take it back there.
            street.Car.Rigid.Teleport(Pose.Facing(turn.To.Curve.At(12), turn.To.Curve.DirectionAt(12)));
            street.Host.StepFor(0.1f);
            street.Host.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR);
            street.Host.StepFor(0.1f);
            Assert.InRange(turn.To.Curve.Project(street.Car.Transform.Position).Offset, 0, 0.5f);
            // Above 0.8 the car is within about 37 degrees of the new street. After a left or
            // right turn, the heading of the old one would normally lie further off than that.
            Assert.True(Vector3.Dot(street.Car.Transform.Forward, turn.To.Curve.DirectionAt(12)) > 0.8f);
        }
    }

    /// <summary>Whoever a train has hit is put back before it has passed.</summary>
    [Theory]
    [InlineData("asterin", null)]
    [InlineData("fell", "box")]
    public void NeitherTheCarNorItsTrailerIsPutOnRails(string name, string? trailer)
    {
        using var game = StartedGame.InFreeRide(name);
        var (host, car) = (game.Host, LevelManager.Instance.PlayerCar!);
        if (trailer is not null)
        {
            // The trailer has to be brought in completely before it can be read as the last in the
            // list and handed to the car.
            host.Finish(host.Get<TrailerFactory>().Bring(trailer, Pose.At(car.Transform.Position + Vector3.UnitZ * 25)));
            car.Object.GetRequired<TowTrailer>().SyncTrailers(host.Get<TrailerFactory>().Trailers[^1]);
        }

        foreach (var lane in CityMap.Instance.Network.Lanes.Where(lane => lane.RailwayAt is not null))
        {
            float rails = lane.RailwayAt!.Value;
            // Three places: short of the rails, on them, and just over them. TailZ is negative
            // behind the car's origin, so taking it away sets the tail one metre past the rails.
            foreach (float along in (float[])[rails - 3, rails, rails + 1 - car.TailZ])
            {
                car.Teleport(Pose.Facing(lane.Curve.At(along), lane.Curve.DirectionAt(along)));
                host.StepFor(0.1f);
                host.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR);
                host.StepFor(0.1f);
                float nose = lane.Curve.Project(car.Transform.Position).Along + car.Design.Size.NoseZ;
                // From all three places the car goes back to the near side. With rails at 100 the
                // nose must end between 88 and 95: clear of the train, but not sent far back. A
                // trailer then stands further back still.
                Assert.True(nose < rails - 5 && nose > rails - 12, $"{lane}, {along:0} m: the nose is at {nose:0} m, the rails at {rails:0} m");
            }
        }
    }

    [Fact]
    public void WhoeverIsPutBackOnTheRoadOnFoot_StandsBesideHisBusAndNotInIt()
    {
        using var game = StartedGame.InFreeRide("metroline");
        var (host, car, feet) = (game.Host, LevelManager.Instance.PlayerCar!, game.Host.World.Find<FreeRideEnterExit>()!);
        host.StepFor(1);
        feet.Press();
        host.StepFor(0.5f);
        Assert.True(feet.IsOutside);
        var driver = LevelManager.Instance.Walker!.GetRequired<IWalker>();
        foreach (float along in (float[])[-4, 0, 4])
        {
            // The driver is set 1.5 from the bus's centre line, at its middle and 4 to either side
            // of it along its length.
            driver.Teleport(car.Transform.ToWorld(new Vector3(1.5f, 0, along)));
            host.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CHARACTER);
            // No step lies between the message and this check, so a respawn on foot has to take
            // effect while the message is being published.
            Assert.InRange(feet.DistanceToCar, 0.7f, 1.3f);
            // Positive along the car's right: he must stand on that side, wherever along the bus
            // he was.
            Assert.True(Vector3.Dot(LevelManager.Instance.Walker!.Transform.Position - car.Transform.Position, car.Transform.Right) > 0);
        }
    }

    [Fact]
    public void WhoeverPreparesALevelHearsWhenItsPlacesAreAskedFor()
    {
        using var game = StartedGame.InGarage();
        int calls = 0;
        // Set up in the garage, without a city. The callback must have come once by the end of the
        // first step, neither missing nor repeated.
        game.Host.World.Create("Spawn points").Add(new SpawningSystem { OnInitialize = () => calls++ });
        game.Host.StepFor(0.1f);
        Assert.Equal(1, calls);
    }
}
