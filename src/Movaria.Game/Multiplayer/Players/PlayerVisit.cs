using Movaria.Engine.Bodies;
using Movaria.Game.Driving;
using Movaria.Game.Multiplayer.Vehicles;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Takes the player to another one: beside his car, where there is room.</summary>
internal sealed class PlayerVisit(World world, PhysicsModule physics)
{
    private const float LeastDistance = 3;

    /// <summary>In the other car's space, the best first.</summary>
    private static readonly Vector3[] Places = [new(3.2f, 0, 0), new(-3.2f, 0, 0), new(0, 0, -8), new(0, 0, 8)];

    /// <returns>False if he has left, or there is no room; then nothing moves.</returns>
    public bool TeleportTo(NetworkPlayer player, VehicleController own)
    {
        if (CarOf(player) is not { } other)
            return false;

        foreach (var place in Places)
        {
            var target = other.Transform.ToWorld(place);
            if (!IsFree(other.Transform.Position, target, Layers.All & ~Layers.Roads))
                continue;

            own.Teleport(new Pose(target + Vector3.UnitY, other.Transform.Rotation));
            return true;
        }

        return false;
    }

    /// <summary>Whether a car can stand there: on firm ground, with nothing between, and no other player's car.</summary>
    /// <param name="from">The car beside which it is to stand.</param>
    public bool IsFree(Vector3 from, Vector3 place, Layers obstacles)
    {
        var (way, high) = (place - from, place + Vector3.UnitY);
        return !physics.SphereCast(from + Vector3.UnitY, 0.8f, Vector3.Normalize(way), way.Length() + 1, obstacles, out _)
            && physics.RayCast(high, -Vector3.UnitY, 3, Layers.All, out _)
            && world.FindAll<RemoteCar>().All(car => Vector3.Distance(car.Transform.Position, place) > LeastDistance);
    }

    private RemoteCar? CarOf(NetworkPlayer player) =>
        player.IsAlive ? world.FindAll<RemoteCar>().FirstOrDefault(car => car.Shared.Id == player.Car.Value) : null;
}
