using Movaria.Engine.Window;
using Movaria.Game.City;
using Movaria.Game.City.Lighting;
using Movaria.Game.City.Traffic;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Choosing;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.States;

namespace Movaria.Plays.Lessons;

/// <summary>Photographs a place on each lesson's route for <c>content/menus/lessons</c>, where they are kept 648 pixels wide.</summary>
internal sealed class LessonPictures : Play
{
    private const string Map = LevelManager.DEFAULT_MAP_NAME;

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 20f;
        await player.Open<CityOpening>();
        await player.Game.Get<WalkerLooks>().Make();
        player.Game.Get<Display>().Resize(1080, 640);
        var camera = player.Game.World.Find<FreeCamera>()!.Transform;
        foreach (var type in Enum.GetValues<VehicleType>())
        {
            var routes = (await player.Game.Get<LessonAtlas>().Get(type, Map)).Routes;
            foreach (var (lesson, route) in player.Game.Get<MissionsCatalog>().GetMissions(type, Map).Zip(routes))
            {
                var dayTime = lesson.DayTime ?? (route == routes[^1] ? DayTime.Sunset : DayTime.Day);
                LevelLightmapData.Instance.Show(dayTime);
                int sight = SightOn(route);
                camera.Position = route.Nodes[sight - 5].worldPosition + Vector3.UnitY * 4.5f;
                camera.LookAt(route.Nodes[sight].worldPosition + Vector3.UnitY);
                await player.Wait(5);
                await player.Picture(lesson.Name);
            }
        }
    }

    /// <summary>The node at which the first roundabout begins, or else the middle one.</summary>
    private static int SightOn(LessonRoute route) =>
        route.Nodes.ToList().FindIndex(node => node.Lane.Ring is not null) is > 5 and var ring ? ring : route.Nodes.Count / 2;
}
