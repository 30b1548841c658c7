using Movaria.Roads.Network;
using Movaria.Traffic;

namespace Movaria.World.Tests;

/// <summary>Sets scenes in the traffic, of the first map unless another is named.</summary>
internal static class Streets
{
    public static TrafficWorld WithCars(int cars, int seed = 1, int people = 0, RoadNetwork? network = null) =>
        new(
            network ?? Washington.Network,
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

    public static void Run(TrafficWorld world, float seconds, Action<float>? watch = null)
    {
        for (var step = 0; step < seconds * 10; step++)
        {
            world.Advance(TrafficWorld.StepSeconds * 1.0001f);
            watch?.Invoke(step / 10f);
        }
    }

    public static Lane LongStreet =>
        Washington.Network.Lanes.First(lane => lane is { Length: > 120, Left: null, Right: null, Road.Backward.Count: 1 });

    public static void RunUntil(TrafficWorld world, Func<bool> holds, float atMost = 60)
    {
        for (var step = 0; step < atMost * 10 && !holds(); step++)
            Run(world, .1f);
        Assert.True(holds(), string.Join(", ", world.Vehicles.Take(3)));
    }

    public static Vehicle Put(TrafficWorld world, Lane lane, float along, VehicleType? type = null) =>
        world.PullOut(type ?? VehicleType.Common[0], new VehiclePose(At(lane, along).Position, At(lane, along).Heading))!;

    public static Obstacle PutPlayer(TrafficWorld world, Lane lane, float along, float speed = 0)
    {
        var player = new Obstacle { IsPlayer = true, Speed = speed };
        (player.Position, player.Heading) = At(lane, along);
        world.Obstacles.Add(player);
        return player;
    }

    public static Lane Lane(string road) => Washington.Network.Roads.First(other => other.Description.Id == road).Forward[0];

    public static (Vector3 Position, Vector3 Heading) At(Lane lane, float along) => (lane.Curve.At(along), lane.Curve.DirectionAt(along));
}
