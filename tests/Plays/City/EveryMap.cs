using Movaria.Game.Cars.Ownership;
using Movaria.Game.City;
using Movaria.Game.Loading;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.City;

/// <summary>Chooses each map in the menu, drives there for a minute in traffic and photographs its views; then the first map once more.</summary>
internal sealed class EveryMap : Play
{
    private const string StrongCar = "veyle";

    // A picture takes seconds without a graphics card, so CI gets only one of each map.
    private static readonly int ViewsOfEach = Environment.GetEnvironmentVariable("CI") == "true" ? 1 : int.MaxValue;

    public override float TimeLimit => 3000;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        // Some maps ask for a strong car.
        InventoryManager.Instance.AddCarToInventory(StrongCar);
        PersistentDataManager.Instance.GetDataHandler<ProgressDataHandler>().SelectCar(StrongCar);
        GameStateManager.Instance.LoadMainMenu();
        await SceneLoaderManager.Settled();
        string[] maps = player.MapsOf(GameStateID.FreeRide);
        foreach (var (i, map) in maps.Append(maps[0]).Index())
        {
            await player.Click("Singleplayer");
            await player.Click("FreeRide");
            while (GameStateManager.Instance.Plan.MapName is { } chosen && chosen != map)
                await player.Click(maps.IndexOf(chosen) < maps.IndexOf(map) ? "NextMap" : "PreviousMap");
            await player.Click("Drive");
            await SceneLoaderManager.Settled();
            player.Check($"{map} is there", CityMap.InstanceOrNull?.Generated.Plan.Map.Name == map);

            await player.GetReadyToDrive();
            var driver = player.Tour(metres: 2400);
            await driver.Drive(60);
            player.Check($"{map}: a minute's drive", driver.Along > 100);
            foreach (var view in CityMap.Instance.Generated.Plan.Map.Views.Take(i < maps.Length ? ViewsOfEach : 0))
                await player.PictureOf(view);
            GameStateManager.Instance.LoadMainMenu();
            await SceneLoaderManager.Settled();
        }
    }
}
