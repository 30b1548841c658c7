using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Towing;

namespace Movaria.Physics.Vehicles;

/// <summary>Runs all vehicles of a world in time with its steps.</summary>
public sealed class VehicleSystem
{
    private readonly PhysicsWorld _world;
    private readonly List<VehicleSimulation> _cars = [];
    private readonly List<Trailer> _trailers = [];

    public VehicleSystem(PhysicsWorld world)
    {
        _world = world;
        world.Stepping += () =>
        {
            foreach (VehicleSimulation car in _cars)
                car.BeginStep();
            foreach (Trailer trailer in _trailers)
                trailer.BeginStep();
        };
        world.Slicing += dt =>
        {
            foreach (VehicleSimulation car in _cars)
                car.Slice(dt);
            foreach (Trailer trailer in _trailers)
                trailer.Slice(dt);
        };
        world.Stepped += () =>
        {
            foreach (VehicleSimulation car in _cars)
                car.EndStep();
        };
    }

    /// <param name="ground">The layers that wheels roll on.</param>
    public VehicleSimulation Add(VehicleSpec spec, in Pose pose, int layer, LayerMask ground)
    {
        var car = new VehicleSimulation(_world, spec, pose, layer, ground);
        _cars.Add(car);
        return car;
    }

    public void Remove(VehicleSimulation car)
    {
        foreach (Trailer trailer in _trailers)
        {
            if (trailer.Car == car)
                trailer.Detach();
        }

        _cars.Remove(car);
        _world.Remove(car.Body);
    }

    public Trailer Add(TrailerSpec spec, in Pose pose, int layer, LayerMask ground)
    {
        var trailer = new Trailer(_world, spec, pose, layer, ground);
        _trailers.Add(trailer);
        return trailer;
    }

    public void Remove(Trailer trailer)
    {
        trailer.Detach();
        _trailers.Remove(trailer);
        _world.Remove(trailer.Body);
    }
}
