using Movaria.Game.City;
using Movaria.Game.Loading;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.City;

/// <summary>Chooses each map in the menu, drives there for a minute in traffic and photographs its views; then the first map once more.</summary>
internal sealed class EveryMap : Play
{
    public override float TimeLimit => 3000;

    // It doesn't yet own the cars that some maps ask for.
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        string[] maps = [.. MapsListsContainer.From(player.Game.Get<Assets>()).GetMapsList(GameStateID.FreeRide).Select(map => map.MapName)];
        foreach (string map in maps.Append(maps[0]))
        {
            await player.Click("Singleplayer");
            await player.Click("FreeRide");
            for (int i = 0; i < maps.Length && LevelManager.Instance.GameStateConfiguration.MapName != map; i++)
                await player.Click(i < maps.Length / 2 ? "NextMap" : "PreviousMap");
            await player.Click("Drive");
            await SceneLoaderManager.Settled();
            player.Check($"{map} is there", CityMap.InstanceOrNull?.Generated.Plan.Map.Name == map);

            await player.GetReadyToDrive();
            var from = player.Car.Transform.Position;
            await player.DriveAround(60);
            player.Check($"{map}: a minute's drive", Vector3.Distance(player.Car.Transform.Position, from) > 100);
            foreach (var view in CityMap.Instance.Generated.Plan.Map.Views)
                await player.PictureOf(view);
            GameStateManager.Instance.LoadMainMenu();
            await SceneLoaderManager.Settled();
        }
    }
}
