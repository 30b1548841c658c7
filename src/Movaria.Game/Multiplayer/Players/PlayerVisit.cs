using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.OnFoot;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Takes the player to another one: onto the lane that he drives or parks on, or else beside his car, where there is room.</summary>
internal sealed class PlayerVisit(World world, PhysicsModule physics)
{
    private const float LeastDistance = 3,
        Lift = 1,
        HighestStep = 0.7f,
        StreetRadius = 12,
        Gap = 6;

    /// <summary>In the other car's space, the best first.</summary>
    private static readonly Vector3[] Places = [new(3.2f, 0, 0), new(-3.2f, 0, 0), new(0, 0, -8), new(0, 0, 8), new(0, 0, -14)];

    /// <summary>Whoever is on foot gets into his car first.</summary>
    /// <returns>False if the other has left, or there is no room; then nothing moves.</returns>
    public bool TeleportTo(NetworkPlayer player)
    {
        if (LevelManager.Instance.PlayerCar.Alive is not { } own || CarOf(player) is not { } other || FindPlace(other, own) is not { } place)
            return false;

        if (world.Find<FreeRideEnterExit>() is { IsOutside: true } walk)
        {
            walk.Press(bypassDistanceCheck: true);
            if (walk.IsOutside)
                return false;
        }

        own.Teleport(place);
        return true;
    }

    /// <summary>Near the other car, with room for this one. Null if there is none.</summary>
    public Pose? FindPlace(RemoteCar other, VehicleController own) =>
        PlaceOnLane(other, own) ?? PlaceBeside(other, Layers.Roads) ?? PlaceBeside(other, Layers.All);

    /// <summary>Behind or before him, ready to drive on: beside a parked car there are the pavement and its trees.</summary>
    private Pose? PlaceOnLane(RemoteCar other, VehicleController own)
    {
        var at = other.Transform;
        if (CityMap.InstanceOrNull?.Network.Index.Nearest(at.Position, StreetRadius, at.Forward, includeTurns: false) is not { } abreast)
            return null;

        var (lane, half) = (abreast.Lane.Curve, own.Design.Size.Length / 2);
        foreach (float way in (ReadOnlySpan<float>)[-1, 1, -2, 2])
        {
            float along = abreast.Along + way * (half + Gap);
            if (
                along > half
                && along < lane.Length - half
                && IsFree(lane.At(abreast.Along), lane.At(along), Layers.All & ~Layers.Roads, Layers.Roads)
            )
                return Pose.Facing(lane.At(along) + Vector3.UnitY * Lift, lane.DirectionAt(along));
        }

        return null;
    }

    private Pose? PlaceBeside(RemoteCar other, Layers ground)
    {
        foreach (var place in Places)
        {
            var target = other.Transform.ToWorld(place);
            if (IsFree(other.Transform.Position, target, Layers.All & ~Layers.Roads, ground))
                return new Pose(target + Vector3.UnitY * Lift, other.Transform.Rotation);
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
