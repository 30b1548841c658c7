using Movaria.Game.City;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Navigation;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Choosing;

/// <summary>The printed map, and the route of each lesson by its place.</summary>
public sealed record AtlasPage(MinimapProfile Map, IReadOnlyDictionary<int, LessonRoute> Routes);

/// <summary>
/// Works out the lessons' routes for the menus. It makes the map for that, which the drive then needn't wait for, and
/// keeps the last one only.
/// </summary>
public sealed class LessonAtlas(MapMaker maps, MissionsCatalog catalog, Assets assets, Dispatcher dispatcher)
{
    private readonly Dictionary<(VehicleType Type, string Map), Task<AtlasPage>> _pages = [];

    public Task<AtlasPage> Get(VehicleType vehicleType, string mapName)
    {
        foreach (var page in _pages.Keys.Where(page => page.Map != mapName).ToList())
            _pages.Remove(page);
        return _pages.GetValueOrDefault((vehicleType, mapName)) ?? (_pages[(vehicleType, mapName)] = Make(vehicleType, mapName));
    }

    private async Task<AtlasPage> Make(VehicleType vehicleType, string mapName)
    {
        var missions = catalog.GetMissions(vehicleType, mapName);
        var map = await maps.Get(mapName);
        var profile = map.Part<MapGuide>().Profile;
        return await dispatcher.InBackground(() =>
        {
            profile.Print();
            return new AtlasPage(profile, MakeRoutes());
        });

        Dictionary<int, LessonRoute> MakeRoutes()
        {
            var routes = new Dictionary<int, LessonRoute>();
            foreach (var mission in missions)
            {
                try
                {
                    routes.Add(
                        mission.Place,
                        new(assets.Read<LessonPlan>(mission.MissionReference), map.City.Plan.Network, map.Part<MapGuide>().Nodes)
                    );
                }
                catch (Exception fault)
                {
                    assets.LeaveOut(mission.MissionReference, fault);
                }
            }

            return routes;
        }
    }
}
