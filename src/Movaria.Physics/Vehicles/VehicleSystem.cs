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
    private readonly Action<int> _sliceCar;
    private float _sliceLength;

    public VehicleSystem(PhysicsWorld world)
    {
        _sliceCar = i => _cars[i].Slice(_sliceLength);
        _world = world;
        world.Stepping += () =>
        {
            foreach (VehicleSimulation car in _cars)
                car.BeginStep();
            foreach (Trailer trailer in _trailers)
                trailer.BeginStep();
        };
        world.Slicing += Slice;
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
        _cars.Remove(car);
        _world.Remove(car.Body);
    }

    public Trailer AddTrailer(TrailerSpec spec, in Pose pose, int layer, LayerMask ground)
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

    private void Slice(float dt)
    {
        foreach (Trailer trailer in _trailers)
            trailer.Slice(dt);
        _sliceLength = dt;
        _world.ForEach(_cars.Count, 4, _sliceCar);
    }
}
