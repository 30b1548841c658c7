using Movaria.Engine.Window;
using Movaria.Game.City;
using Movaria.Game.City.Lighting;
using Movaria.Game.City.Traffic;
using Movaria.Game.States;
using Movaria.Plays.City;

namespace Movaria.Plays.Menus;

/// <summary>
/// Photographs the city for <c>content/menus</c>; run it when the map has changed. The pictures are taken too large:
/// scaled down to 1920 x 1080 their edges are smooth, also where no graphics card has drawn them.
/// </summary>
internal sealed class MenuPictures : Play
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        await player.Open<CityOpening>();
        await player.Game.Get<WalkerLooks>().Make();
        player.Game.Get<Display>().Resize(2560, 1440);
        var camera = player.Game.World.Find<FreeCamera>()!.Transform;

        foreach (var dayTime in (DayTime[])[DayTime.Day, DayTime.Sunset, DayTime.Night, DayTime.Rain])
            await Take($"{SceneNames.WASHINGTON_DC}-{dayTime}", dayTime, "d5-f5", along: 0.3f, height: 4.5f, rise: 0.5f);
        await Take("lessons", DayTime.Day, "f6-f7", along: 0.1f, height: 2.4f, rise: 0.5f);
        await Take("free-ride", DayTime.Sunset, "s-i-on-w-i-off", along: 0.03f, height: 2.6f, rise: 1.5f);

        async Task Take(string name, DayTime dayTime, string roadId, float along, float height, float rise)
        {
            LevelLightmapData.Instance.Show(dayTime);
            var road = CityMap.Instance.Road(roadId);
            camera.Position = road.Place(along * road.Length, 1.5f) + Vector3.UnitY * height;
            camera.LookAt(road.Place(along * road.Length + 40, 1) + Vector3.UnitY * (height + rise));
            await player.Wait(8);
            TrafficManager.Instance.ClearTrafficOnArea(camera.Position, 9);
            await player.Picture(name);
        }
    }
}
