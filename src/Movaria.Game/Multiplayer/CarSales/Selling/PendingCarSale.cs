using Movaria.Game.Driving;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Multiplayer.Players;
using Movaria.Session;
using Movaria.Session.Transfers;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Selling;

/// <summary>
/// A car on its way to its buyer. It goes out again while he is silent, until its seller gives up. What must outlast the game is
/// in <see cref="OpenSale"/>.
/// </summary>
internal sealed class PendingCarSale(NetSession session, PlayerId buyer, byte[] payload, CarSaleAnalytics.Context context, Clock clock)
{
    private const int SellerPendingCarSaleMaxRetryAttempts = 3;
    private const float SellerPendingCarSaleTtlSeconds = 300,
        SellerPendingCarSaleAutoRetryIntervalSeconds = 5;

    private readonly double _createdAt = clock.RealNow;
    private double _lastSentAt = clock.RealNow;
    private Transfer _delivery = Deliver(session, buyer, payload, nonce: 1);
    private int _retries;

    public required string Transaction { get; init; }

    public required OpenSale Sale { get; init; }

    public required VehicleController SoldCar { get; init; }

    /// <summary>What the seller drives next. It is chosen and made beforehand, so that the handover can't fail by it.</summary>
    public required MultiplayerCarSaleFallbackSelection FallbackSelection { get; init; }

    public required PreparedCar Fallback { get; init; }

    public PlayerId Buyer => buyer;

    public CarSaleAnalytics.Context Context => context;

    /// <summary>Once a frame.</summary>
    /// <returns>Why the seller needn't wait any longer; null if he has to.</returns>
    public string? Update()
    {
        bool isExpired = clock.RealNow - _createdAt > SellerPendingCarSaleTtlSeconds;
        // A buyer who never takes all of it must not keep the seller out of his car.
        if (isExpired)
            session.Transfers.Stop(_delivery);
        // Counted from the end of the last delivery: a large livery may take longer than the pause between two.
        if (_delivery.State == TransferState.Running)
            _lastSentAt = clock.RealNow;
        if (clock.RealNow - _lastSentAt < SellerPendingCarSaleAutoRetryIntervalSeconds)
            return null;
        if (_retries == SellerPendingCarSaleMaxRetryAttempts)
            return "Pending seller transaction reached retry attempt limit; abort and unstick listing.";
        if (isExpired)
            return "Pending seller transaction expired; abort and unstick listing.";

        SendAgain("automatic pending sale retry");
        return null;
    }

    /// <summary>
    /// The seller wants to get in. The last try is left to time: else, if he presses again and again, he would end his own sale
    /// while he is being paid.
    /// </summary>
    public void Hurry()
    {
        if (_retries < SellerPendingCarSaleMaxRetryAttempts - 1 && _delivery.State != TransferState.Running)
            SendAgain("seller enter blocked by pending sale");
    }

    private void SendAgain(string reason)
    {
        _retries++;
        _lastSentAt = clock.RealNow;
        _delivery = Deliver(session, buyer, payload, nonce: _retries + 1);
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildRetrySentEvent(context, _retries, reason));
    }

    private static Transfer Deliver(NetSession session, PlayerId buyer, byte[] payload, int nonce) =>
        session.Transfers.Send(buyer, SellerRules.CreatePurchasePayloadReliableKey(session.LocalPlayer, nonce), payload, isUrgent: true);
}
