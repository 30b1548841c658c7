using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Garage.Resale;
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
    private static readonly CarSaleTransactionKey Sale = new("sale", 1, 2, 500);

    [Fact]
    public void ASaleIsFinishedOnceAndOnlyByItsOwnAnswer()
    {
        Assert.True(EvaluateSellerSuccessAck(Sale, Sale, false, true, buyerDebited: true).AcceptSuccessAck);
        (CarSaleTransactionKey Answer, bool Finalized, bool Current, bool Debited)[] others =
        [
            (Sale with { TransactionId = "SALE" }, false, true, true),
            (Sale with { BuyerPlayerId = 3 }, false, true, true),
            (Sale with { SalePrice = 499 }, false, true, true),
            (Sale with { TransactionId = " " }, false, true, true),
            (Sale, true, true, true),
            (Sale, false, false, true),
            (Sale, false, true, false),
        ];
        Assert.All(others, other =>
            Assert.False(EvaluateSellerSuccessAck(Sale, other.Answer, other.Finalized, other.Current, other.Debited).AcceptSuccessAck)
        );
        Assert.True(Sale.Matches("sale", 1, 2, 500));
        Assert.False(Sale.Matches("sale", 1, 3, 500) || new CarSaleTransactionKey("", 1, 2, 500).Matches("", 1, 2, 500));
        Assert.False(EvaluateSellerFailureAck(Sale, Sale, pendingFinalized: true).AcceptFailureAck);
        Assert.False(EvaluateSellerBuyRequest(true, Sale, hasUnfinalizedPending: true, Sale with { BuyerPlayerId = 3 }).StorePending);
        Assert.True(EvaluateBuyerSuccessAckCacheStorage(true, true, true, true).CacheSuccessAck);
        Assert.False(EvaluateBuyerSuccessAckCacheStorage(true, true, true, replacementSucceeded: false).CacheSuccessAck);
    }

    [Theory]
    [InlineData(false, true, true, false, false)]
    [InlineData(true, false, true, false, false)]
    [InlineData(true, true, false, false, false)]
    [InlineData(true, true, true, false, true)]
    [InlineData(true, true, false, true, true)]
    public void AHandoverThatStopsHalfwayPaysNobodyTwice(bool spawned, bool mutated, bool credited, bool wasCredited, bool isDone)
    {
        var decision = EvaluateSellerFinalization(true, spawned, mutated, true, wasCredited, credited, despawnSucceeded: true);
        Assert.Equal(isDone, decision.FinalState == SellerCarSaleState.Finalized);
        Assert.Equal(isDone && !wasCredited, decision.CreditSeller);
        Assert.Equal(!mutated && spawned, decision.RollBackFallback);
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

    [Theory]
    [InlineData(CurrencyType.Soft, 99.2f, 1_350, null)]
    [InlineData(CurrencyType.Hard, 2, 3_250, null)]
    [InlineData(CurrencyType.Soft, 0, 0, "Catalog price must be positive.")]
    [InlineData(CurrencyType.DailyRewardCar, 1, 0, "Catalog currency 'DailyRewardCar' is unsupported for multiplayer car sale pricing.")]
    [InlineData(CurrencyType.Soft, 3e9f, 0, "Minimum sale price exceeds supported range.")]
    public void AllThatHasAPriceAddsToTheWorthOfACar(CurrencyType currency, float price, int worth, string? fault)
    {
        MultiplayerCarSalePriceComponent[] parts =
        [
            new("Spoiler_gt", CurrencyType.Soft, 1_000),
            new("Text Layer", CurrencyType.Hard, 0.25f),
            new("Spoiler_Stock", CurrencyType.Soft, 0),
        ];
        MultiplayerCarSalePriceBounds.TryResolveMinimumPrice(currency, price, parts, out int minimum, out string? reason);
        Assert.Equal((worth, fault), (minimum, reason));
        if (fault is null && MultiplayerCarSalePriceBounds.TryResolveMinimumPrice(currency, price, out int bare, out _))
            Assert.Equal(worth - 1_250, bare);
    }

    [Fact]
    public void ABuyerOnlySeesWhatHeMayBuy()
    {
        var offer = new CarSaleEligibilityInput
        {
            IsSellerListed = true,
            CurrentListingRevision = 4,
            RequestedListingRevision = 4,
            SellerActiveCar = new ObjectId(7),
            ListedCar = new ObjectId(7),
            SellerState = MPPlayerState.Character,
            BuyerState = MPPlayerState.Character,
        };
        Assert.True(MultiplayerCarSaleEligibility.CanRequestBuy(offer));
        Assert.False(MultiplayerCarSaleEligibility.CanRequestBuy(offer with { RequestedListingRevision = 3 }));
        Assert.False(MultiplayerCarSaleEligibility.CanShowBuy(offer with { LocalBuyerHasActiveListing = true }));
        Assert.False(MultiplayerCarSaleEligibility.CanShowBuy(offer with { ListedCar = default, SellerActiveCar = default }));
        Assert.True(MultiplayerCarSaleEligibility.ShouldClearListing(offer with { SellerState = MPPlayerState.Car }));
        Assert.False(MultiplayerCarSaleEligibility.CanInitiateDragRaceChallenge(offer));
        var own = offer with { IsLocalOwner = true, IsSellerListed = false, SellerHasFallbackAfterSale = true, IsSellerActiveCarInSaleZone = true };
        Assert.True(MultiplayerCarSaleEligibility.CanRequestSell(own));
        Assert.False(MultiplayerCarSaleEligibility.CanRequestSell(own with { SellerState = MPPlayerState.Car, SellerCanBePlacedOnFoot = true }));
        Assert.True(MultiplayerCarSaleEligibility.CanReceiveDragRaceChallenge(offer with { SellerActiveCar = new ObjectId(8) }));
    }

    [Theory]
    [InlineData("pip", "copy", null, "BaseCar pip  pip")]
    [InlineData("pip", "other", "kit", "BaseCar pip  kit")]
    [InlineData("pip", "one", "kit", "CustomInstance fell one fell_Bodykit_2")]
    [InlineData("", "", "kit", "None   ")]
    public void TheSelectedCarIsACopyOnlyIfTheCopyIsTheSelectedOne(string car, string instance, string? kit, string expected)
    {
        var copy = new OwnedCarInstanceData
        {
            instanceId = "one",
            baseCarId = "fell",
            lockedVariationId = "fell_Bodykit_2",
        };
        var found = MultiplayerCarSaleTransferPlanner.IdentifySelectedVehicleReadOnly(car, instance, copy, kit);
        Assert.Equal(expected, $"{found.Kind} {found.BaseCarId} {found.InstanceId} {found.VariationId}");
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
        Assert.Equal(1, MultiplayerCarSaleTransferPlanner.CountOwnedVehicleIdentities(["pip", "pip_Bodykit_1"], []));
        Assert.Equal(
            "pip",
            MultiplayerCarSaleTransferPlanner.ChooseFallback(sold, ["pip"], [new() { instanceId = "copy", baseCarId = "pip" }]).SelectedCarName
        );
    }

    [Theory]
    [InlineData(true, true, true, true, true)]
    [InlineData(false, true, true, true, false)]
    [InlineData(true, false, true, true, false)]
    [InlineData(true, true, false, true, false)]
    [InlineData(true, true, true, false, false)]
    public void NobodyGetsIntoACarThatIsBeingPaidFor(bool isListed, bool isOnFoot, bool isThisCar, bool isPending, bool isRefused)
    {
        Assert.Equal(isRefused, SellerRules.EvaluateSellerEnterPendingSaleGuard(isListed, isOnFoot, isThisCar, isPending, out string? reason));
        Assert.Equal(isRefused ? "sale already pending" : null, reason);
    }

    [Theory]
    [InlineData(null, 2, 500, 4, "no pending transaction", "no pending transaction")]
    [InlineData("SALE", 2, 500, 4, "transaction mismatch", "transaction mismatch")]
    [InlineData("sale", 3, 500, 4, "buyer mismatch", "buyer mismatch")]
    [InlineData("sale", 2, 500, 5, "listing revision mismatch", null)]
    [InlineData("sale", 2, 499, 4, "sale price mismatch", null)]
    [InlineData("sale", 2, 500, 4, null, null)]
    public void OnlyTheAnswerToThePendingSaleCounts(string? id, int buyer, int price, int revision, string? successFault, string? failureFault)
    {
        var answer = new CarSaleTransactionKey("sale", 1, 2, 500);
        var pending = new CarSaleTransactionKey(id, 1, buyer, price);
        Assert.Equal(successFault is null, SellerRules.ShouldAcceptPendingSaleAck(pending, revision, answer, 4, out string? reason));
        Assert.Equal(successFault, reason);
        Assert.Equal(failureFault is null, SellerRules.ShouldClearPendingSaleAfterFailureAck(pending, answer, out reason));
        Assert.Equal(failureFault, reason);
    }

    [Fact]
    public void TheNextCarStandsFiveMetresBesideTheSoldOne()
    {
        var offsets = SellerRules.CreateSellerFallbackCandidateOffsets(Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2), 4);
        Assert.True(Vector3.Distance(new(0, 0, -5), offsets[0]) < 0.01f);
        var at = Pose.At(new Vector3(10, 0, 0));
        Assert.Equal(offsets[1] + at.Position, SellerRules.ResolveFallbackSpawn(at, offsets, 4, place => place == at.Position + offsets[0]).Position);
        Assert.Equal(new(15, 0, 0), SellerRules.ResolveFallbackSpawn(at, offsets, 4, _ => true).Position);
        Assert.Equal(1, SellerRules.NextPurchasePayloadNonce(int.MaxValue));
    }
}
