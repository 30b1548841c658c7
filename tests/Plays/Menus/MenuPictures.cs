using Movaria.Engine.Window;
using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Menus.Maps;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Roads.Description;

namespace Movaria.Plays.Menus;

/// <summary>
/// Photographs the first view of each map for <c>content/menus</c>, and the cards of the modes: those that are missing
/// there, so delete one to have it taken again. The pictures are taken too large: scaled down to 1920 x 1080 their edges
/// are smooth, also where no graphics card has drawn them.
/// </summary>
internal sealed class MenuPictures : Play
{
    private static readonly (string Map, MapView View)[] ModeCards =
    [
        (SceneNames.WASHINGTON_DC, new("lessons", [1.5f, 2.4f, 116], [1, 2.9f, 156])),
        (SceneNames.WASHINGTON_DC, new("free-ride", [-214, 9.9f, -677], [-254, 13.4f, -677.5f], nameof(DayTime.Sunset))),
        (SceneNames.RACE_TRACK_01, new("race", [44, 2.4f, -262], [84, 4.4f, -264])),
    ];

    public override float TimeLimit => 3000;

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        foreach (var map in MapsListsContainer.From(player.Game.Get<Assets>()).Maps)
        {
            DayTime[] times = Array.FindAll([DayTime.Day, DayTime.Sunset, DayTime.Night, DayTime.Rain], time =>
                IsMissing($"maps/{map.MapName}-{time}")
            );
            var cards = ModeCards.Where(card => card.Map == map.MapName && IsMissing(card.View.Name)).Select(card => card.View).ToList();
            if (times.Length + cards.Count == 0)
                continue;

            await new CityOpening { Map = map.MapName }.Open(player.Game);
            await player.Game.Get<WalkerLooks>().Make();
            player.Game.Get<Display>().Resize(2560, 1440);
            var views = CityMap.Instance.Generated.Plan.Map.Views;
            player.Check($"{map.MapName} has a view for its card", views.Count > 0);
            foreach (var view in times.Select(time => views[0] with { Name = $"{map.MapName}-{time}", Time = time.ToString() }).Concat(cards))
                await player.PictureOf(view);
        }

        bool IsMissing(string picture) => !File.Exists(Path.Combine(player.Game.Get<GameOptions>().ContentFolder, "menus", picture + ".jpg"));
    }
}
