/*
 * Decides what the seller's game may do at each point of a sale: a buy request, a resend, the
 * buyer's answer and the handover. The methods change nothing themselves; they judge the arguments
 * and return a decision whose flags tell the caller what to do, and a flag that isn't set means
 * no. Checks run from top to bottom and the first that applies decides, so their order matters. An
 * accepted success answer comes first, and EvaluateSellerFinalization then judges how far the
 * handover has got.
 */
using static Movaria.Game.Multiplayer.CarSales.Protocol.SellerCarSaleState;

namespace Movaria.Game.Multiplayer.CarSales.Protocol;

// The seller's.
internal static partial class CarSaleTransactionProtocol
{
    /// <summary>
    /// Keeps one unfinished sale at a time: a new request is stored only if none is pending, and
    /// another buyer's request leaves the pending one as it was.
    /// </summary>
    public static SellerCarSaleDecision EvaluateSellerBuyRequest(
        bool requestValid,
        CarSaleTransactionKey requestKey,
        bool hasUnfinalizedPending,
        CarSaleTransactionKey pendingKey,
        bool pendingFinalized = false,
        bool pendingPayloadAvailable = false,
        bool samePayloadRequest = false
    )
    {
        if (!requestValid || !requestKey.IsComplete)
            return new(Aborted, "Invalid seller buy request.");
        // A pending sale with an incomplete key counts as none, so the new request may take its
        // place.
        if (!hasUnfinalizedPending || !pendingKey.IsComplete)
            return new(PendingAck, "New buy request may store pending payload.", requestKey) { StorePending = true };
        // The keys include the price, so a request at 5,000 doesn't match a pending sale at 6,000
        // and is turned down. The decision to retry carries no bytes or nonce here;
        // EvaluateSellerRetry supplies those.
        return !pendingFinalized && pendingPayloadAvailable && samePayloadRequest && pendingKey == requestKey
            ? new(Retrying, "Same unfinalized pending payload may retry.", pendingKey) { RetryPayload = true }
            : new(PendingAck, "Unfinalized pending sale blocks a different buy request.", pendingKey);
    }

    /// <summary>Whether the payload may go out once more, whatever the limits are.</summary>
    public static SellerCarSaleDecision EvaluateSellerRetry(
        CarSaleTransactionKey pendingKey,
        int retryBuyerPlayerId,
        bool pendingFinalized,
        bool listingRevisionCurrent,
        byte[]? pendingPayloadBytes,
        int freshDeliveryNonce
    ) =>
        !pendingKey.IsComplete ? new(Aborted, "Missing pending transaction key.")
        : pendingFinalized ? new(Finalized, "Finalized sale cannot retry.", pendingKey)
        : !listingRevisionCurrent ? new(PendingAck, "Stale listing revision cannot retry.", pendingKey)
        : pendingPayloadBytes is not { Length: > 0 } ? new(PendingAck, "Missing pending payload bytes.", pendingKey)
        : retryBuyerPlayerId != pendingKey.BuyerPlayerId ? new(PendingAck, "Retry buyer does not match pending transaction.", pendingKey)
        : freshDeliveryNonce < 1 ? new(PendingAck, "Missing retry delivery nonce.", pendingKey)
        : new(Retrying, "Retry original pending payload.", pendingKey)
        {
            RetryPayload = true,
            PayloadBytes = pendingPayloadBytes,
            PayloadNonce = freshDeliveryNonce,
        };

    /// <summary>The same within limits: past them the sale ends, so that the seller isn't stuck with it.</summary>
    /// <param name="maxAttempts">Negative for no limit, as 0 for <paramref name="ttlSeconds"/>.</param>
    public static SellerCarSaleDecision EvaluateSellerRetry(
        CarSaleTransactionKey pendingKey,
        int retryBuyerPlayerId,
        bool pendingFinalized,
        bool listingRevisionCurrent,
        byte[]? pendingPayloadBytes,
        int freshDeliveryNonce,
        int retryAttempts,
        double nowSeconds,
        double createdAtSeconds,
        float ttlSeconds,
        int maxAttempts
    )
    {
        // The limits come before the other checks, so a sale past them ends even if its listing is
        // stale or its payload is gone.
        var ended = new SellerCarSaleDecision(Aborted, "", pendingKey) { ClearListingAndPending = true };
        // With a limit of 3, counts of 0 to 2 go on and 3 ends the sale. A limit of 0 ends it at
        // once.
        if (maxAttempts >= 0 && retryAttempts >= maxAttempts)
            return ended with { Reason = "Pending seller transaction reached retry attempt limit; abort and unstick listing." };
        // The age must exceed the limit: with 60 seconds and a start at 100, a retry at 160 still
        // passes and one at 161 doesn't.
        if (ttlSeconds > 0 && nowSeconds - createdAtSeconds > ttlSeconds)
            return ended with { Reason = "Pending seller transaction expired; abort and unstick listing." };
        // A refusal from here, such as a wrong buyer or a missing nonce, sets no flags, so the
        // sale stays pending.
        return EvaluateSellerRetry(pendingKey, retryBuyerPlayerId, pendingFinalized, listingRevisionCurrent, pendingPayloadBytes, freshDeliveryNonce);
    }

    /// <summary>
    /// Frees the listing only if the answer names the pending sale in all four values. No flag for
    /// money or inventory is set, so the seller keeps his car. Unlike a success answer, it isn't
    /// held to the current listing revision.
    /// </summary>
    public static SellerCarSaleDecision EvaluateSellerFailureAck(
        CarSaleTransactionKey pendingKey,
        CarSaleTransactionKey ackKey,
        bool pendingFinalized
    ) =>
        !pendingKey.IsComplete || !ackKey.IsComplete ? new(Aborted, "Missing pending transaction or failure acknowledgement key.")
        : pendingFinalized ? new(Finalized, "Finalized sale ignores failure acknowledgement.", pendingKey)
        : pendingKey == ackKey
            ? new(FailureAckCleared, "Matching buyer failure acknowledgement clears unfinalized pending sale.", pendingKey)
            {
                AcceptFailureAck = true,
                ClearListingAndPending = true,
            }
        : new(PendingAck, "Failure acknowledgement does not match pending transaction.", pendingKey);

    /// <summary>
    /// Lets the handover begin only if the answer fits the pending sale, the listing hasn't changed
    /// and the buyer has been debited. A repeated answer after the end gets Finalized without
    /// flags, so it neither pays the seller again nor takes another car.
    /// </summary>
    public static SellerCarSaleDecision EvaluateSellerSuccessAck(
        CarSaleTransactionKey pendingKey,
        CarSaleTransactionKey ackKey,
        bool pendingFinalized,
        bool listingRevisionCurrent,
        bool buyerDebited,
        bool hasPendingSale = true
    ) =>
        !hasPendingSale ? new(FailureAckCleared, "No pending sale remains for this success acknowledgement.")
        : !pendingKey.IsComplete || !ackKey.IsComplete ? new(Aborted, "Missing pending transaction or success acknowledgement key.")
        : pendingFinalized ? new(Finalized, "Duplicate success acknowledgement after finalization is ignored.", pendingKey)
        : !listingRevisionCurrent ? new(PendingAck, "Stale success acknowledgement is ignored.", pendingKey)
        : !buyerDebited ? new(PendingAck, "Success acknowledgement without buyer debit is ignored.", pendingKey)
        : pendingKey != ackKey ? new(PendingAck, "Success acknowledgement does not match pending transaction.", pendingKey)
        : new(Finalizing, "Matching success acknowledgement may finalize seller sale once.", pendingKey)
        {
            AcceptSuccessAck = true,
            ClearListingAndPending = true,
            MutateSellerInventory = true,
            CreditSeller = true,
            DespawnSoldCar = true,
        };

    /// <summary>What is left to do after each step of the handover.</summary>
    public static SellerCarSaleDecision EvaluateSellerFinalization(
        bool successAckAccepted,
        bool fallbackSpawned,
        bool inventoryMutated,
        bool sellerCreditAvailable,
        bool sellerAlreadyCredited,
        bool creditSucceeded,
        bool despawnSucceeded
    )
    {
        if (!successAckAccepted)
            return new(PendingAck, "Seller finalization cannot run without an accepted success acknowledgement.");

        // The later refusals copy this one, so each of them keeps the sale pending for another
        // attempt.
        var kept = new SellerCarSaleDecision(PendingAck, "Fallback spawn failed; preserve pending sale for retry.") { PreservePendingRetry = true };
        if (!fallbackSpawned)
            return kept;
        // The next car is already there while the sold one is still in the records, so the next
        // car has to go again.
        if (!inventoryMutated)
            return kept with { Reason = "Seller inventory mutation failed; roll back fallback and retry later.", RollBackFallback = true };
        if (!sellerCreditAvailable)
            return kept with { Reason = "Seller credit precondition failed; preserve pending sale before despawn." };
        // A credit from an earlier attempt is enough, whatever this attempt reports.
        if (!sellerAlreadyCredited && !creditSucceeded)
            return kept with { Reason = "Seller credit failed; preserve pending sale before despawn.", MutateSellerInventory = true };
        // If the first attempt pays but can't despawn the car, CreditSeller is true. The next one
        // passes sellerAlreadyCredited and gets false, so the money isn't given twice.
        if (!despawnSucceeded)
            return kept with
            {
                Reason = "Sold car despawn failed; retry without crediting seller twice.",
                MutateSellerInventory = true,
                CreditSeller = !sellerAlreadyCredited,
            };
        // Reached only when every step has succeeded, so only here is the sale marked final and
        // the listing cleared by this method.
        return new(Finalized, "Seller finalization completed exactly once.")
        {
            ClearListingAndPending = true,
            MarkFinalized = true,
            MutateSellerInventory = true,
            DespawnSoldCar = true,
            CreditSeller = !sellerAlreadyCredited,
        };
    }
}
