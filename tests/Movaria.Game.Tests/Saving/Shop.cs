/*
 * Gives the save tests a real GameHost with only the saving services and a small made-up catalogue
 * of cars and prices. The constructor makes the host and then fetches the managers that the tests
 * work with. A test changes their state, calls EndFrame to have it written, and disposes the shop
 * to end the game. A new Shop on the same folder then reads what was left there.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Cars.Design;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Livery;
using Movaria.Game.Saving;

namespace Movaria.Game.Tests.Saving;

/// <summary>A game of nothing but records, money and inventory, with three cars and a few prices.</summary>
internal sealed class Shop : IDisposable
{
    /// <summary>
    /// Shopper works out its money with this price too, so that records made by hand keep the same
    /// Wealth as a game's.
    /// </summary>
    public const int PartPrice = 3;

    public Shop(string? saveFolder = null)
    {
        // The host has to exist before the managers are asked for, since none of the calls below
        // is handed it.
        Host = new GameHost(AddServices, new GameOptions { SaveFolder = saveFolder });
        Saves = PersistentDataManager.Instance;
        Economy = GameEconomyManager.InitGO();
        Inventory = InventoryManager.InitGO();
    }

    public GameHost Host { get; }
    public PersistentDataManager Saves { get; }
    public GameEconomyManager Economy { get; }
    public InventoryManager Inventory { get; }

    /// <summary>What the player has, in money and in parts: no purchase changes it.</summary>
    public int Wealth => Economy.GetMoney() + Inventory.GetTotalCarItems() * PartPrice;

    /// <summary>
    /// The part is added inside the purchase and with save off, so that money and part are saved
    /// together. The current count makes each name new: "part 0", then "part 1".
    /// </summary>
    public void BuyPart() =>
        Economy.BuyItem("part", () => Inventory.AddCarPartToInventory("tumble", $"part {Inventory.GetTotalCarItems()}", save: false));

    /// <summary>Each painted car, with what is on it.</summary>
    public string[] Paintings =>
        [.. Liveries.GetAvailableSaves().Select(car => Liveries.TryLoadJson(car, out string? livery) ? $"{car}: {livery}" : car)];

    /// <summary>
    /// Made anew for each use, so it carries nothing from one call to the next.
    /// </summary>
    private LiveryPersistence Liveries => new(Host.Get<SaveManager>(), Host.Log);

    public void Paint(string car, string livery) => Liveries.SaveJson(car, livery);

    /// <summary>Ends the frame and waits for its write.</summary>
    public void EndFrame() => Host.Step();

    public void Dispose() => Host.Dispose();

    private static void AddServices(IServiceCollection services)
    {
        CarDesign[] cars =
        [
            new()
            {
                Id = "tumble",
                Category = "hatchback",
                Starter = true,
            },
            new() { Id = "saloon", Kits = [new()] },
            new()
            {
                Id = "secret",
                Category = "van",
                Hidden = true,
            },
        ];
        // 10,000 is just what a new player has. 10,000.9 is too dear, but would seem affordable if
        // the price were cut to a whole number.
        ItemPriceData[] prices =
        [
            new("part", PartPrice),
            new("all money", 10_000),
            new("a bit more", 10_000.9f),
            new("all coins", 20, CurrencyType.Hard),
            new("more coins", 21, CurrencyType.Hard),
            new("gift", 0, CurrencyType.DailyRewardCar),
        ];
        new SavingFeature().AddServices(services);
        services
            .AddSingleton(provider => new CarsDatabase(cars, provider.GetRequiredService<Assets>()))
            .AddSingleton(provider => new ItemPriceRepo(prices, provider.GetRequiredService<Log>()));
    }
}
