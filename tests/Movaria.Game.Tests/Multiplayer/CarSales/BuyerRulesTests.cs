/*
 * Pins down the buyer's side of a car sale: which transaction is accepted, when the car is
 * imported and when success is answered, answered again or dropped from the cache. The rules are
 * called through the static import with plain values, so no game host is needed. A purchase
 * reserves its id, is paid for, imports the car and then answers; a repeated payload is answered
 * again if its key matches the known one. The last test turns to the messenger and the place where
 * the car was listed.
 */
using Movaria.Game.Multiplayer.CarSales.Buying;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using static Movaria.Game.Multiplayer.CarSales.Buying.BuyerRules;

namespace Movaria.Game.Tests.Multiplayer.CarSales;

public sealed class BuyerRulesTests
{
    private static readonly CarSaleTransactionKey Sale = new("sale", 1, 2, 500);

    [Fact]
    public void ATransactionIsTakenOnce()
    {
        var taken = new HashSet<string>();
        // Select runs lazily and in order, so the set fills as the ids are compared. The second
        // "sale" is refused, "SALE" passes because case counts, and a blank or null id is refused.
        Assert.Equal([true, false, true, false, false], new[] { "sale", "sale", "SALE", " ", null }.Select(id => TryReserveTransaction(taken, id)));
        Assert.False(TryReserveTransaction(null, "sale"));
    }

    /// <summary>The car comes only for money, and the answer only for the car.</summary>
    [Theory]
    [InlineData(true, true, true, 500, true)]
    [InlineData(false, true, true, 500, false)]
    [InlineData(true, false, true, 500, false)]
    [InlineData(true, true, false, 500, false)]
    [InlineData(true, true, true, 0, false)]
    public void OnlyAWholePurchaseIsASuccess(bool paid, bool imported, bool replaced, int price, bool isSuccess)
    {
        Assert.Equal(isSuccess, ShouldSendSuccessAckAfterBuyerCommit(imported, replaced, paid, price));
        // Payment comes before the import: a paid flag with price 0 does not let it start, and
        // neither does a price that has not been paid.
        Assert.Equal(paid && price > 0, ShouldAttemptBuyerImportAfterPayment(payloadValid: true, price, paid));
        Assert.Equal(price > 0, ShouldAttemptBuyerImportForPayload(payloadValid: true, price));
        // A failed import gives the reservation back so that the same id can be tried again; a
        // successful one keeps it.
        Assert.Equal(!imported, ShouldReleaseTransactionReservationAfterImport(imported));
        // A price below 1 needs no payment here. In the last row, with price 0, this rule and the
        // next say true, while the commit rule above says false.
        Assert.Equal(imported && (paid || price < 1), ShouldSendSuccessAckAfterImport("sale", imported, "copy", price, paid));
        Assert.Equal(imported && (paid || price < 1), ShouldStoreCommittedSuccessAckAfterBuyerImport("sale", imported, "copy", price, paid));
        Assert.False(ShouldSendSuccessAckAfterImport("sale", imported, " "));
    }

    /// <summary>
    /// The intent is compared with regard to case: "sendtogarage" is not the garage intent, so the
    /// buyer's active car is replaced just as with "Drive".
    /// </summary>
    [Theory]
    [InlineData("Drive", true)]
    [InlineData("sendtogarage", true)]
    [InlineData("SendToGarage", false)]
    public void OnlyACarForTheGarageLeavesTheBuyersOwnInItsPlace(string intent, bool isReplaced)
    {
        Assert.Equal(isReplaced, ShouldReplaceBuyerActiveCarAfterImport(intent));
        Assert.Equal(isReplaced, ShouldPersistImportedBuyerSelection(importSucceeded: true, intent));
        Assert.False(ShouldPersistImportedBuyerSelection(importSucceeded: false, intent));
    }

    [Fact]
    public void OnlyTheVerySamePurchaseIsAnsweredAgain()
    {
        // A repeated payload can be answered in two ways: from a cached success, or rebuilt from
        // the facts that the buyer was debited and a copy of the car exists.
        Assert.True(ShouldResendSuccessAckForDuplicatePayload(false, Sale, Sale, cachedAckSuccess: true));
        Assert.True(ShouldReconstructSuccessAckForCommittedDuplicatePayload(false, Sale, Sale, buyerDebited: true, "copy"));
        Assert.True(ShouldResendSuccessAckForDuplicatePayload(false, "sale", hasCachedAck: true));
        Assert.False(ShouldResendSuccessAckForDuplicatePayload(true, "sale", hasCachedAck: true));
        (bool Reserved, CarSaleTransactionKey Known, bool Success, bool Debited)[] others =
        [
            (true, Sale, true, true),
            (false, Sale with { TransactionId = "SALE" }, true, true),
            (false, Sale with { SalePrice = 499 }, true, true),
            (false, Sale with { SellerPlayerId = 3 }, true, true),
            (false, default, true, true),
            (false, Sale, false, false),
        ];
        // The entries spoil the match in different ways: still reserved, id in another case, price
        // 499 instead of 500, another seller, an empty key, and lastly neither success nor debit.
        // Both ways of answering have to refuse them.
        Assert.All(others, other =>
        {
            Assert.False(ShouldResendSuccessAckForDuplicatePayload(other.Reserved, Sale, other.Known, other.Success));
            Assert.False(ShouldReconstructSuccessAckForCommittedDuplicatePayload(other.Reserved, Sale, other.Known, other.Debited, "copy"));
        });
        // A blank id aborts the purchase even though the reservation is reported as made.
        Assert.Equal(BuyerCarSaleState.Aborted, EvaluateBuyerPayloadDecision(true, " ", 1, 2, 500, transactionReserved: true).FinalState);
    }

    [Fact]
    public void TheOldestAnswerMakesRoom()
    {
        var answers = new Dictionary<string, double>
        {
            ["b"] = 2,
            ["a"] = 1,
            ["c"] = 1,
        };
        // Three answers at a limit of 3 leave no room for a new one, so one has to go. "a" and "c"
        // share the lowest time 1, and "a" is picked.
        Assert.Equal("a", SelectBuyerCachedAckEviction(answers, 3));
        // A limit of 4 still has room, and a limit of 0 or a missing cache names nothing to
        // remove.
        Assert.Equal(
            [null, null, null],
            [SelectBuyerCachedAckEviction(answers, 4), SelectBuyerCachedAckEviction(answers, 0), SelectBuyerCachedAckEviction(null, 3)]
        );
    }

    [Fact]
    public void ThePlaceOfTheCarIsKnownOnlyIfItWasTold()
    {
        var payload = new MultiplayerVehiclePurchasePayload();
        Assert.False(NetworkCarSaleMessenger.TryGetListedSpawnTransform(null, out _));
        // Without a listed pose the out value is the origin, so callers need the returned bool to
        // tell an unknown place from a car that really stands there.
        Assert.False(NetworkCarSaleMessenger.TryGetListedSpawnTransform(payload, out var pose));
        Assert.Equal(Pose.Origin, pose);
        payload.ListedPose = Pose.At(new Vector3(1, 2, 3));
        Assert.True(NetworkCarSaleMessenger.TryGetListedSpawnTransform(payload, out pose));
        Assert.Equal(payload.ListedPose, pose);
    }
}
