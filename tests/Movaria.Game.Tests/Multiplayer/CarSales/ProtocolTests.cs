using System.Text;
using Movaria.Game.Economy;
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Multiplayer.CarSales.Popups;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Multiplayer.Players;
using Movaria.Session.Wire;
using static Movaria.Game.Multiplayer.CarSales.Protocol.CarSaleTransactionProtocol;

namespace Movaria.Game.Tests.Multiplayer.CarSales;

public sealed class ProtocolTests
{
    /// <summary>All courses that a sale can take: whatever has been sent may come late, twice or never, and the buyer's game may crash.</summary>
    [Fact]
    public void WhateverIsLostOrRepeated_OnlyOneOfThemHasTheCar()
    {
        var start = new Course(BuyerCarSaleState.None, SellerCarSaleState.PayloadPrepared, false, false, false, false);
        HashSet<Course> seen = [start];
        Queue<Course> open = new([start]);
        while (open.TryDequeue(out var course))
        {
            bool hasBuyer = course.Buyer is BuyerCarSaleState.SuccessAckSent,
                hasNobodyElse = course.Buyer is BuyerCarSaleState.None or BuyerCarSaleState.FailureAckSent;
            Assert.True(course.Seller != SellerCarSaleState.Finalizing || hasBuyer, $"Nobody's: {course}");
            Assert.True(course.Seller != SellerCarSaleState.FailureAckCleared || hasNobodyElse, $"Both's: {course}");
            foreach (var next in course.Next().Where(seen.Add))
                open.Enqueue(next);
        }

        Assert.Contains(seen, course => course.Seller == SellerCarSaleState.Finalizing);
        Assert.Contains(seen, course => course is { Seller: SellerCarSaleState.FailureAckCleared, Buyer: BuyerCarSaleState.FailureAckSent });
    }

    [Fact]
    public void SalesThatAnEarlierVersionHasSavedGoOn()
    {
        const string saved = """
            {
              "OpenSales": {
                "paid": { "Car": { "Kind": 1, "BaseCarId": "pip" }, "Price": 500, "Buyer": "Ben", "SentAt": "2026-01-02T03:04:05Z", "IsBought": true },
                "silent": { "Car": { "Kind": 2, "InstanceId": "copy" }, "Price": 700, "Buyer": "Ann", "IsBought": false }
              },
              "Purchases": ["bought"]
            }
            """;
        var data = Json.Read<CarSalesData>(Encoding.UTF8.GetBytes(saved));
        Assert.Equal([SellerCarSaleState.Finalizing, SellerCarSaleState.Aborted], data.OpenSales.Values.Select(sale => sale.State));
        Assert.Equal(["bought"], data.Purchases);
        Assert.Contains("\"IsBought\": true", Encoding.UTF8.GetString(Json.Write(data)), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("", "INVALID_NUMBER_ERROR")]
    [InlineData("-5", "INVALID_NUMBER_ERROR")]
    [InlineData("0", "SALE_PRICE_POSITIVE_ERROR")]
    [InlineData("1499", "SALE_PRICE_MINIMUM_ERROR")]
    [InlineData("1500", null)]
    [InlineData("2147483648", "SALE_PRICE_MAX_ERROR")]
    public void OnlyAPriceInRangeIsTaken(string typed, string? fault) =>
        Assert.Equal(fault, MultiplayerCarSalePriceBounds.TryParseAndValidatePrice(typed, 1_500, out _)?.Key);

    [Fact]
    public void ThePriceFieldKeepsWhatAPriceCanBe()
    {
        var price = new PriceField(1_500, 1_500, "");
        var field = price.Field;
        int accepted = 0;
        price.Accepted += () => accepted++;
        Assert.Equal("1500", field.Text);
        (string Typed, string Kept)[] steps = [("007", "7"), ("2147483648", "7"), ("12a", "7"), ("", ""), ("000", "0"), ("2147483647", "2147483647")];
        foreach (var (typed, kept) in steps)
        {
            field.Set(typed);
            Assert.Equal(kept, field.Text);
        }

        Assert.Equal(4, accepted);
    }

    [Fact]
    public void ABuyerOnlySeesWhatHeMayBuy()
    {
        var offer = new CarSaleEligibilityInput
        {
            IsSellerListed = true,
            SellerActiveCar = new ObjectId(7),
            ListedCar = new ObjectId(7),
            SellerState = MPPlayerState.Character,
        };
        Assert.True(MultiplayerCarSaleEligibility.CanShowBuy(offer));
        Assert.False(MultiplayerCarSaleEligibility.CanShowBuy(offer with { LocalBuyerHasActiveListing = true }));
        Assert.False(MultiplayerCarSaleEligibility.CanShowBuy(offer with { ListedCar = default, SellerActiveCar = default }));
        Assert.True(MultiplayerCarSaleEligibility.ShouldClearListing(offer with { SellerState = MPPlayerState.Car }));
        Assert.False(MultiplayerCarSaleEligibility.CanInitiateDragRaceChallenge(offer));
        Assert.True(MultiplayerCarSaleEligibility.CanReceiveDragRaceChallenge(offer with { SellerActiveCar = new ObjectId(8) }));
        var own = offer with { IsSellerListed = false, SellerHasFallbackAfterSale = true };
        Assert.True(MultiplayerCarSaleEligibility.CanShowSell(own));
        Assert.False(MultiplayerCarSaleEligibility.CanShowSell(own with { SellerState = MPPlayerState.Car }));
        Assert.True(MultiplayerCarSaleEligibility.CanShowSell(own with { SellerState = MPPlayerState.Car, SellerCanBePlacedOnFoot = true }));
    }

    [Fact]
    public void TheSellerKeepsHisBestCar_AndNeverOnlyABodyKit()
    {
        var sold = new MultiplayerCarSaleVehicleIdentity(MultiplayerCarSaleVehicleKind.BaseCar, "pip");
        string[] owned = ["pip", "pip_Bodykit_1", "tumble", "fell", "skim"];
        ItemPriceData[] prices = [new("tumble", 9_000), new("fell", 3, CurrencyType.Hard), new("skim", 90_000)];

        Assert.Equal(
            "fell",
            MultiplayerCarSaleTransferPlanner.ChooseFallback(sold, owned, [], id => prices.FirstOrDefault(price => price.Id == id)).SelectedCarName
        );
        Assert.Equal("tumble", MultiplayerCarSaleTransferPlanner.ChooseFallback(sold, owned, []).SelectedCarName);
        Assert.False(MultiplayerCarSaleTransferPlanner.ChooseFallback(sold, ["pip", "pip_Bodykit_1"], []).Success);
        Assert.Equal(
            "pip",
            MultiplayerCarSaleTransferPlanner.ChooseFallback(sold, ["pip"], [new() { instanceId = "copy", baseCarId = "pip" }]).SelectedCarName
        );
    }

    [Fact]
    public void TheNextCarStandsFiveMetresBesideTheSoldOne()
    {
        var sold = new Pose(new Vector3(10, 0, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2));
        var right = SellerRules.ResolveFallbackSpawn(sold, _ => false).Position;
        Assert.True(Vector3.Distance(new(10, 0, -5), right) < 0.01f);
        Assert.True(Vector3.Distance(new(10, 0, 5), SellerRules.ResolveFallbackSpawn(sold, place => place == right).Position) < 0.01f);
        Assert.Equal(new(15, 0, 0), SellerRules.ResolveFallbackSpawn(sold, _ => true).Position);
    }

    /// <summary>Both sides, and what is on its way between them.</summary>
    private sealed record Course(BuyerCarSaleState Buyer, SellerCarSaleState Seller, bool Payload, bool Question, bool Success, bool Failure)
    {
        public IEnumerable<Course> Next()
        {
            var sent = For(SellerCarSaleEvent.PayloadSent);
            yield return sent with
            {
                Payload = Payload || sent != this,
            };
            yield return For(SellerCarSaleEvent.GivenUp);
            yield return this with
            {
                Question = Question || Seller == SellerCarSaleState.Aborted,
            };
            if (Success)
                yield return For(SellerCarSaleEvent.BuyerHasPaid);
            if (Failure)
                yield return For(SellerCarSaleEvent.BuyerHasFailed);
            if (Payload)
                yield return For(BuyerCarSaleEvent.PayloadCame);
            if (Payload || Question)
                yield return For(BuyerCarSaleEvent.SellerAsks);
            yield return For(BuyerCarSaleEvent.VehiclePaid);
            yield return For(BuyerCarSaleEvent.PurchaseFailed);
            yield return For(BuyerCarSaleEvent.RecordsWritten);
            // He asks for another car before this one can be put into play.
            if (Buyer == BuyerCarSaleState.PayloadReceived)
                yield return this with
                {
                    Buyer = BuyerCarSaleState.None,
                };
            // What wasn't on his disk never happened, and he comes back into another session.
            if (Buyer != BuyerCarSaleState.SuccessAckSent)
                yield return For(SellerCarSaleEvent.GivenUp) with
                {
                    Buyer = BuyerCarSaleState.None,
                    Payload = false,
                    Question = false,
                };
        }

        private Course For(SellerCarSaleEvent what) => this with { Seller = EvaluateSeller(Seller, what) };

        private Course For(BuyerCarSaleEvent what)
        {
            var buyer = EvaluateBuyer(Buyer, what);
            return this with
            {
                Buyer = buyer,
                Success = Success || buyer == BuyerCarSaleState.SuccessAckSent,
                Failure = Failure || buyer == BuyerCarSaleState.FailureAckSent,
            };
        }
    }
}
