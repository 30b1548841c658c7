using Movaria.Engine.Bodies;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.OnFoot;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Takes the player to another one: beside his car, in his street, where there is room.</summary>
internal sealed class PlayerVisit(World world, PhysicsModule physics)
{
    private const float LeastDistance = 3,
        Lift = 1,
        HighestStep = 0.7f;

    /// <summary>In the other car's space, the best first.</summary>
    private static readonly Vector3[] Places = [new(3.2f, 0, 0), new(-3.2f, 0, 0), new(0, 0, -8), new(0, 0, 8), new(0, 0, -14)];

    /// <summary>Whoever is on foot gets into his car first.</summary>
    /// <returns>False if the other has left, or there is no room; then nothing moves.</returns>
    public bool TeleportTo(NetworkPlayer player)
    {
        if (LevelManager.Instance.PlayerCar.Alive is not { } own || CarOf(player) is not { } other)
            return false;

        // Rather on his street than on the lawn beside it.
        if ((FindPlace(other, Layers.Roads) ?? FindPlace(other, Layers.All)) is not { } place)
            return false;

        if (world.Find<FreeRideEnterExit>() is { IsOutside: true } walk)
        {
            walk.Press(bypassDistanceCheck: true);
            if (walk.IsOutside)
                return false;
        }

        own.Teleport(new Pose(place, other.Transform.Rotation));
        return true;
    }

    private Vector3? FindPlace(RemoteCar other, Layers ground)
    {
        foreach (var place in Places)
        {
            var target = other.Transform.ToWorld(place);
            if (IsFree(other.Transform.Position, target, Layers.All & ~Layers.Roads, ground))
                return target + Vector3.UnitY * Lift;
        }

        return null;
    }

    /// <summary>Whether a car can stand there: on firm ground, with nothing between, and no other player's car.</summary>
    /// <param name="from">The car beside which it is to stand.</param>
    /// <param name="leastDistance">To the cars of others.</param>
    public bool IsFree(Vector3 from, Vector3 place, Layers obstacles, Layers ground = Layers.All, float leastDistance = LeastDistance)
    {
        var (way, high) = (place - from, place + Vector3.UnitY * Lift);
        return !physics.SphereCast(from + Vector3.UnitY * Lift, 0.8f, Vector3.Normalize(way), way.Length() + 1, obstacles, out _)
            && physics.RayCast(high, -Vector3.UnitY, Lift + HighestStep, ground, out _)
            && world.FindAll<RemoteCar>().All(car => Vector3.Distance(car.Transform.Position, place) > leastDistance);
    }

    private RemoteCar? CarOf(NetworkPlayer player) =>
        player.IsAlive ? world.FindAll<RemoteCar>().FirstOrDefault(car => car.Shared.Id == player.Car.Value) : null;
}
