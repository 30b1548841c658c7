using Movaria.Roads.Network;
using Movaria.Traffic;
using Movaria.Traffic.Checks;
using Movaria.Traffic.Trams;
using static Movaria.World.Tests.Streets;

namespace Movaria.World.Tests;

public class TramTests
{
    [Theory]
    [InlineData("Madrid")]
    [InlineData("Montreal")]
    public void TramsServeEachStopAndTouchNobody(string map)
    {
        var world = InTown(map, cars: 200);
        var referee = new Referee(world);
        var (served, driven) = (new HashSet<LanePoint>(), new Dictionary<VehicleType, float>());
        Run(world, 600, time =>
        {
            if (time > 5)
                referee.Watch(time);
            foreach (var tram in world.Vehicles.Select(vehicle => vehicle.Tram).OfType<Tram>())
            {
                driven[tram.Vehicle.Type] = driven.GetValueOrDefault(tram.Vehicle.Type) + tram.Vehicle.Speed * TrafficWorld.StepSeconds;
                if (tram.State != Tram.TramState.WaitForPassengers)
                    continue;

                Assert.True(tram is { DoorsOpen: 1, Vehicle.Speed: < 0.05f });
                // The middle of the tram is at the shelter.
                served.UnionWith(tram.Line.Stops.Where(stop => Vector3.Distance(tram.PoseOf(1).Position, stop.Lane.Curve.At(stop.Along)) < 2));
            }
        });
        Assert.Empty(referee.Notes);
        Assert.True(served.SetEquals(world.Vehicles.First(vehicle => vehicle.Tram is not null).Tram!.Line.Stops));
        Assert.All(TramTypes.All, type => Assert.InRange(driven[type], 1500, 9000));
    }

    [Fact]
    public void ATramWaitsForAPlayerOnItsRailsAndAfterAnAccidentForGood()
    {
        var world = InTown("Madrid", cars: 1);
        Run(world, 2);
        var tram = world.Vehicles.First(vehicle => vehicle.Type == TramTypes.City).Tram!;
        RunUntil(world, () => tram is { State: Tram.TramState.Moving, Vehicle: { Speed: > 10, Remaining: > 45 } }, atMost: 200);
        var player = PutPlayer(world, tram.Vehicle.Lane, tram.Vehicle.Along + 40);
        Run(world, 20);
        Assert.True(tram is { State: Tram.TramState.Moving, Vehicle: { Speed: < 0.1f, IsBraking: true, Indicator: Indicator.Off } });
        Assert.False(tram.Vehicle.Touches(player.Outline));

        world.Obstacles.Remove(player);
        RunUntil(world, () => tram.Vehicle is { Speed: > 5, IsBraking: false });
        tram.TramCollision();
        Run(world, 30);
        Assert.True(tram is { State: Tram.TramState.Idle, Vehicle: { Speed: 0, Indicator: Indicator.Hazard } });

        // Another one takes its place.
        world.Remove(tram.Vehicle);
        RunUntil(world, () => world.Vehicles.Any(vehicle => vehicle.Type == TramTypes.City));
    }

    private static TrafficWorld InTown(string map, int cars) =>
        new(
            Maps.Of(map).Network,
            new TrafficOptions
            {
                VehicleCount = cars,
                AddDistance = 0,
                RemoveDistance = 3000,
            }
        );
}
