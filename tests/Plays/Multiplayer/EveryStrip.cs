using Movaria.Game.Cars.Ownership;
using Movaria.Game.City;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.Nameplates;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Plays.Multiplayer;

/// <summary>On each map for several players: a run alone down every drag strip, and the sell button in every sale zone.</summary>
internal sealed class EveryStrip : Play
{
    private const string Car = "sarissa";

    public override bool RunsInCi => false;

    public override float TimeLimit => 900;

    public override async Task Run(Player player)
    {
        await player.Open<Game.Startup.GarageOpening>();
        InventoryManager.Instance.AddCarsToInventory([Car, "pip"]);
        PersistentDataManager.Instance.GetDataHandler<ProgressDataHandler>().SelectCar(Car);
        foreach (var map in MapsListsContainer.From(player.Game.Get<Assets>()).GetMapsList(GameStateID.Multiplayer))
        {
            await new SessionOpening { Map = map.MapName, Car = "" }.Open(player.Game);
            for (int strip = 0; strip < CityMap.Instance.Places.Strips.Count; strip++)
                await Race(player, $"{map.MapName} {strip + 1}", strip);
            for (int zone = 0; zone < CityMap.Instance.Places.SaleZones.Count; zone++)
            {
                await player.GoToSaleZone(place: 2, facesStreet: true, zone);
                await player.Until($"{map.MapName}: a car can be sold", () => player.Game.Get<NameplateOffers>().AtHand is SellAction, atMost: 5);
                await player.Picture($"{map.MapName}-sale-{zone + 1}");
            }
        }
    }

    private static async Task Race(Player player, string name, int strip)
    {
        await player.DriveOntoStrip(strip);
        await player.Picture($"{name}-waiting");
        await player.StartDragRaceAlone();
        var race = await player.RunDragRace(withPictures: true);
        player.Note($"{name}: {race.PlayerResults.Time:0.00} s, {race.PlayerResults.MaxSpeedKmh} km/h");
        player.Check($"{name} is straight and flat", race.PlayerResults is { Time: > 11 and < 12.5f, MaxSpeedKmh: > 190 });
        await player.Click("DragDecline");
        await player.Until("the player is back", () => !player.Racer.Busy);
    }
}
