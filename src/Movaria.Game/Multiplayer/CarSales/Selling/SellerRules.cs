using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Selling;

/// <summary>What a seller's game checks when somebody wants to buy.</summary>
internal readonly record struct BuyRequestFacts
{
    public bool ActiveListing { get; init; }

    public int RequestedRevision { get; init; }

    public int CurrentRevision { get; init; }

    public bool SellerOnFoot { get; init; }

    public bool BuyerIsSeller { get; init; }

    public bool ListedCarIsSellerActiveCar { get; init; }

    public bool BuyerResolved { get; init; }

    public bool BuyerOnFoot { get; init; }

    public int SalePrice { get; init; }

    public bool HasPendingSale { get; init; }
}

/// <summary>The same for sending the car once more.</summary>
internal readonly record struct RetryFacts
{
    public bool ActiveListing { get; init; }

    public bool SellerOnFoot { get; init; }

    public bool ListedCarIsSellerActiveCar { get; init; }

    public bool ListingRevisionCurrent { get; init; }

    public bool SoldObjectValid { get; init; }

    /// <summary>The last delivery is still on its way.</summary>
    public bool IsDelivering { get; init; }

    public double NowSeconds { get; init; }

    public double LastSentAtSeconds { get; init; }
}

/// <summary>When a seller's game answers, sends again and hands over. It asks these rules and has none of its own.</summary>
internal static class SellerRules
{
    public const int SellerPendingCarSaleMaxRetryAttempts = 3;
    public const float SellerPendingCarSaleTtlSeconds = 300,
        SellerPendingCarSaleAutoRetryIntervalSeconds = 5,
        SELLER_FALLBACK_MINIMUM_VEHICLE_SEPARATION = 4;

    /// <summary>The first of the four numbers that head the messages of sales.</summary>
    public const int CarTrading = 3;

    private const int PurchasePayload = 1,
        PurchaseAck = 2;

    public static bool ShouldAllowBuyRequestForIntent(in BuyRequestFacts request, string? buyerPostPurchaseIntent, out string? reason)
    {
        bool needsBuyerOnFoot = ShouldRequireBuyerOnFootForPurchaseIntent(buyerPostPurchaseIntent);
        reason =
            !request.ActiveListing ? "listing is not active"
            : request.RequestedRevision != request.CurrentRevision
                ? $"listing revision mismatch request={request.RequestedRevision} current={request.CurrentRevision}"
            : !request.SellerOnFoot ? "seller is not on foot"
            : request.BuyerIsSeller ? "buyer is seller"
            : !request.ListedCarIsSellerActiveCar ? "listed car is not seller active car"
            : !request.BuyerResolved ? "buyer network player could not be resolved"
            : needsBuyerOnFoot && !request.BuyerOnFoot ? "buyer is not on foot"
            : request.SalePrice < 1 ? "sale price is missing"
            : request.HasPendingSale ? "sale already pending"
            : null;
        return reason is null;
    }

    /// <summary>Nobody changes from one moving car into another.</summary>
    public static bool ShouldRequireBuyerOnFootForPurchaseIntent(string? buyerPostPurchaseIntent) =>
        MultiplayerCarSalePurchaseIntent.Normalize(buyerPostPurchaseIntent) == MultiplayerCarSalePurchaseIntent.Drive;

    /// <summary>Never 0.</summary>
    public static int NextPurchasePayloadNonce(int currentNonce) => currentNonce == int.MaxValue ? 1 : currentNonce + 1;

    public static DataKey CreatePurchasePayloadReliableKey(PlayerId seller, int payloadNonce) =>
        new(CarTrading, PurchasePayload, seller.Number, payloadNonce);

    public static DataKey CreatePurchaseAckReliableKey(PlayerId seller, int payloadNonce) =>
        new(CarTrading, PurchaseAck, seller.Number, payloadNonce);

    public static bool IsPurchasePayloadReliableKey(DataKey key) => key is { A: CarTrading, B: PurchasePayload };

    public static bool IsPurchaseAckReliableKey(DataKey key) => key is { A: CarTrading, B: PurchaseAck };

    /// <summary>Who answers names the seller in the key; only that one listens.</summary>
    public static bool ShouldRoutePurchaseAckToLocalSeller(bool isLocalReceiver, bool runnerExists, int ackSellerPlayerId, int localSellerPlayerId) =>
        isLocalReceiver && runnerExists && ackSellerPlayerId == localSellerPlayerId;

    /// <summary>Whether an answer is the one that the pending sale waits for. Without a pending sale its key is empty.</summary>
    public static bool ShouldAcceptPendingSaleAck(
        CarSaleTransactionKey pending,
        int pendingListingRevision,
        CarSaleTransactionKey ack,
        int currentListingRevision,
        out string? reason
    )
    {
        reason = FaultOfAck(pending, ack)
            ?? (
                pendingListingRevision != currentListingRevision ? "listing revision mismatch"
                : pending.SalePrice != ack.SalePrice ? "sale price mismatch"
                : null
            );
        return reason is null;
    }

    /// <summary>The same for the answer of a buyer who has failed.</summary>
    public static bool ShouldClearPendingSaleAfterFailureAck(CarSaleTransactionKey pending, CarSaleTransactionKey ack, out string? reason)
    {
        reason = FaultOfAck(pending, ack);
        return reason is null;
    }

    /// <summary>Nobody drives off in a car that is just being paid for.</summary>
    public static bool EvaluateSellerEnterPendingSaleGuard(
        bool activeListing,
        bool sellerOnFoot,
        bool targetCarIsListedSellerActiveCar,
        bool hasPendingSale,
        out string? reason
    )
    {
        bool isRefused = activeListing && sellerOnFoot && targetCarIsListedSellerActiveCar && hasPendingSale;
        reason = isRefused ? "sale already pending" : null;
        return isRefused;
    }

    /// <summary>Whether the payload may go out once more, however soon.</summary>
    public static bool ShouldRetryPendingCarSalePayload(in RetryFacts facts, out string? reason)
    {
        reason =
            !facts.ActiveListing ? "listing is not active"
            : !facts.SellerOnFoot ? "seller is not on foot"
            : !facts.ListedCarIsSellerActiveCar ? "listed car is not seller active car"
            : !facts.ListingRevisionCurrent ? "listing revision mismatch"
            : !facts.SoldObjectValid ? "sold object is invalid"
            : null;
        return reason is null;
    }

    /// <summary>Counted from the end of the last delivery: a large livery may take longer than the pause between two.</summary>
    public static bool ShouldAutoRetryPendingCarSalePayload(in RetryFacts facts, out string? reason)
    {
        if (!ShouldRetryPendingCarSalePayload(facts, out reason))
            return false;

        if (facts.IsDelivering || facts.NowSeconds - facts.LastSentAtSeconds < SellerPendingCarSaleAutoRetryIntervalSeconds)
            reason = "retry interval has not elapsed";
        return reason is null;
    }

    private static string? FaultOfAck(CarSaleTransactionKey pending, CarSaleTransactionKey ack) =>
        string.IsNullOrWhiteSpace(pending.TransactionId) ? "no pending transaction"
        : pending.TransactionId != ack.TransactionId ? "transaction mismatch"
        : pending.BuyerPlayerId != ack.BuyerPlayerId ? "buyer mismatch"
        : null;

    /// <summary>Where the seller's next car may stand, the best place first: on all sides of the sold one, by its own axes.</summary>
    public static Vector3[] CreateSellerFallbackCandidateOffsets(Quaternion soldCarRotation, float minimumVehicleSeparation)
    {
        float away = MathF.Max(minimumVehicleSeparation, 0) + 1;
        Vector3[] offsets =
        [
            new(away, 0, 0),
            new(-away, 0, 0),
            new(0, 0, -away),
            new(0, 0, away),
            new(away, 0, -away),
            new(-away, 0, -away),
            new(away, 0, away),
            new(-away, 0, away),
        ];
        return Array.ConvertAll(offsets, offset => Vector3.Transform(offset, soldCarRotation));
    }

    /// <summary>The first free place, or beside the car if there is none.</summary>
    public static Pose ResolveFallbackSpawn(
        Pose soldCar,
        IReadOnlyList<Vector3> candidateOffsets,
        float minimumVehicleSeparation,
        Func<Vector3, bool> isOccupied
    )
    {
        foreach (var offset in candidateOffsets)
        {
            if (!isOccupied(soldCar.Position + offset))
                return soldCar with { Position = soldCar.Position + offset };
        }

        return soldCar with
        {
            Position = soldCar.Position + Vector3.UnitX * (MathF.Max(minimumVehicleSeparation, 0) + 1),
        };
    }
}
