using Movaria.City;
using Movaria.Roads.Network;

namespace Movaria.World.Tests;

/// <summary>The first map, where the traffic's scenes are set.</summary>
internal static class Washington
{
    public static RoadNetwork Network => Maps.Of("WashingtonDC").Network;

    public static GeneratedCity City => Maps.Of("WashingtonDC").City;
}
