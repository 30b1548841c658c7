using Movaria.City;
using Movaria.Roads.Network;
using Movaria.Traffic;
using Movaria.Traffic.Checks;
using Movaria.Traffic.Junctions;

namespace Movaria.World.Tests;

public class TrafficTests
{
    private static TrafficWorld Traffic(int cars, int seed = 1, int people = 0) =>
        new(
            Washington.Network,
            new TrafficOptions
            {
                VehicleCount = cars,
                WalkerCount = people,
                AddDistance = 0,
                RemoveDistance = 3000,
                WalkerDistance = 3000,
                Seed = seed,
            }
        );

    private static void Run(TrafficWorld world, float seconds, Action<float>? watch = null)
    {
        for (var step = 0; step < seconds * 10; step++)
        {
            world.Advance(TrafficWorld.StepSeconds * 1.0001f);
            watch?.Invoke(step / 10f);
        }
    }

    [Theory]
    [InlineData(200, 50)]
    [InlineData(900, 400)]
    public void TenMinutesWithoutACrashARedLightOrAJam(int cars, int people)
    {
        var world = Traffic(cars, people: people);
        var referee = new Referee(world);
        Run(world, 600, time =>
        {
            if (time > 5)
                referee.Watch(time);
        });
        Assert.Empty(referee.Notes);
        Assert.InRange(referee.MeanSpeed, 20, 65);
    }

    [Fact]
    public void ParkedCarsPullOutFromWhereTheyStandAndTouchNobody()
    {
        var world = Traffic(700);
        var referee = new Referee(world);
        var kerbs = new Queue<ParkedCar>(Washington.City.Chunks.SelectMany(chunk => chunk.ParkedCars));
        var leaving = new List<Vehicle>();
        Run(world, 120, time =>
        {
            var (place, heading, _) = kerbs.Dequeue();
            if (time < 60 && world.PullOut(VehicleType.Common[0], new VehiclePose(place, heading)) is { } vehicle)
            {
                Assert.InRange(Vector3.Distance(vehicle.Pose.Position, place), 0, .1f);
                leaving.Add(vehicle);
            }
            world.Options.VehicleCount = world.Vehicles.Count;
            referee.Watch(time);
        });
        Assert.Empty(referee.Notes);
        Assert.NotEmpty(leaving);
        Assert.True(leaving.Count(vehicle => vehicle.Lateral == 0) > leaving.Count * .9f);
    }

    [Fact]
    public void NewCarsNeverAppearInFrontOfFastOnes()
    {
        // Beside the beltway, where cars come and go all the time.
        var world = new TrafficWorld(Washington.Network, new TrafficOptions { VehicleCount = 280, AddDistance = 100 })
        {
            Focus = new Vector3(560, 0, 200),
        };
        var referee = new Referee(world);
        Run(world, 600, referee.Watch);
        Assert.Empty(referee.Notes);
    }

    [Fact]
    public void TheSameSeedGivesTheSameTraffic()
    {
        Assert.Equal(Drive(7), Drive(7));
        Assert.NotEqual(Drive(7), Drive(8));

        static Vector3[] Drive(int seed)
        {
            var world = Traffic(300, seed, people: 100);
            Run(world, 60);
            return [.. world.Vehicles.Select(vehicle => vehicle.Pose.Position)];
        }
    }

    [Fact]
    public void CarsStopBehindTheDrawnLine()
    {
        var world = Traffic(900, seed: 3);
        Run(world, 60);
        foreach (var vehicle in world.Vehicles.Where(vehicle => vehicle is { Speed: 0, Refusal: Refusal.Sign }))
            Assert.True(vehicle.Remaining > -.1f, $"{vehicle.Type.Name} stands {-vehicle.Remaining:0.0} m beyond the line of {vehicle.Lane}");
    }

    [Fact]
    public void TheGameClearsAndHoldsCars()
    {
        var world = Traffic(600);
        Run(world, 20);
        var centre = world.Vehicles[0].Pose.Position;
        world.Options.VehicleCount = 0;
        world.Clear(centre, 80);
        Assert.DoesNotContain(world.Vehicles, vehicle => Vector3.Distance(vehicle.Pose.Position, centre) < 80);

        var fastest = world.Vehicles.MaxBy(vehicle => vehicle.Speed)!;
        world.Options.VehicleCount = 600;
        fastest.IsHeld = true;
        Run(world, 15);
        Assert.Equal(0, fastest.Speed, 1);
    }

    [Fact]
    public void TrafficTravelsWithThePlayerAndNeverPopsUpInSight()
    {
        var world = new TrafficWorld(
            Washington.Network,
            new TrafficOptions
            {
                VehicleCount = 120,
                AddDistance = 180,
                RemoveDistance = 320,
            }
        );
        Run(world, 10);
        var known = world.Vehicles.ToHashSet();
        var fewest = int.MaxValue;
        for (var along = -450f; along < 450; along += 1.4f)
        {
            world.Focus = new Vector3(along, 0, 100);
            Run(world, .1f);
            Assert.All(world.Vehicles.Where(known.Add), vehicle => Assert.InRange(Vector3.Distance(vehicle.Pose.Position, world.Focus), 175, 325));
            if (along > -350)
                fewest = Math.Min(fewest, world.Vehicles.Count);
        }
        Assert.InRange(fewest, 80, 120);
    }

    [Fact]
    public void AForcedGreenComesAfterTheOthersAreCleared()
    {
        var world = Traffic(0);
        var junction = Washington.Network.Junctions.First(junction => junction.HasLights);
        var signals = world.SignalsAt(junction)!;
        foreach (var arm in junction.Arms.Where(arm => arm.Incoming.Count > 0))
        {
            signals.ForceGreen(arm, 10);
            Run(world, 5);
            Assert.Equal(SignalColour.Green, signals.ColourOf(arm));
        }
    }

    [Fact]
    public void DriversPassAPlayerWhoBlocksTheLane()
    {
        var lane = Lane("f6-f7");
        var (place, heading) = At(lane, lane.Length / 2);
        var world = Traffic(700, seed: 3);
        Run(world, 10);
        world.Clear(place, 15);
        world.Obstacles.Add(
            new Obstacle
            {
                Position = place,
                Heading = heading,
                IsPlayer = true,
            }
        );
        var (before, passed) = (new HashSet<Vehicle>(), new HashSet<Vehicle>());
        Run(world, 300, _ =>
        {
            foreach (var vehicle in world.Vehicles)
            {
                Assert.True(Vector3.Distance(vehicle.Pose.Position, place) > 2, $"{vehicle.Type.Name} drove into the player");
                if (vehicle.Lane != lane)
                    continue;
                if (vehicle.Along < lane.Length / 2 - 4)
                    before.Add(vehicle);
                else if (before.Contains(vehicle))
                    passed.Add(vehicle);
            }
        });
        Assert.True(passed.Count > 5, $"only {passed.Count} cars passed");
    }

    [Fact]
    public void NobodyPassesAPlayerWhoQueuesBehindABus()
    {
        var world = Traffic(2);
        var bus = Put(world, VehicleType.Common.MaxBy(type => type.Length)!, 85);
        var follower = Put(world, VehicleType.Common[0], 40);
        bus.IsHeld = true;
        var player = new Obstacle { IsPlayer = true };
        (player.Position, player.Heading) = At(LongStreet, bus.Along - bus.Length - 7);
        world.Obstacles.Add(player);

        Run(world, 60);
        Assert.Equal(0, follower.Lateral);
        Assert.InRange(follower.Waiting, 20, 60);
    }

    [Fact]
    public void WhoPassesAPlayerThatDrivesOffFallsInBehindHim()
    {
        var world = Traffic(1);
        var passer = Put(world, VehicleType.Common[0], 40);
        var player = new Obstacle { IsPlayer = true };
        (player.Position, player.Heading) = At(LongStreet, 60);
        world.Obstacles.Add(player);
        for (var step = 0; step < 600 && passer.Lateral > -.5f; step++)
            Run(world, .1f);
        Assert.True(passer.Lateral <= -.5f);

        player.Speed = 5;
        Run(world, 8, _ => player.Position += player.Heading * player.Speed * TrafficWorld.StepSeconds);
        Assert.Equal(0, passer.Lateral);
    }

    [Fact]
    public void NobodyRunsIntoASlowPlayer()
    {
        var world = Traffic(900, seed: 4);
        Run(world, 30);
        // The player rolls along at 20 km/h and takes no notice of anybody.
        var lane = Lane("f6-f7");
        var player = new Obstacle { IsPlayer = true, Speed = 5.5f };
        (player.Position, player.Heading) = At(lane, 5);
        world.Clear(player.Position, 25);
        world.Obstacles.Add(player);
        for (var along = 5f; along < lane.Length - 8; along += player.Speed * TrafficWorld.StepSeconds)
        {
            (player.Position, player.Heading) = At(lane, along);
            Run(world, .1f);
            Assert.DoesNotContain(world.Vehicles, vehicle =>
                vehicle.Lane == lane && vehicle.Along > along - 4.5f && vehicle.Along - vehicle.Length < along
            );
        }
    }

    [Theory]
    [InlineData(5, 13, 0)]
    [InlineData(8, 18, 0)]
    [InlineData(12, 36, 0)]
    [InlineData(17, 24, 5)]
    public void WhoOvertakesASlowPlayerDoesNotClipHisTail(float speed, float gap, float playerSpeed)
    {
        var world = Traffic(1);
        var lane = Washington.Network.Lanes.First(lane => lane is { Length: > 600, Left: not null, Road.Kind.IsMotorway: true });
        var car = world.PullOut(VehicleType.Common[0], new VehiclePose(At(lane, 40).Position, At(lane, 40).Heading))!;
        for (var step = 0; step < 150 && car.Speed < speed; step++)
            Run(world, .1f);

        var player = new Obstacle { IsPlayer = true, Speed = playerSpeed };
        world.Obstacles.Add(player);
        (lane, var start) = (car.Lane, car.Along + gap);
        var ahead = 0f;
        for (var step = 0; step < 300 && ahead < 10; step++)
        {
            (player.Position, player.Heading) = At(lane, start + playerSpeed * step / 10);
            Run(world, .1f);
            var way = car.Pose.Position + car.Pose.Heading * car.Length / 2 - player.Position;
            ahead = Vector3.Dot(way, player.Heading);
            Assert.False(MathF.Abs(ahead) < player.Length / 2 && (way - player.Heading * ahead).Length() < player.Width);
        }

        Assert.True(ahead >= 10, "it has not got past");
    }

    private static Lane LongStreet =>
        Washington.Network.Lanes.First(lane => lane is { Length: > 120, Left: null, Right: null, Road.Backward.Count: 1 });

    private static Vehicle Put(TrafficWorld world, VehicleType type, float along) =>
        world.PullOut(type, new VehiclePose(At(LongStreet, along).Position, At(LongStreet, along).Heading))!;

    private static Lane Lane(string road) => Washington.Network.Roads.First(other => other.Description.Id == road).Forward[0];

    private static (Vector3 Position, Vector3 Heading) At(Lane lane, float along) => (lane.Curve.At(along), lane.Curve.DirectionAt(along));
}
