using Movaria.Cars.Design;
using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Options;
using Movaria.Game.States;
using Movaria.Rendering;
using Movaria.Roads.Network;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.Garage.Showroom;

/// <summary>Cars that pass on the street before the workshop, fewer of them at a lower quality.</summary>
internal sealed class PassingCars : Component
{
    private const float Speed = 12;

    [Inject]
    private Renderer _renderer;

    [Inject]
    private PictureModule _picture;

    [Inject]
    private Dispatcher _dispatcher;

    [Inject]
    private Assets _assets;

    [Inject]
    private CarDesigns _designs;

    [Inject]
    private Cache _cache;

    private ShownVehicle[] _cars = [];
    private CarFleet? _fleet;

    protected override void OnCreated() => Make().Forget();

    protected override void OnFrame()
    {
        var eye = _picture.Current?.Transform.Position ?? Transform.Position;
        for (int i = 0; i < _cars.Length; i++)
        {
            // All are equally fast, and each lane has its own direction: nobody catches up with anybody.
            float way = 2 * Forecourt.StreetReach,
                driven = (float)((Time.Now * Speed + (i + 0.3f * (i % 2)) * way / _cars.Length) % way) - Forecourt.StreetReach;
            bool isNear = i % 2 == 0;
            // On the right, as seen by their drivers.
            var place =
                Pose.At(Forecourt.OnStreet(isNear ? -driven : driven, isNear), new Vector3(0, isNear ? -90 : 90, 0)).Matrix * Transform.Matrix;
            _cars[i].Place(place, Vector3.Distance(place.Translation, eye));
        }
    }

    protected override void OnDisabled()
    {
        foreach (var car in _cars)
            car.Hide();
    }

    protected override void OnDestroyed()
    {
        foreach (var car in _cars)
            car.Dispose();
        _fleet?.Remove();
    }

    private async Task Make()
    {
        using var settings = await _assets.Load<TrafficSettings>(TrafficSettings.GARAGE_TRAFFIC_CONFIGURATION_PATH);
        using var pool = await _assets.Load<VehiclePool>(SceneNames.GARAGE + CityFeature.VEHICLE_POOL_SUFFIX);
        int count = LoadTrafficStep.GetNrOfVehiclesGarage(settings.Value!, LevelDetail.Current.Quality);
        PoolEntry[] usual = [.. pool.Value!.Cars.OrderByDescending(car => car.Share).Take(count)];
        var made = await _dispatcher.InBackground(() => usual.Select(car => new StreetCar(_designs.Get(car.Car), car, _cache.Open)).ToArray());
        if (IsDestroyed)
            return;

        _fleet = new CarFleet(_renderer, pool.Value, made);
        _fleet.DefineMaterials();
        await Wait.Spread(_fleet.Upload(), UntilDestroyed);
        if (IsDestroyed)
            return;

        _cars = [.. made.Select((car, number) => new ShownVehicle(_renderer, _fleet, car, (number + 1) * 0.618f % 1))];
        foreach (var car in _cars)
        {
            car.Light(brakes: false, reverses: false, Indicator.Off, lamps: false);
            car.Hide();
        }
    }
}
