using Movaria.Game.Driving;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Traffic;
using Movaria.Rendering;
using Movaria.Traffic;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.City.Traffic;

/// <summary>Keeps the cars that are not on the road, by model. They are made ahead, so that one that appears costs nothing.</summary>
internal sealed class Depot : Component
{
    [Inject]
    private Renderer _renderer;

    [Inject]
    private CarFactory _factory;

    [Inject]
    private TrafficSystem _bodies;

    [Inject]
    private PhysicsModule _physics;
    private readonly Dictionary<string, Row> _rows = [];
    private readonly List<(StreetVehicle Car, TrafficCar Body)> _all = [];
    private CarFleet _fleet = null!;
    private int _stockedFor;

    private sealed record Row(StreetCar Model, VehicleSpec Spec, Queue<StreetVehicle> Spare)
    {
        public int Made { get; set; }
    }

    /// <summary>How many cars there are, on the road and here.</summary>
    public int Count => _all.Count;

    /// <summary>Makes of each model as many as chance will hardly ever put among so many cars.</summary>
    public void StockFor(int cars)
    {
        if (cars <= _stockedFor)
            return;

        _stockedFor = cars;
        float shares = _fleet.Types.Sum(type => type.Share),
            passedOn = 0;
        foreach (var type in _fleet.Types)
        {
            // Where a street has no room for a lorry or a bus, the next model comes in its place.
            float usual = cars * (type.Share + passedOn) / shares;
            passedOn = type.NeedsRoom ? passedOn + type.Share : 0;
            var row = _rows[type.Name];
            while (row.Made < usual + 5 * MathF.Sqrt(usual) + 2)
                Make(row);
        }
    }

    public StreetVehicle Take(VehicleType type)
    {
        var row = _rows[type.Name];
        if (row.Spare.Count == 0)
            Make(row);
        return row.Spare.Dequeue();
    }

    public void PutBack(StreetVehicle car)
    {
        car.PutAway();
        _rows[car.Shown.Car.Type.Name].Spare.Enqueue(car);
    }

    protected override void OnCreated()
    {
        _fleet = CityMap.Instance.Fleet;
        foreach (var model in _fleet.Types.Select(type => _fleet[type.Name]))
            _rows[model.Type.Name] = new Row(model, _factory.SpecOf(model.Design), []);
    }

    protected override void OnDestroyed()
    {
        foreach (var (car, body) in _all)
        {
            car.Shown.Dispose();
            _physics.World.Remove(body.Body);
        }
    }

    private void Make(Row row)
    {
        var home = Object.AddChild(row.Model.Design.Id);
        (home.Layer, home.Tag, home.Active) = (Layers.TrafficVehicle, Tag.TrafficVehicle, false);
        var body = _bodies.Make(row.Spec, home.Layer.Number, Layers.Roads.Mask);
        // Steps of the golden ratio spread the paints evenly.
        var shown = new ShownVehicle(_renderer, _fleet, row.Model, _all.Count * .6180339f % 1) { DrawDistance = CityMap.SightDistance };
        var car = new StreetVehicle(
            shown,
            home.Add(
                new TrafficBody
                {
                    Model = row.Model,
                    Car = body,
                    Shown = shown,
                }
            )
        );
        _all.Add((car, body));
        row.Spare.EnsureCapacity(++row.Made);
        PutBack(car);
    }
}
