using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using static Movaria.Game.Multiplayer.CarSales.Protocol.CarSaleTransactionProtocol;

namespace Movaria.Game.Multiplayer.CarSales.Buying;

/// <summary>
/// When a buyer's game pays, takes the car in and answers. A transaction's key is made from what the session says of the
/// sender, never from what stands in his message.
/// </summary>
internal static class BuyerRules
{
    /// <summary>For questions that have the same answer in every sale.</summary>
    private const string AnyTransaction = "compatibility-transaction";

    /// <returns>Whether it hasn't been seen before.</returns>
    public static bool TryReserveTransaction(ISet<string>? reserved, string? transactionId) =>
        reserved is not null && !string.IsNullOrWhiteSpace(transactionId) && reserved.Add(transactionId);

    /// <param name="isLocalReceiver">The player of this game has come into the session.</param>
    public static bool ShouldHandleReliablePurchasePayload(bool isLocalReceiver, bool runnerExists) => isLocalReceiver && runnerExists;

    public static bool ShouldAttemptBuyerImportForPayload(bool payloadValid, int salePrice) => payloadValid && salePrice > 0;

    public static bool ShouldAttemptBuyerImportAfterPayment(bool payloadValid, int salePrice, bool paymentReserved) =>
        EvaluateBuyerPayloadDecision(payloadValid, AnyTransaction, 1, 2, salePrice, transactionReserved: true, true, paymentReserved).ImportVehicle;

    /// <summary>A car for the garage leaves the buyer where he is.</summary>
    public static bool ShouldReplaceBuyerActiveCarAfterImport(string? buyerPostPurchaseIntent) =>
        MultiplayerCarSalePurchaseIntent.Normalize(buyerPostPurchaseIntent) == MultiplayerCarSalePurchaseIntent.Drive;

    public static bool ShouldPersistImportedBuyerSelection(bool importSucceeded, string? buyerPostPurchaseIntent) =>
        importSucceeded && ShouldReplaceBuyerActiveCarAfterImport(buyerPostPurchaseIntent);

    /// <summary>What has failed may be tried again under the same id.</summary>
    public static bool ShouldReleaseTransactionReservationAfterImport(bool importSucceeded) =>
        EvaluateBuyerPayloadDecision(true, AnyTransaction, 1, 2, 1, transactionReserved: true, true, true, true, importSucceeded).ReleaseReservation;

    /// <summary>For a car that is to be driven.</summary>
    public static bool ShouldSendSuccessAckAfterBuyerCommit(bool importSucceeded, bool replacementSucceeded, bool buyerDebited, int salePrice) =>
        EvaluateBuyerPayloadDecision(
            payloadValid: salePrice > 0,
            AnyTransaction,
            1,
            2,
            salePrice,
            transactionReserved: true,
            paymentAttempted: true,
            buyerDebited,
            importAttempted: true,
            importSucceeded,
            replacementRequested: true,
            replacementSucceeded
        ).SendSuccessAck;

    public static bool ShouldSendSuccessAckAfterImport(string? transactionId, bool importSucceeded, string? importedInstanceId) =>
        importSucceeded && !string.IsNullOrWhiteSpace(transactionId) && !string.IsNullOrWhiteSpace(importedInstanceId);

    public static bool ShouldSendSuccessAckAfterImport(
        string? transactionId,
        bool importSucceeded,
        string? importedInstanceId,
        int salePrice,
        bool buyerDebited
    ) => ShouldSendSuccessAckAfterImport(transactionId, importSucceeded, importedInstanceId) && (salePrice < 1 || buyerDebited);

    /// <summary>Whether the purchase is remembered for as long as the session lasts.</summary>
    public static bool ShouldStoreCommittedSuccessAckAfterBuyerImport(
        string? transactionId,
        bool importSucceeded,
        string? importedInstanceId,
        int salePrice,
        bool buyerDebited
    ) => ShouldSendSuccessAckAfterImport(transactionId, importSucceeded, importedInstanceId, salePrice, buyerDebited);

    public static bool ShouldResendSuccessAckForDuplicatePayload(bool transactionReserved, string? transactionId, bool hasCachedAck) =>
        !transactionReserved && hasCachedAck && !string.IsNullOrWhiteSpace(transactionId);

    /// <param name="cachedAckSuccess">There is an answer that isn't too old, and it was a success.</param>
    public static bool ShouldResendSuccessAckForDuplicatePayload(
        bool transactionReserved,
        CarSaleTransactionKey payload,
        CarSaleTransactionKey cached,
        bool cachedAckSuccess
    ) =>
        EvaluateBuyerPayload(
            payloadValid: true,
            payload,
            transactionReserved,
            hasMatchingCachedSuccessAck: cachedAckSuccess && AreSame(payload, cached)
        ).SendSuccessAck;

    /// <summary>An answer may be too old to be repeated as it was, but what has been paid for stays bought.</summary>
    public static bool ShouldReconstructSuccessAckForCommittedDuplicatePayload(
        bool transactionReserved,
        CarSaleTransactionKey payload,
        CarSaleTransactionKey committed,
        bool buyerDebited,
        string? importedInstanceId
    ) => !transactionReserved && buyerDebited && !string.IsNullOrWhiteSpace(importedInstanceId) && AreSame(payload, committed);

    /// <summary>The decision for a payload whose key is still to be made: without a whole key it is invalid.</summary>
    public static BuyerCarSaleDecision EvaluateBuyerPayloadDecision(
        bool payloadValid,
        string? transactionId,
        int sellerPlayerId,
        int buyerPlayerId,
        int salePrice,
        bool transactionReserved,
        bool paymentAttempted = false,
        bool paymentReserved = false,
        bool importAttempted = false,
        bool importSucceeded = false,
        bool replacementRequested = false,
        bool replacementSucceeded = false,
        bool hasMatchingCachedSuccessAck = false
    ) =>
        EvaluateBuyerPayload(
            payloadValid,
            CarSaleTransactionKey.OrDefault(transactionId, sellerPlayerId, buyerPlayerId, salePrice),
            transactionReserved,
            paymentAttempted,
            paymentReserved,
            importAttempted,
            importSucceeded,
            replacementRequested,
            replacementSucceeded,
            hasMatchingCachedSuccessAck
        );

    /// <param name="createdAtByTransactionId">The answers that can be repeated as they were.</param>
    /// <returns>The oldest, if there is no room for another one.</returns>
    public static string? SelectBuyerCachedAckEviction(IReadOnlyDictionary<string, double>? createdAtByTransactionId, int maxEntries) =>
        createdAtByTransactionId is null || maxEntries < 1 || createdAtByTransactionId.Count < maxEntries
            ? null
            : createdAtByTransactionId.MinBy(ack => ack.Value).Key;

    private static bool AreSame(CarSaleTransactionKey one, CarSaleTransactionKey other) => one.IsComplete && one == other;
}
