/*
 * Reads the map descriptions once and builds from each, on first use, a road network, then a city
 * on that network, then a physics world out of the city. Asking for a later stage builds the
 * earlier ones as well. Tests on several threads share the results, as Lazy lets just one thread
 * build.
 */
using Movaria.City;
using Movaria.City.Solids;
using Movaria.Physics;
using Movaria.Roads.Building;
using Movaria.Roads.Description;
using Movaria.Roads.Network;

namespace Movaria.World.Tests;

/// <summary>The maps of the game, each built once for all tests.</summary>
internal static class Maps
{
    /// <summary>
    /// The list is completed inside the callback because the assets are gone once Read returns.
    /// </summary>
    private static readonly Dictionary<string, BuiltMap> Built = Content
        .Read(assets => assets.AddressesIn("maps").Select(address => (Path.GetFileName(address), assets.Read<MapDescription>(address))).ToList())
        .ToDictionary(map => map.Item1, map => new BuiltMap(map.Item2));

    public static TheoryData<string> All => [.. Built.Keys.Order()];

    public static BuiltMap Of(string name) => Built[name];
}

/// <summary>
/// The stages find each other through Maps.Of, so the name in the description has to equal the file
/// name that serves as key.
/// </summary>
internal sealed class BuiltMap(MapDescription description)
{
    private readonly Lazy<RoadNetwork> _network = new(() => RoadNetworkBuilder.Build(description));
    private readonly Lazy<GeneratedCity> _city = new(() => CityGenerator.Generate(Maps.Of(description.Name).Network));
    private readonly Lazy<PhysicsWorld> _solid = new(() =>
    {
        var world = new PhysicsWorld();
        world.AddStaticMesh(CitySolids.Ground(Maps.Of(description.Name).City));
        // A map may have no houses, in which case no mesh is added for them.
        if (CitySolids.Houses(Maps.Of(description.Name).City) is var houses && houses.Triangles.Any())
            world.AddStaticMesh(houses);
        return world;
    });

    public RoadNetwork Network => _network.Value;

    public GeneratedCity City => _city.Value;

    /// <summary>As a car feels it.</summary>
    public PhysicsWorld Solid => _solid.Value;
}
