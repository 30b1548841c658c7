using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Towing;

namespace Movaria.Physics.Vehicles;

/// <summary>Runs all vehicles of a world in time with its steps.</summary>
public sealed class VehicleSystem
{
    private readonly PhysicsWorld _world;
    private readonly List<VehicleController> _cars = [];
    private readonly List<Trailer> _trailers = [];

    public VehicleSystem(PhysicsWorld world)
    {
        _world = world;
        world.Stepping += () =>
        {
            foreach (VehicleController car in _cars)
                car.BeginStep();
            foreach (Trailer trailer in _trailers)
                trailer.BeginStep();
        };
        world.Slicing += Slice;
        world.Stepped += () =>
        {
            foreach (VehicleController car in _cars)
                car.EndStep();
        };
    }

    public IReadOnlyList<VehicleController> Cars => _cars;

    /// <param name="ground">The layers that wheels roll on.</param>
    public VehicleController Add(VehicleSpec spec, in Pose pose, int layer, LayerMask ground)
    {
        var car = new VehicleController(_world, spec, pose, layer, ground);
        _cars.Add(car);
        return car;
    }

    public void Remove(VehicleController car)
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
        _world.ForEach(_cars.Count, 4, i => _cars[i].Slice(dt));
    }
}
