/*
 * Registers the services that the city shares and teaches the asset store to find its content. Map
 * names become scene builders, while three loaders turn addresses into vehicle pools, terrain
 * tiles and traffic settings. The traffic system is built on the physics module's world, so that
 * module has to be registered too.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.City.Lighting;
using Movaria.Game.City.Terrain;
using Movaria.Game.City.Traffic;
using Movaria.Game.States;
using Movaria.Physics.Vehicles.Traffic;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.City;

/// <summary>Each description in <c>content/maps</c> is a scene of its name, with the cars of <c>content/traffic</c>.</summary>
public sealed class CityFeature : Feature
{
    public const string VEHICLE_POOL_SUFFIX = "_VehiclePool";

    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton<MapMaker>()
            .AddSingleton<RoomPictures>()
            .AddSingleton<WalkerLooks>()
            .AddSingleton(provider => new TrafficSystem(provider.GetRequiredService<PhysicsModule>().World));

    public override void AddAssets(Assets assets)
    {
        foreach (var map in assets.AddressesIn("maps").Select(Path.GetFileName))
            assets.Add<SceneBuilder>(map!, MapScene.Build);
        // The suffix only tells a pool's address from the map's name: "X_VehiclePool" is looked up
        // as "traffic/X".
        assets.AddLoader((address, _) => Task.FromResult(assets.Read<VehiclePool>(PoolOf(assets, address.Replace(VEHICLE_POOL_SUFFIX, "")))));
        assets.AddLoader((address, _) => Task.FromResult(TerrainTile.Load(address)));
        // Folder and extension are dropped, so "a/b/City.asset" reads "traffic/City".
        assets.AddLoader((address, _) => Task.FromResult(assets.Read<TrafficSettings>("traffic/" + Path.GetFileNameWithoutExtension(address))));
    }

    /// <summary>A map without cars of its own has those of the first one.</summary>
    private static string PoolOf(Assets assets, string map) =>
        "traffic/" + map is var own && assets.AddressesIn("traffic").Contains(own) ? own : "traffic/" + LevelManager.DEFAULT_MAP_NAME;
}
