using Movaria.City;
using Movaria.Roads.Building;
using Movaria.Roads.Checks;
using Movaria.Roads.Description;
using Movaria.Roads.Network;
using Movaria.Traffic;
using Movaria.Traffic.Checks;
using Movaria.Traffic.Junctions;
using static Movaria.World.Tests.Streets;

namespace Movaria.World.Tests;

public class TrafficTests
{
    [Theory]
    [InlineData(200, 50)]
    [InlineData(900, 400)]
    public void TenMinutesWithoutACrashARedLightOrAJam(int cars, int people)
    {
        var world = WithCars(cars, people: people);
        var referee = new Referee(world);
        Run(world, 600, time =>
        {
            if (time > 5)
                referee.Watch(time);
        });
        Assert.Empty(referee.Notes);
        Assert.InRange(referee.MeanSpeed, 20, 65);
    }

    [Theory]
    [MemberData(nameof(Maps.All), MemberType = typeof(Maps))]
    public void TrafficFlowsOnEveryMap(string map)
    {
        var network = Maps.Of(map).Network;
        var world = new TrafficWorld(
            network,
            new TrafficOptions
            {
                VehicleCount = Math.Min(400, (int)(network.Lanes.Sum(lane => lane.Length) / 250)),
                MostPerKilometre = network.Description.Traffic,
                AddDistance = 0,
                RemoveDistance = 9000,
            }
        );
        var referee = new Referee(world);
        Run(world, 400, time =>
        {
            if (time > 5)
                referee.Watch(time);
        });
        Assert.True(referee.Notes.Count == 0, string.Join("\n", referee.Notes));
    }

    /// <summary>They swing out in corners and at roundabouts.</summary>
    [Theory]
    [InlineData("Highway_Europe", 1)]
    [InlineData("Highway_USA", 3)]
    public void ManyTrucksAndBusesTouchNobody(string map, int seed)
    {
        var network = Maps.Of(map).Network;
        var world = new TrafficWorld(
            network,
            new TrafficOptions
            {
                Seed = seed,
                Types = [VehicleType.Common[0] with { Share = 5 }, .. VehicleType.Common.Where(type => type.NeedsRoom)],
                VehicleCount = Math.Min(400, (int)(network.Lanes.Sum(lane => lane.Length) / 250)),
                AddDistance = 0,
                RemoveDistance = 9000,
            }
        );
        var referee = new Referee(world);
        Run(world, 1200, time =>
        {
            if (time > 5)
                referee.Watch(time);
        });
        Assert.True(referee.Notes.Count == 0, string.Join("\n", referee.Notes));
    }

    /// <summary>Two of them could not pass each other there.</summary>
    [Fact]
    public void TrucksAndBusesKeepOffNarrowDirtTracks()
    {
        var world = new TrafficWorld(
            Maps.Of("outsideGermany").Network,
            new TrafficOptions
            {
                Types = [VehicleType.Common[0] with { Share = 1 }, .. VehicleType.Common.Where(type => type.NeedsRoom)],
                VehicleCount = 60,
                AddDistance = 0,
                RemoveDistance = 9000,
            }
        );
        Run(world, 900, _ =>
            Assert.DoesNotContain(world.Vehicles, vehicle =>
                vehicle is { Type.NeedsRoom: true, Lane: { IsWide: false, Road.Kind.Style: RoadStyle.Track } }
            )
        );
    }

    [Fact]
    public void ARoundaboutOfTwoLanesHasNeitherCrashesNorJams()
    {
        (string Id, float X, float Z)[] ends = [("n", 0, 240), ("e", 240, 0), ("s", 0, -240), ("w", -240, 0)];
        var map = new MapDescription
        {
            Name = "ring",
            Kinds =
            {
                ["avenue"] = new()
                {
                    Lanes = [2, 2],
                    Median = 2,
                    Rank = 4,
                },
            },
            Nodes =
            [
                new()
                {
                    Id = "ring",
                    X = 0,
                    Z = 0,
                    Control = JunctionControl.Roundabout,
                    Radius = 30,
                    Lanes = 2,
                },
                .. ends.Select(end => new RoadNode
                {
                    Id = end.Id,
                    X = end.X,
                    Z = end.Z,
                }),
            ],
            Roads =
            [
                .. ends.Select(end => new Road
                {
                    Id = end.Id + "-ring",
                    From = end.Id,
                    To = "ring",
                    Kind = "avenue",
                }),
                .. ends.Select(
                    (end, i) =>
                        new Road
                        {
                            Id = end.Id + "-round",
                            From = end.Id,
                            To = ends[(i + 1) % 4].Id,
                            Kind = "avenue",
                        }
                ),
            ],
        };
        var network = RoadNetworkBuilder.Build(map);
        Assert.DoesNotContain(NetworkCheck.FindFaults(network), fault => fault.Contains("ring"));
        var world = new TrafficWorld(
            network,
            new TrafficOptions
            {
                VehicleCount = 60,
                AddDistance = 0,
                RemoveDistance = 3000,
            }
        );
        var referee = new Referee(world);
        Run(world, 600, time =>
        {
            if (time > 5)
                referee.Watch(time);
        });
        Assert.True(referee.Notes.Count == 0, string.Join("\n", referee.Notes));
        Assert.InRange(referee.MeanSpeed, 12, 65);
    }

    /// <summary>Beside a short green they need all of it to get across, and cars that turn would never get their turn.</summary>
    [Fact]
    public void PeopleKeepNoCarFromTurningForMoreThanARoundOfTheLights()
    {
        var world = new TrafficWorld(
            Maps.Of("Montreal").Network,
            new TrafficOptions
            {
                Seed = 2,
                VehicleCount = 700,
                WalkerCount = 2500,
                AddDistance = 0,
                RemoveDistance = 3000,
                WalkerDistance = 3000,
            }
        );
        var longest = 0f;
        Run(world, 720, _ =>
        {
            foreach (var vehicle in world.Vehicles)
                if (vehicle is { Refusal: Refusal.People, Remaining: < 2, Lane.End.HasLights: true })
                    longest = MathF.Max(longest, vehicle.Waiting);
        });
        Assert.InRange(longest, 10, 100);
    }

    [Fact]
    public void ParkedCarsPullOutFromWhereTheyStandAndTouchNobody()
    {
        var world = WithCars(700);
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
    public void NewCarsAppearNeitherInFrontOfFastOnesNorCloseBehindThePlayer()
    {
        // Beside the beltway, where cars come and go all the time.
        var world = new TrafficWorld(Washington.Network, new TrafficOptions { VehicleCount = 280, AddDistance = 100 })
        {
            Focus = new Vector3(560, 0, 200),
        };
        var referee = new Referee(world);
        Run(world, 1);
        world.Added += vehicle =>
        {
            var way = world.Focus - vehicle.Pose.Position;
            // Whoever is beside the player already doesn't come towards him.
            bool comes = Vector3.Dot(way, vehicle.Pose.Heading) > vehicle.Type.Length;
            Assert.False(comes && way.Length() < 7 * vehicle.Speed, $"{vehicle} is there in no time");
        };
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
            var world = WithCars(300, seed, people: 100);
            Run(world, 60);
            return [.. world.Vehicles.Select(vehicle => vehicle.Pose.Position)];
        }
    }

    [Fact]
    public void CarsStopBehindTheDrawnLine()
    {
        var world = WithCars(900, seed: 3);
        Run(world, 60);
        foreach (var vehicle in world.Vehicles.Where(vehicle => vehicle is { Speed: 0, Refusal: Refusal.Sign }))
            Assert.True(vehicle.Remaining > -.1f, $"{vehicle.Type.Name} stands {-vehicle.Remaining:0.0} m beyond the line of {vehicle.Lane}");
    }

    [Fact]
    public void TheGameClearsAndHoldsCars()
    {
        var world = WithCars(600);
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

    [Theory]
    [InlineData("WashingtonDC", 600)]
    [InlineData("outsideGermany", 40)]
    public void CarsWaitBeforeAClosedLevelCrossingAndDriveOnWhenItOpens(string map, int cars)
    {
        var (world, crossings) = (WithCars(cars, network: Maps.Of(map).Network), Maps.Of(map).Network.Railways[0].Crossings);
        var lanes = crossings.SelectMany(crossing => crossing.Road.Lanes).ToList();
        foreach (var crossing in crossings)
            world.Close(crossing, true);
        Run(world, 240, time =>
        {
            // Who was too near to stop is across by then.
            if (time > 8)
                Assert.DoesNotContain(world.Vehicles, vehicle => IsBetweenBarriers(vehicle));
        });
        var waiting = world
            .Vehicles.Where(vehicle => lanes.Contains(vehicle.Lane) && vehicle is { Waiting: > 3 } && vehicle.Along < vehicle.Lane.RailwayAt)
            .Select(vehicle => (Vehicle: vehicle, vehicle.Lane))
            .ToList();
        Assert.NotEmpty(waiting);

        foreach (var crossing in crossings)
            world.Close(crossing, false);
        Run(world, 30, _ => { });
        Assert.All(waiting, one => Assert.False(one.Vehicle.Lane == one.Lane && one.Vehicle.Along < one.Lane.RailwayAt));

        bool IsBetweenBarriers(Vehicle vehicle) =>
            lanes.Contains(vehicle.Lane) && vehicle.Along > vehicle.Lane.RailwayAt - 4 && vehicle.Tail < vehicle.Lane.RailwayAt + 2;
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
        var world = WithCars(0);
        var junction = Washington.Network.Junctions.First(junction => junction.HasLights);
        var signals = world.SignalsAt(junction)!;
        foreach (var arm in junction.Arms.Where(arm => arm.Incoming.Count > 0))
        {
            signals.ForceGreen(arm, 10);
            Run(world, 5);
            Assert.Equal(SignalColour.Green, signals.ColourOf(arm));
        }
    }

    [Theory]
    [InlineData(1.0f, false)]
    [InlineData(3.2f, true)]
    public void OnYellowACarDrivesOnIfItIsCloseAndStopsIfItWouldArriveAtRed(float secondsAway, bool stops)
    {
        var world = WithCars(1);
        var lane = Washington.Network.Lanes.First(lane => lane is { Length: > 140, End.HasLights: true, Road.Kind.IsMotorway: false });
        var (signals, arm) = (world.SignalsAt(lane.End!)!, ((TurnLane)lane.Next[0]).FromArm);
        var car = Put(world, lane, 35);
        signals.ForceGreen(arm, 100);
        RunUntil(world, () => car.Speed > 5 && car.Remaining < car.Speed * secondsAway);

        signals.ForceGreen(lane.End!.Arms.MinBy(other => MathF.Abs(Vector3.Dot(other.Outward, arm.Outward)))!, 100);
        var (referee, hardest) = (new Referee(world), 0f);
        Run(world, 8, time =>
        {
            referee.Watch(time);
            hardest = MathF.Max(hardest, -car.Acceleration);
        });
        Assert.Empty(referee.Notes);
        Assert.Equal(stops, car.Lane.Road == lane.Road);
        Assert.InRange(hardest, 0, 6);
    }
}
