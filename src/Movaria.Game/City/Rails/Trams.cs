using Movaria.City;
using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;
using Movaria.Traffic;
using Movaria.Traffic.Drawing;
using Movaria.Traffic.Trams;
using VehicleType = Movaria.Traffic.VehicleType;

namespace Movaria.Game.City.Rails;

internal sealed class TramFitting : MapFitting
{
    public override MapPart Prepare(GeneratedCity city)
    {
        if (city.Plan.Network.Trams.Count == 0)
            return new("Trams", _ => { });

        var models = TramTypes.All.ToDictionary(type => type, TramModels.Of);
        return new("Trams", root => root.Add(new Trams { Models = models }));
    }
}

/// <summary>Gives each tram of the traffic its cars.</summary>
internal sealed class Trams : Component
{
    /// <summary>In m/s: less than that is a touch.</summary>
    private const float LeastHit = 1;

    [Inject]
    private Renderer _renderer;
    private readonly Dictionary<Vehicle, ShownTram> _shown = [];
    private Dictionary<VehicleType, Model[]> _uploaded = null!;
    private TrafficWorld _traffic = null!;

    public required IReadOnlyDictionary<VehicleType, PackedModel[]> Models { private get; init; }

    protected override void OnCreated()
    {
        TramModels.Define(_renderer);
        _uploaded = Models.ToDictionary(type => type.Key, type => type.Value.Select(model => _renderer.AddModel(model)).ToArray());
        _traffic = CityMap.Instance.Traffic;
        _traffic.Added += OnAdded;
        _traffic.Removed += OnRemoved;
        _traffic.Honked += OnHonked;
        Listen(Topics.Garage.CAR_SPAWNED, OnCarSpawned);
    }

    // Who takes a lesson isn't held up by sightseers.
    protected override void OnFixedStep() => _traffic.Options.HasHeritageTrams = GameStateManager.Mode is not { JudgesDriving: true };

    protected override void OnDestroyed()
    {
        foreach (var model in _uploaded.Values.SelectMany(models => models))
            _renderer.Remove(model);
    }

    private void OnAdded(Vehicle vehicle)
    {
        if (vehicle.Tram is { } tram)
            _shown[vehicle] = Object.AddChild(vehicle.Type.Name).Add(new ShownTram { Tram = tram, Models = _uploaded[vehicle.Type] });
    }

    private void OnRemoved(Vehicle vehicle)
    {
        if (_shown.Remove(vehicle, out var shown))
            shown.Object.Destroy();
    }

    private void OnHonked(Vehicle vehicle) => _shown.GetValueOrDefault(vehicle)?.RingBell();

    private void OnCarSpawned(SceneObject car) => car.Get<VehicleController>()?.Collided += OnCollided;

    private static void OnCollided(VehicleCollision collision)
    {
        if (collision.RelativeVelocity.Length() > LeastHit && collision.Other?.Get<TramBody>() is { Vehicle.Type.StopsForPassengers: true } body)
            body.Vehicle.Tram!.TramCollision();
    }
}
