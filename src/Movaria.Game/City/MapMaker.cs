using System.Collections.Concurrent;
using Movaria.Cars.Design;
using Movaria.City;
using Movaria.City.Drawing;
using Movaria.City.Solids;
using Movaria.Engine.Window;
using Movaria.Physics.Meshes;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.City;

/// <summary>Generates maps from their descriptions on background threads, and keeps the one that was driven on last, with the one that was asked for last.</summary>
public sealed class MapMaker(Assets assets, CarDesigns designs, Dispatcher dispatcher, RendererMaker renderers, Cache cache, GameOptions options)
{
    // The same content always gives the same map, so the games of a test run share it. One that draws has its own,
    // and gives its meshes away to the graphics card.
    private static readonly ConcurrentDictionary<(string Content, string Map), Lazy<MapData>> Shared = new();

    private readonly ConcurrentDictionary<(string Content, string Map), Lazy<MapData>> _made = options.Display == DisplayKind.None ? Shared : new();
    private readonly Dictionary<MapData, (CityModels Models, Task UploadedAhead)> _models = [];

    /// <param name="isAhead">Whether the map is made in advance. As nobody waits for it yet, most cores are left to the game.</param>
    public Task<MapData> Get(string map, bool isAhead = false)
    {
        ForgetUnused(except: map);
        var pool = assets.Get<VehiclePool>(map + CityFeature.VEHICLE_POOL_SUFFIX);
        var key = (options.ContentFolder, map);
        var data = _made.GetOrAdd(key, new Lazy<MapData>(() => Make(map, pool, Math.Max(1, Environment.ProcessorCount / (isAhead ? 4 : 2)))));
        // Also takes the way through the background if the map is there already. Otherwise a test would take a frame less
        // after another one that has made the map.
        return dispatcher.InBackground(() =>
        {
            try
            {
                return data.Value;
            }
            catch
            {
                // A Lazy would throw the same exception for ever, but the next try may succeed: the file may be free by
                // then, or there may be more memory.
                _made.TryRemove(new(key, data));
                throw;
            }
        });
    }

    /// <summary>They come once other threads have done what they can of the upload.</summary>
    public async Task<CityModels> ModelsOf(MapData map)
    {
        if (!_models.TryGetValue(map, out var known))
        {
            var renderer = GameHost.Current.Get<Renderer>();
            var models = new CityModels(renderer, map.City, new CarFleet(renderer, map.Pool, map.Cars), isOnlyUser: _made != Shared);
            known = _models[map] = (models, renderers.Beside(models.UploadAhead));
        }

        await known.UploadedAhead;
        return known.Models;
    }

    /// <summary>Frees all other maps. Only what draws has any memory to gain.</summary>
    public void KeepOnly(GeneratedCity city)
    {
        foreach (var (map, (models, _)) in _models.Where(entry => entry.Key.City != city).ToList())
        {
            models.Remove();
            _models.Remove(map);
        }
        if (_made != Shared)
            foreach (var (key, made) in _made)
                if (made.IsValueCreated && made.Value.City != city)
                    _made.TryRemove(key, out _);
    }

    /// <summary>A player who leafs through the lessons has a map made for each page, and drives on one of them.</summary>
    private void ForgetUnused(string except)
    {
        if (_made == Shared)
            return;
        foreach (var (key, made) in _made)
            if (key.Map != except && made.IsValueCreated && !_models.ContainsKey(made.Value))
                _made.TryRemove(key, out _);
    }

    /// <summary>Finds the maps whose files can't be read, so that nobody is offered them.</summary>
    public Task CheckFiles() =>
        dispatcher.InBackground(() =>
        {
            foreach (string address in assets.AddressesIn("maps"))
            {
                try
                {
                    assets.Read<MapDescription>(address);
                }
                catch (InvalidDataException fault)
                {
                    assets.LeaveOut(address, fault);
                }
            }
        });

    private MapData Make(string map, VehiclePool pool, int cores)
    {
        GeneratedCity city = null!;
        StaticMeshDefinition ground = null!,
            houses = null!,
            overhangs = null!;
        StreetCar[] cars = [];
        MapPart[] parts = [];
        (CarDesign Design, PoolEntry Entry)[] designed = [.. pool.Cars.Where(IsKnown).Select(entry => (designs.Get(entry.Car), entry))];
        Parallel.Invoke(
            () =>
            {
                city = CityGenerator.Generate(assets.Read<MapDescription>($"maps/{map}"), cores);
                Parallel.Invoke(
                    () => KeptForms.Complete(city.Surfaces, (key, make) => cache.Get("map", key, make)),
                    () => KeptForms.Complete(city.PropModels.Values.Select(prop => prop.Mesh), (key, make) => cache.Get("props", key, make)),
                    () =>
                    {
                        if (_made != Shared)
                            city.Signs.Pack();
                    },
                    () => ground = CitySolids.Ground(city),
                    () => houses = CitySolids.Houses(city),
                    () => overhangs = CitySolids.Overhangs(city),
                    () => parts = [.. Feature.FindAll<MapFitting>(GetType().Assembly).Select(fitting => fitting.Prepare(city))]
                );
            },
            () => cars = [.. designed.AsParallel().AsOrdered().WithDegreeOfParallelism(2).Select(car => MakeCar(car.Design, car.Entry))]
        );
        return new MapData(city, ground, houses, overhangs, pool, cars, parts);

        StreetCar MakeCar(CarDesign design, PoolEntry entry) => new(design, entry, cache.Open);

        bool IsKnown(PoolEntry entry)
        {
            bool isKnown = designs.All.Any(design => design.Id == entry.Car);
            if (!isKnown)
                assets.LeaveOut(
                    $"cars/models/{entry.Car}",
                    new InvalidDataException($"traffic/{map}.json names it, but the catalogue has no such car.")
                );
            return isKnown;
        }
    }
}
