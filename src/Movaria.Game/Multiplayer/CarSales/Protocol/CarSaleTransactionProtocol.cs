using static Movaria.Game.Multiplayer.CarSales.Protocol.BuyerCarSaleState;

namespace Movaria.Game.Multiplayer.CarSales.Protocol;

/// <summary>
/// The rules by which both sides of a sale decide each step. They only decide; seller and buyer carry it out. This part has
/// the buyer's. In each list the first condition that holds counts.
/// </summary>
internal static partial class CarSaleTransactionProtocol
{
    /// <param name="transactionReserved">This payload is the first of its transaction; else it is a repetition.</param>
    public static BuyerCarSaleDecision EvaluateBuyerPayload(
        bool payloadValid,
        CarSaleTransactionKey payloadKey,
        bool transactionReserved,
        bool paymentAttempted = false,
        bool paymentReserved = false,
        bool importAttempted = false,
        bool importSucceeded = false,
        bool replacementRequested = false,
        bool replacementSucceeded = false,
        bool hasMatchingCachedSuccessAck = false
    )
    {
        if (!payloadValid || !payloadKey.IsComplete)
            return new(Aborted, "Invalid purchase payload.");
        if (!transactionReserved)
            return hasMatchingCachedSuccessAck
                ? new(SuccessAckSent, "Duplicate payload matched cached success acknowledgement.") { SendSuccessAck = true }
                : new(FailureAckSent, "Duplicate payload has no cached success acknowledgement; notify seller to abort pending sale.")
                {
                    SendFailureAck = true,
                };
        if (!paymentReserved)
            return paymentAttempted
                ? new(FailureAckSent, "Buyer payment reservation failed.") { SendFailureAck = true, ReleaseReservation = true }
                : new(PayloadReceived, "Payment must be reserved before import.") { ReservePayment = true };
        if (!importAttempted)
            return new(PaymentReserved, "Payment reserved; import may proceed.") { ImportVehicle = true };

        var undone = new BuyerCarSaleDecision(Refunded, "Buyer import failed after payment reservation.")
        {
            SendFailureAck = true,
            RefundBuyer = true,
            ReleaseReservation = true,
        };
        if (!importSucceeded)
            return undone;
        if (replacementRequested && !replacementSucceeded)
            return undone with { Reason = "Buyer replacement failed after import.", ReplaceActiveCar = true };
        return new(SuccessAckSent, "Buyer transaction committed; send and cache success acknowledgement.")
        {
            SendSuccessAck = true,
            CacheSuccessAck = true,
        };
    }

    public static BuyerCarSaleDecision EvaluateBuyerCachedSuccessAck(
        bool hasCachedAck,
        bool cachedAckMatches,
        double nowSeconds,
        double cachedAtSeconds,
        float ttlSeconds
    ) =>
        ttlSeconds > 0 && hasCachedAck && cachedAckMatches && nowSeconds - cachedAtSeconds <= ttlSeconds
            ? new(SuccessAckSent, "Matching cached success acknowledgement is still fresh.") { SendSuccessAck = true }
            : new(Aborted, "Cached success acknowledgement missing, mismatched, or expired.");

    public static BuyerCarSaleDecision EvaluateBuyerSuccessAckCacheStorage(
        bool ackSuccess,
        bool buyerDebited,
        bool importSucceeded,
        bool replacementSucceeded
    ) =>
        ackSuccess && buyerDebited && importSucceeded && replacementSucceeded
            ? new(SuccessAckSent, "Only a fully committed buyer transaction may cache a success acknowledgement.") { CacheSuccessAck = true }
            : new(Aborted, "Partial or failed buyer transaction must not cache a success acknowledgement.");
}
