using Movaria.City;
using Movaria.Roads.Building;
using Movaria.Roads.Description;
using Movaria.Roads.Network;

namespace Movaria.World.Tests;

/// <summary>The first map, built once for all tests.</summary>
internal static class Washington
{
    public static readonly RoadNetwork Network = RoadNetworkBuilder.Build(Content.Read(assets => assets.Read<MapDescription>("maps/WashingtonDC")));

    private static readonly Lazy<GeneratedCity> Generated = new(() => CityGenerator.Generate(Network));

    public static GeneratedCity City => Generated.Value;
}
