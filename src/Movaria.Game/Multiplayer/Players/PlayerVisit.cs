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

        var (start, taken) = (other.Transform.ToWorld(Vector3.UnitY), world.FindAll<RemoteCar>());
        foreach (var place in Places)
        {
            var target = other.Transform.ToWorld(place + Vector3.UnitY);
            bool isFree =
                !physics.SphereCast(start, 0.8f, Vector3.Normalize(target - start), place.Length() + 1, Layers.All & ~Layers.Roads, out _)
                && physics.RayCast(target, -Vector3.UnitY, 3, Layers.All, out _)
                && taken.All(car => Vector3.Distance(car.Transform.Position, target) > LeastDistance);
            if (!isFree)
                continue;

            own.Teleport(new Pose(target, other.Transform.Rotation));
            return true;
        }

        return false;
    }

    private RemoteCar? CarOf(NetworkPlayer player) =>
        player.IsAlive ? world.FindAll<RemoteCar>().FirstOrDefault(car => car.Shared.Id == player.Car.Value) : null;
}
