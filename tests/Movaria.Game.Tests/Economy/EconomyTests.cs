using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Progress.Unlocks;
using Movaria.Game.Tests.Saving;
using static Movaria.Game.Economy.GameEconomyManager.TransactionFailReason;

namespace Movaria.Game.Tests.Economy;

public sealed class EconomyTests
{
    [Theory]
    [InlineData("all money", null, 0, 20)]
    [InlineData("all coins", null, 10_000, 0)]
    [InlineData("a bit more", NotEnoughMoney, 10_000, 20)]
    [InlineData("more coins", NotEnoughCoins, 10_000, 20)]
    [InlineData("gift", NotEnoughCoins, 10_000, 20)]
    [InlineData("no price", ItemNotFound, 10_000, 20)]
    public void APurchaseIsPaidInFullOrRefused(string item, GameEconomyManager.TransactionFailReason? refusal, int money, int coins)
    {
        using var shop = new Shop();
        List<GameEconomyManager.TransactionFailReason?> answers = [];

        shop.Economy.BuyItem(item, () => answers.Add(null), reason => answers.Add(reason));

        Assert.Equal([refusal], answers);
        Assert.Equal((money, coins), (shop.Economy.GetMoney(), shop.Economy.GetCoins()));
    }

    [Theory]
    [InlineData("all money")]
    [InlineData("all coins")]
    public void ThePriceComesBackIfTheGoodsCannotBeHandedOver(string item)
    {
        using var shop = new Shop();

        shop.Economy.BuyItem(item, () => throw new InvalidOperationException());

        Assert.Equal((10_000, 20), (shop.Economy.GetMoney(), shop.Economy.GetCoins()));
    }

    [Fact]
    public void BalancesStopAtBothEndsAndEarningsAreAnnounced()
    {
        using var shop = new Shop();
        List<(int Earned, int Balance)> heard = [];
        shop.Host.Get<Messenger>().Subscribe(Topics.Economy.SOFT_CURRENCY_EARNED, earned => heard.Add((earned, shop.Economy.GetMoney())));

        shop.Economy.AddMoney(250);
        shop.Economy.AddMoney(int.MaxValue);
        shop.Economy.RemoveCoins(50);

        Assert.Equal([(250, 10_250), (int.MaxValue, int.MaxValue)], heard);
        Assert.Equal(0, shop.Economy.GetCoins());
    }

    [Theory]
    [InlineData(CurrencyType.Hard, 25, 20_000)]
    [InlineData(CurrencyType.Soft, -1, Shop.PartPrice)]
    [InlineData((CurrencyType)2, 25, Shop.PartPrice)]
    public void OnlySoundOverridesChangeAPrice(CurrencyType currency, int price, int worth)
    {
        using var shop = new Shop();

        shop.Economy.ItemPriceRepo.UpdateItemPriceData("part", currency, price);

        Assert.Equal(worth, ItemPriceRepo.GetCarPrice(shop.Economy.GetPriceData("part")));
    }

    [Fact]
    public void APartDoesNotMakeItsCarOwnedAndIsThereWhenTheCarIsBought()
    {
        using var shop = new Shop();
        List<string> bought = [];
        shop.Host.Get<Messenger>().Subscribe(Topics.Garage.CAR_BOUGHT, bought.Add);

        shop.Inventory.AddCarPartToInventory("saloon", "wing");
        Assert.Equal((false, true), (shop.Inventory.HasCar("saloon"), shop.Inventory.HasCarPart("saloon", "wing")));

        shop.Inventory.AddCarsToInventory(["saloon", "saloon", "unheard-of", "saloon_Bodykit_1", "saloon_Bodykit_2"]);
        Assert.Equal(["saloon", "saloon_Bodykit_1"], bought);
        Assert.Equal(["wing"], shop.Inventory.GetCurrentInventory().CarParts["saloon"]);
    }

    [Fact]
    public void ASoldStarterCarIsNotGivenAgain()
    {
        using var shop = new Shop();
        Assert.True(shop.Inventory.HasCar("tumble") && shop.Inventory.OwnsHatchback());

        shop.Inventory.SetData(new InventoryData { SoldCars = ["tumble"] });

        Assert.False(shop.Inventory.OwnsAnyCar() || shop.Inventory.OwnsHatchback());
        shop.Inventory.MarkOwnsHatchback(saveData: true);
        Assert.True(shop.Inventory.OwnsHatchback());
    }

    [Fact]
    public void ACarMayHaveATimeFromWhichItIsForSale()
    {
        using var shop = new Shop();
        var opens = new DateTime(2030, 1, 1);
        shop.Inventory.GetCurrentInventory().CarUnlockTimes["saloon"] = opens;
        Assert.Equal((true, opens), shop.Inventory.GetUnlockTime("saloon"));
        shop.Inventory.RemoveUnlockTime("saloon");
        Assert.False(shop.Inventory.GetUnlockTime("saloon").Found);
    }

    /// <summary>Else the garage would give him money for a first car, again and again, and not let him leave without one.</summary>
    [Fact]
    public void WhoHasOnlyCarsFromOtherPlayersHasACar()
    {
        using var shop = new Shop();
        // A body kit that has outlived its car is none.
        shop.Inventory.SetData(new InventoryData { SoldCars = ["tumble"], CarParts = { ["saloon_Bodykit_1"] = [] } });
        Assert.False(shop.Inventory.OwnsAnyCar());

        shop.Saves.GetData<OwnedCarInstancesData>().Instances["bought"] = new OwnedCarInstanceData { instanceId = "bought", baseCarId = "saloon" };

        Assert.True(shop.Inventory.OwnsAnyCar());
    }

    [Fact]
    public void StarsOpenWhatTheyReach()
    {
        var unlocks = new UnlocksService([new("vans", 30), new("vans", 20), new("trucks", 40), new("buses", 40), new("free", 0), new(" ", 5)]);
        Assert.Equal(["vans", "free"], unlocks.GetUnlockedIds(20));
        Assert.True(unlocks.IsUnlocked("free", 0));
        Assert.False(unlocks.IsUnlocked("unknown", 99));

        unlocks.UpdateValues([new("vans", 35)]);
        Assert.False(unlocks.IsUnlocked("vans", 34));
        Assert.Equal(["trucks", "buses"], unlocks.GetNextUnlockAfter(35)!.Value.Ids);
        Assert.Equal(["trucks", "buses"], unlocks.GetNewlyUnlockedBetween(45, 35));
        Assert.Null(unlocks.GetNextUnlockAfter(40));
    }
}
