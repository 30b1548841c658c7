using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.CarSales.Buying;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Saving;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Tests.Multiplayer.CarSales;

/// <summary>One of the two has changed his game, and lies in whatever it may send. The other loses neither money nor car by it.</summary>
public sealed class LyingTraderTests
{
    private static readonly Dictionary<Type, object?[]> Lies = new()
    {
        [typeof(string)] = [null, "", "tumble", "{}", "[1]", new string('x', 5_000)],
        [typeof(int)] = [int.MinValue, 0, 1, SaleGames.Price - 1, int.MaxValue],
        [typeof(long)] = [long.MinValue, long.MaxValue],
        [typeof(float)] = [float.MinValue, 0f, float.MaxValue],
        [typeof(bool)] = [false, true],
    };

    [Theory]
    [InlineData(980, 1, 9999, "")]
    [InlineData(1, 900, 9999, "")]
    [InlineData(1, 1, 500, "")]
    [InlineData(1, 1, 9999, "AWD")]
    public void ACarThatIsWorseThanShownIsNotBought(int power, int torque, int weight, string drivetrain)
    {
        using var games = new SaleGames();
        games.List();
        SaleGames.In(games.Seller, () => games.Seller.Get<CarSeller>().Listing!.Stats = new(power, torque, weight, drivetrain));
        games.Run(0.2);
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        games.Run(5);
        games.AssertFair(isSold: false);
        Assert.Contains("failed", games.Steps);
    }

    /// <summary>What the buyer sees had come from the seller before.</summary>
    [Theory]
    [InlineData("paint")]
    [InlineData("spoiler")]
    [InlineData("livery")]
    [InlineData("name")]
    public void ACarThatLacksWhatWasShownIsNotBought(string lack)
    {
        using var games = new SaleGames();
        games.List();
        Assert.True(games.Run(10, () => games.Seen?.Shared.Look is not null));
        var (shown, look) = (games.Seen!.Shared, games.Seen.Shared.Look!);
        if (lack == "livery")
            shown.Livery = "{}";
        shown.Look = lack switch
        {
            "paint" => look with { Colours = [look.Colours[0] with { Hex = "#ff0000" }] },
            "spoiler" => look with { Parts = look.Parts with { Spoiler = "wing" } },
            "name" => look with { Id = "veyle" },
            _ => look,
        };
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        games.Run(5);
        games.AssertFair(isSold: false);
        Assert.Contains("failed", games.Steps);
    }

    [Fact]
    public void ALyingSellerIsPaidOnlyForTheCarThatWasSeen()
    {
        using var games = new SaleGames();
        games.List();
        // Without another car, his honest game sells nothing.
        SaleGames.In(games.Seller, () => games.Seller.Get<PersistentDataManager>().GetData<InventoryData>().CarParts.Remove("tumble"));
        var (session, buyer) = (games.SessionOf(games.Seller), games.SessionOf(games.Buyer).LocalPlayer);
        var prices = Lies[typeof(int)].Cast<int>().ToArray();
        MultiplayerCarSaleAckPayload? answer = null;
        session.Transfers.Received += (sender, key, message) => MultiplayerCarSaleAckPayload.TryDeserialize(message, out answer, out _);
        List<MultiplayerVehiclePurchasePayload> believed = [];
        int round = 0;
        foreach (var member in typeof(MultiplayerVehiclePurchasePayload).GetFields())
        foreach (object? lie in Lies[member.FieldType])
        {
            SaleGames.In(games.Seller, () =>
            {
                var listing = games.Seller.Get<CarSeller>().Listing!;
                listing.ActiveCarSalePrice.Value = round++ % 5 > 0 ? SaleGames.Price : prices[round / 5 % prices.Length];
                listing.Stats = new(int.MinValue, int.MaxValue, -1, "<b>?");
            });
            games.Run(0.2);
            var (offer, known) = (Click(), games.Bought.Select(car => car.instanceId).ToHashSet());
            var payload = new MultiplayerVehiclePurchasePayload
            {
                transactionId = $"{Guid.NewGuid():N}",
                buyerPlayerId = buyer.Number,
                baseCarId = "pip",
                lockedVariationId = "pip",
                salePrice = offer.Price,
                buyerPostPurchaseIntent = MultiplayerCarSalePurchaseIntent.SendToGarage,
            };
            member.SetValue(payload, lie);
            Send(payload);

            var got = games.Bought.Where(car => !known.Contains(car.instanceId)).ToArray();
            string what = $"{member.Name} = {lie}: {got.Length} cars\n{games.Story}";
            Assert.True(SaleGames.BuyersMoney - games.MoneyLeft == got.Length * offer.Price && got.Length < 2, what);
            Assert.True(got.All(car => (car.baseCarId, car.lockedVariationId) == ("pip", "pip")), what);
            if (got.Length > 0)
                believed.Add(payload);
        }

        Assert.InRange(believed.Count, 50, 120);
        // A purchase is confirmed as often as he likes, but not at another price.
        Send(believed[0]);
        Assert.True(answer!.success);
        believed[0].salePrice++;
        Send(believed[0]);
        Assert.False(answer.success);
        AssertNothingBroke(games);

        void Send(MultiplayerVehiclePurchasePayload payload)
        {
            var key = new DataKey(3, 1, session.LocalPlayer.Number, 1);
            SaleGames.In(games.Seller, () => session.Transfers.Send(buyer, key, payload.Serialize()));
            games.Run(0.3);
        }

        SaleOffer Click()
        {
            SaleOffer? offer = null;
            SaleGames.In(games.Buyer, () =>
            {
                GameEconomyManager.Instance.SetMoney(SaleGames.BuyersMoney);
                offer = SaleGames.OfferSeenBy(games.Buyer)!;
                Assert.True(games.Buyer.Get<NetworkCarSaleMessenger>().RequestBuyActiveCar(offer, MultiplayerCarSalePurchaseIntent.SendToGarage));
            });
            return offer!;
        }
    }

    [Fact]
    public void ALyingBuyerGetsNoCarForLessThanItsPrice()
    {
        using var games = new SaleGames();
        string[] cars = ["pip", "tumble", "sarissa"];
        var (session, seller, honest) = (games.SessionOf(games.Buyer), games.SessionOf(games.Seller).LocalPlayer, games.Seller.Get<CarSeller>());
        var inventory = games.Seller.Get<PersistentDataManager>().GetData<InventoryData>();
        string transaction = "";
        session.Transfers.Received += (sender, key, message) =>
        {
            if (MultiplayerVehiclePurchasePayload.TryDeserialize(message, out var sent, out _))
                transaction = sent!.transactionId;
        };
        // What his honest game would say is held back.
        games.SessionOf(games.Seller).Transfers.Wants = (_, key, _) => key.A != 3 || key.D == int.MaxValue;
        var members = typeof(MultiplayerCarSaleAckPayload).GetFields();
        string[] decisive = ["transactionId", "salePrice", "buyerDebitedSoftCurrency", "success"];
        int round = 0,
            sold = 0;
        foreach (var member in decisive.Select(name => members.Single(member => member.Name == name)))
        foreach (object? lie in Lies[member.FieldType])
        {
            if (!games.IsSent)
                BeginSale();
            int money = games.SellersMoney;
            var answer = new MultiplayerCarSaleAckPayload
            {
                transactionId = transaction,
                success = true,
                salePrice = SaleGames.Price,
                buyerDebitedSoftCurrency = true,
            };
            // About all the others he lies each time.
            foreach (var other in members.Where(other => !decisive.Contains(other.Name)))
                other.SetValue(answer, Lies[other.FieldType][round++ % Lies[other.FieldType].Length]);
            member.SetValue(answer, lie);
            SaleGames.In(games.Buyer, () => session.Transfers.Send(seller, new DataKey(3, 2, seller.Number, int.MaxValue), answer.Serialize()));
            games.Run(0.4);

            int gone = cars.Count(car => !inventory.CarParts.ContainsKey(car));
            string what = $"{member.Name} = {lie}: {gone} cars\n{games.Story}";
            Assert.True(games.SellersMoney - money == gone * SaleGames.Price, what);
            Assert.True(gone == (lie is true ? 1 : 0), what);
            sold += gone;
        }

        Assert.Equal(2, sold);
        AssertNothingBroke(games);

        void BeginSale()
        {
            SaleGames.In(games.Seller, () => InventoryManager.Instance.AddCarsToInventory(cars));
            if (!honest.IsListed)
                games.List();
            games.Run(0.3);
            Ask(wrong: 1);
            games.Run(0.3);
            Assert.False(games.IsSent);
            Ask(wrong: 0);
            Assert.True(games.Run(5, () => games.IsSent), games.Story);
            games.Run(0.3);
        }

        void Ask(int wrong) => SaleGames.In(games.Buyer, () =>
            {
                var offer = SaleGames.OfferSeenBy(games.Buyer)!;
                offer.Listing.Send(To.Owner, new BuyRequest(offer.Revision + wrong, MultiplayerCarSalePurchaseIntent.SendToGarage));
            });
    }

    private static void AssertNothingBroke(SaleGames games) =>
        Assert.DoesNotContain(games.Log, line => line.Contains(" Error: ", StringComparison.Ordinal));
}
