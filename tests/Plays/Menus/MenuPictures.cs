using Movaria.Engine.Window;
using Movaria.Game.City;
using Movaria.Game.City.Lighting;
using Movaria.Game.City.Traffic;
using Movaria.Game.Menus.Maps;
using Movaria.Game.States;
using Movaria.Plays.City;

namespace Movaria.Plays.Menus;

/// <summary>
/// Photographs the maps for <c>content/menus</c>: those that are missing there, so delete one to have it taken again.
/// The pictures are taken too large: scaled down to 1920 x 1080 their edges are smooth, also where no graphics card has
/// drawn them.
/// </summary>
internal sealed class MenuPictures : Play
{
    /// <summary>Where the camera stands on each map, and what it looks at: both in metres above the ground.</summary>
    private static readonly Dictionary<string, View> Views = new()
    {
        [SceneNames.WASHINGTON_DC] = new(new(-168, 4.5f, -1.5f), new(-128, 5, -1)),
        ["Chicago"] = new(new(40, 9.2f, 143), new(48, 19, -20)),
        ["outsideGermany"] = new(new(400, 12, -40), new(560, 20, 200), FieldOfView: 50),
        ["outsideUSA"] = new(new(800, 6, -62), new(1030, 10, -90), FieldOfView: 50),
        ["Highway_Europe"] = new(new(2470, 44, -420), new(2800, 34, 0), FieldOfView: 60),
        [SceneNames.RACE_TRACK_01] = new(new(394, 4.5f, -44), new(414, 4, 70)),
        [SceneNames.RACE_TRACK_02] = new(new(406, 5, -118), new(410, 0, -200), FieldOfView: 60),
        [SceneNames.RACE_TRACK_03] = new(new(-20, 3.2f, -243), new(80, 8, -242)),
    };

    private static readonly (string Map, string Name, DayTime DayTime, View View)[] ModeCards =
    [
        (SceneNames.WASHINGTON_DC, "lessons", DayTime.Day, new(new(1.5f, 2.4f, 116), new(1, 2.9f, 156))),
        (SceneNames.WASHINGTON_DC, "free-ride", DayTime.Sunset, new(new(-214, 9.9f, -677), new(-254, 13.4f, -677.5f))),
        (SceneNames.RACE_TRACK_01, "race", DayTime.Day, new(new(44, 2.4f, -262), new(84, 4.4f, -264))),
    ];

    public override float TimeLimit => 3000;

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        var assets = player.Game.Get<Assets>();
        foreach (var map in MapsListsContainer.From(assets).Maps)
        {
            DayTime[] times = [DayTime.Day, DayTime.Sunset, DayTime.Night, DayTime.Rain];
            List<(string Name, DayTime DayTime, View View)> pictures =
            [
                .. times.Select(time => ($"maps/{map.MapName}-{time}", time, Views[map.MapName])),
                .. ModeCards.Where(card => card.Map == map.MapName).Select(card => (card.Name, card.DayTime, card.View)),
            ];
            pictures.RemoveAll(picture => File.Exists(Path.Combine(player.Game.Get<GameOptions>().ContentFolder, "menus", picture.Name + ".jpg")));
            if (pictures.Count == 0)
                continue;

            await new CityOpening { Map = map.MapName }.Open(player.Game);
            await player.Game.Get<WalkerLooks>().Make();
            player.Game.Get<Display>().Resize(2560, 1440);
            var camera = player.Game.World.Find<FreeCamera>()!.Transform;
            foreach (var (name, dayTime, view) in pictures)
            {
                var (eye, target) = (OverGround(view.Eye), OverGround(view.Target));
                LevelLightmapData.Instance.Show(dayTime);
                camera.Position = eye;
                await player.Wait(8);
                TrafficManager.Instance.ClearTrafficOnArea(eye, 9);
                await player.PictureFrom(eye, target, Path.GetFileName(name), view.FieldOfView);
            }
        }
    }

    private static Vector3 OverGround(Vector3 place) => place with { Y = place.Y + CityMap.Instance.Network.Relief.At(new(place.X, place.Z)) };

    private sealed record View(Vector3 Eye, Vector3 Target, float FieldOfView = 55);
}
