using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;
using Movaria.Game.Garage.Resale;
using Movaria.Game.Tests.Looks;
using static Movaria.Game.Economy.CurrencyType;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Tests.Garage;

public sealed class ResaleTests
{
    [Fact]
    public void WhatWasSpentOnACarIsWhatItIsWorth()
    {
        using var game = new CustomizeGame();
        Assert.Equal(44_000, Estimate().CalculatedValue);

        game.Press("PerformanceTab", "Turbo_Main_TitlePartUI", "PerformanceUpgrade");
        game.Press(EXTERIOR_ANCHOR, SPOILER_ANCHOR, "Spoiler_gt", "TuningButton");
        game.Press(PAINT_ANCHOR, "Swatch5", "TuningButton");

        var estimate = Estimate();
        Assert.True(game.Spent > 2_000);
        Assert.Equal(44_000 + game.Spent, estimate.CalculatedValue);
        Assert.Equal((44_000 + game.Spent + 1) / 2, estimate.MinimumPrice);
        Assert.Contains(estimate.Entries, entry => entry is { Source: "LicensePlate", SkipReason: "Matches factory license plate" });

        MultiplayerCarSaleMinimumPriceEstimate Estimate()
        {
            var (economy, car) = (GameEconomyManager.Instance, game.Car);
            var price = economy.GetPriceData(car.VehicleId);
            var candidates = game
                .Game.Host.Get<MultiplayerCarSaleCustomizationPriceCollector>()
                .CollectPriceCandidates(car.VehicleId, car.Get<OwnedVehicleInstanceContext>(), economy);
            Assert.True(
                MultiplayerCarSaleMinimumPriceEstimator.TryEstimateMinimumPrice(
                    car.VehicleId,
                    price.CurrencyType,
                    price.Price,
                    candidates,
                    out var estimate
                )
            );
            return estimate;
        }
    }

    [Fact]
    public void PartsAndEnginesHaveTheSamePriceIdsInTheShopAndInASale()
    {
        using var game = StartedGame.InGarage();
        var (rigs, prices) = (game.Host.Get<CarRigs>(), GameEconomyManager.Instance.ItemPriceRepo);
        foreach (var rig in game.Host.Get<CarsDatabase>().GetCarEntriesSingleplayer().Select(entry => rigs.Build(entry.CarRepo.Design)))
        {
            foreach (var (setup, engine) in rig.Engines)
            {
                Assert.Equal(engine.IsDefault ? null : engine.Name, PerformancePrices.ResolveEnginePurchasePriceId(engine.Name));
                foreach (var part in engine.EngineUpgrades.Concat(setup.InstalledCarParts))
                {
                    string[] bought = [.. Enumerable.Range(0, part.MaxTier).Select(tier => rig.PriceIdOf(engine, part, tier))];
                    Assert.Equal(bought, PerformancePrices.BuildPurchasedTierIds(rig.CarId, engine.Name, part.MainCategory, part.MaxTier));
                    Assert.All(bought, id => Assert.True(prices.HasItemPrice(id), id));
                }
            }
        }
    }

    [Fact]
    public void WithoutTheFactorysLooks_EverythingOnACarHasAPrice()
    {
        var looks = new TuningData("pip") { PlateData = { PlateString = "MOVARIA" } };
        looks.CarPartCollection.AddPart(new CarPartDefinition { Id = "Spoiler_gt" });

        var ids = CustomizationPrices.ExtractCustomizationPriceIds("pip", "pip", looks, "pip_Bodykit_1", null, null, new Log());

        Assert.Equal(["Spoiler_gt", "pip_Bodykit_1", "License_Plate"], ids);

        var factory = new TuningData("pip") { PlateData = { PlateString = "MOVARIA" } };
        ids = CustomizationPrices.ExtractCustomizationPriceIds("pip", "pip", "pip_Bodykit_1", looks, factory, null, null, null, new Log());
        Assert.Equal(["Spoiler_gt", "pip_Bodykit_1"], ids);
    }

    [Fact]
    public void OfAChangedFactoryLivery_OnlyTheOwnersLayersHaveAPrice()
    {
        const string Factory = """{"v": "2.1", "l": [{"s": "Number_7"}, {"t": true, "tx": "SOLISTA"}]}""",
            Changed = """{"v": "2.1", "l": [{"t": true, "tx": "MINE"}, {"s": "Number_7"}, {"s": "Number_7"}, {"s": "Stripe_Twin"}]}""";

        var layers = CustomizationPrices.Extract("solista", "solista", "solista", null, null, null, Changed, null, new Log(), Factory);

        Assert.Equal(["Number_7", "Stripe_Twin"], layers.Where(layer => layer.HasPriceData).Select(layer => layer.Id));
    }

    [Theory]
    [InlineData("ENGINE_V8", "EngineV8")]
    [InlineData("Electric_Engine", "ElectricEngine")]
    [InlineData("default", null)]
    [InlineData(" ", null)]
    public void OldRecordsSpellEnginesInOtherWays(string name, string? priceId) =>
        Assert.Equal(priceId, PerformancePrices.ResolveEnginePurchasePriceId(name));

    [Theory]
    [InlineData(Soft, 99.2f, 0.5f, 100, 50, null)]
    [InlineData(Soft, 101, 0.5f, 101, 51, null)]
    [InlineData(Hard, 2, float.NaN, 2000, 1000, null)]
    [InlineData(Soft, 0, 0.5f, 0, 0, "Price must be positive")]
    [InlineData(DailyRewardCar, 30, 0.5f, 0, 0, "Currency 'DailyRewardCar' unsupported")]
    [InlineData(Soft, 2e9f, 2, 2_000_000_000, 0, "Minimum sale price exceeds supported range.")]
    public void TheLeastPriceFollowsFromTheValue(CurrencyType currency, float price, float multiplier, int value, int minimum, string? reason)
    {
        MultiplayerCarSaleMinimumPriceEstimator.TryEstimateMinimumPrice(
            "pip",
            currency,
            price,
            [MultiplayerCarSalePriceCandidate.Priced("VisualPart", "unknown")],
            multiplier,
            out var estimate
        );
        Assert.Equal((value, minimum, reason), (estimate.CalculatedValue, estimate.MinimumPrice, estimate.Reason));
    }
}
