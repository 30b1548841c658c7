using Movaria.Cars.Design;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Progress;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Cars;

/// <summary>Checks the cars and prices in content.</summary>
public sealed class CatalogueTests
{
    [Fact]
    public void EveryCarAndKitHasItsPriceAndText()
    {
        using var game = GameSetup.Create();
        var (prices, strings) = (game.Get<ItemPriceRepo>(), game.Get<Strings>());
        foreach (var car in game.Get<CarsDatabase>().GetCarEntriesSingleplayer())
        {
            Assert.True(prices.GetItemPrice(car.CarName).Price > 0, $"{car.CarName} has no price");
            Assert.True(strings.Has(car.CarRepo.GetCharacterKey()), $"{car.CarName} has no text");
            foreach (string kit in car.CarVariations.BodyKits.Select(kit => kit.CarName))
            {
                Assert.True(prices.HasItemPrice(kit), $"{kit} has no price");
                Assert.InRange(Worth(CarsManager.GetBundleId(kit)), Worth(car.CarName) + 1, Worth(car.CarName) + Worth(kit));
            }
        }

        Assert.Distinct(PriceList.ReadAll(game.Get<Assets>()).Select(item => item.Id));
        Assert.Distinct(game.Get<CarDesigns>().All.Select(design => design.FullName));

        int Worth(string id) => ItemPriceRepo.GetCarPrice(prices.GetItemPrice(id));
    }

    [Fact]
    public void TheGarageListsEveryCategoryFromCheapToDearAndANewPlayerOwnsTheSelectedCar()
    {
        using var game = GameSetup.Create();
        var cars = CarsManager.InitGO();

        Assert.Equal(CarCategories.InGarageOrder, cars.GetAllCars().Select(cars.GetCarCategory).Distinct());
        Assert.Equal(game.Get<CarDesigns>().All.Count, cars.GetAllCars().Count);
        foreach (var category in Enum.GetValues<CarCategory>()[1..])
        {
            var prices = cars.GetFilteredCarsByCategory(category).Select(game.Get<ItemPriceRepo>().GetItemPrice).ToList();
            Assert.NotEmpty(prices);
            Assert.Equal(prices.OrderBy(item => (item.CurrencyType, item.Price)), prices);
        }

        Assert.Equal([new ProgressData().selectedCarName], InventoryManager.InitGO().GetOwnedCars());
    }

    [Theory]
    [InlineData("""{ "size": { "lenght": 4 } }""", "$.size.lenght")]
    [InlineData("""{ "data": { "power": "much" } }""", "$.data.power")]
    [InlineData("""{ "base": ["wagon"] }""", "wagon")]
    [InlineData("""{ "base": "odd" }""", "based on itself")]
    [InlineData("""{ "category": "classic" }""", "$.soldAs")]
    public void AFaultInADesignNamesFileAndEntry(string design, string words)
    {
        var content = Directory.CreateTempSubdirectory("movaria-designs-");
        File.WriteAllText(Path.Combine(content.CreateSubdirectory("cars/models").FullName, "odd.json"), design);
        var assets = new Assets(new GameOptions { ContentFolder = content.FullName }, new Log());
        var designs = new CarDesigns(assets);

        Assert.Throws<InvalidDataException>(() => new CarsDatabase(designs.All, assets));
        string message = assets.LeftOut["cars/models/odd"].Message;
        content.Delete(recursive: true);

        Assert.Contains("cars/models/odd.json", message);
        Assert.Contains(words, message);
    }

    [Fact]
    public void A_car_is_borrowed_on_the_first_terms_for_its_category()
    {
        var price = new ItemPriceData("loan", 5);
        var loans = new CarUnlockRepo([new(CarCategory.Suv, 30, price), new(CarCategory.Suv, 60, price)]);

        Assert.Equal((30, null), (loans.GetUnlockData(CarCategory.Suv)?.Minutes, loans.GetUnlockData(CarCategory.Bus)));
    }
}
