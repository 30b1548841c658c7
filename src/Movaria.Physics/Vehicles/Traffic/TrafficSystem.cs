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
    private readonly List<TrafficCar> _cars = [];

    public TrafficSystem(PhysicsWorld world)
    {
        _world = world;
        world.Stepping += () =>
        {
            foreach (TrafficCar car in _cars)
                BeginStep(car);
        };
        world.Slicing += dt =>
        {
            foreach (TrafficCar car in _cars)
                car.Slice(dt);
        };
    }

    /// <summary>The players' cars: traffic near them is real.</summary>
    public List<PhysicsBody> Players { get; } = [];

    public TrafficCar Add(VehicleSpec spec, TrafficTarget start, int layer, LayerMask ground)
    {
        var car = new TrafficCar(_world, spec, start, layer, ground);
        _cars.Add(car);
        return car;
    }

    public void Remove(TrafficCar car)
    {
        _cars.Remove(car);
        _world.Remove(car.Body);
    }

    private void BeginStep(TrafficCar car)
    {
        float limit = (car.IsPhysical ? RailsBeyond : RealWithin) + car.Spec.Chassis.Size.Z / 2;
        Vector3 position = car.Body.Pose.Position;
        bool isNear = false;
        foreach (PhysicsBody player in Players)
        {
            // A fast player needs more warning.
            float reach = limit + player.Velocity.Length() * 0.4f;
            isNear |= Vector3.DistanceSquared(player.Pose.Position, position) < reach * reach;
        }
        car.BeginStep(isNear);
    }
}
