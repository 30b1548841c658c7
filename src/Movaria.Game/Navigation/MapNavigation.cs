using Movaria.City;
using Movaria.Game.City;
using Movaria.Roads.Description;
using Movaria.Roads.Navigation;

namespace Movaria.Game.Navigation;

/// <summary>The waypoints and the picture of a map, which menus can use without loading it.</summary>
public sealed record MapGuide(WaypointNodePlay[] Nodes, MinimapProfile Profile, Template Furnish)
    : MapPart(PathFindingData.PathFindingHolderName, Furnish);

internal sealed class NavigationFitting : MapFitting
{
    public override MapPart Prepare(GeneratedCity city) => MapNavigation.Prepare(city);
}

/// <summary>What a map brings for finding one's way: waypoints, its picture, and marks on its service places.</summary>
public sealed class MapNavigation : Manager<MapNavigation>
{
    public MinimapProfile Profile { get; init; } = null!;

    /// <summary>Does the slow part, on any thread.</summary>
    public static MapGuide Prepare(GeneratedCity city)
    {
        var nodes = RoadGraph.Build(city.Plan.Network);
        var octree = new WaypointsOctree(nodes).Share();
        var profile = new MinimapProfile(city);
        // The level can be built meanwhile: it shows the map last.
        Task.Run(profile.Print).Forget();
        return new(nodes, profile, holder =>
        {
            holder.Add(new PathFindingData { allWaypointNodesPlay = nodes, WaypointsOctree = octree.Share() });
            holder.Add(new MapNavigation { Profile = profile });
            foreach (var lot in city.Places.Services)
            {
                var mark = holder.AddChild(lot.Place.Kind.ToString());
                mark.Transform.Position = lot.Bay.Position;
                mark.Add(MarkOf(lot.Place.Kind));
            }
        });
    }

    private static NavigationElement MarkOf(ServiceKind kind) =>
        kind switch
        {
            ServiceKind.Fuel => new()
            {
                Symbol = Symbol.GasStation,
                Colour = Palette.Amber,
                LegendKey = "MAP_FUEL",
            },
            ServiceKind.Charging => new()
            {
                Symbol = Symbol.EvStation,
                Colour = Palette.Go,
                LegendKey = "MAP_CHARGING",
            },
            ServiceKind.Repair => new()
            {
                Symbol = Symbol.Wrench,
                Colour = Palette.Paper,
                LegendKey = "MAP_REPAIR",
            },
            _ => new()
            {
                Symbol = Symbol.CarWash,
                Colour = Palette.Route,
                LegendKey = "MAP_WASH",
            },
        };
}
