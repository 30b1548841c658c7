using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;
using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Physics.Vehicles.Traffic;

/// <summary>Moves all traffic cars and decides which of them must be real.</summary>
public sealed class TrafficSystem
{
    private const float RealWithin = 8,
        RailsBeyond = 14;

    private readonly PhysicsWorld _world;
    private readonly List<TrafficCar> _cars = new(128);

    public TrafficSystem(PhysicsWorld world)
    {
        _world = world;
        world.Stepping += () =>
        {
            foreach (TrafficCar car in _cars)
                car.BeginStep(IsNearPlayer(car));
        };
        world.Slicing += dt =>
        {
            foreach (TrafficCar car in _cars)
                car.Slice(dt);
        };
    }

    /// <summary>The player's car: traffic near it is real.</summary>
    public PhysicsBody? Player { get; set; }

    /// <summary>It is not in the world before <see cref="Start"/>; remove its body when it is no longer needed.</summary>
    public TrafficCar Make(VehicleSpec spec, int layer, LayerMask ground) => new(_world, spec, layer, ground);

    /// <summary>Puts a car on the road as good as new, without making garbage.</summary>
    public void Start(TrafficCar car, TrafficTarget start)
    {
        car.Start(start);
        _cars.Add(car);
    }

    public void TakeOut(TrafficCar car)
    {
        _cars.Remove(car);
        _world.TakeOut(car.Body);
    }

    private bool IsNearPlayer(TrafficCar car)
    {
        if (Player is not { IsInWorld: true } player)
            return false;

        // A fast player needs more warning.
        float reach = (car.IsPhysical ? RailsBeyond : RealWithin) + car.Spec.Chassis.Size.Z / 2 + player.Velocity.Length() * 0.4f;
        return Vector3.DistanceSquared(player.Pose.Position, car.Body.Pose.Position) < reach * reach;
    }
}
