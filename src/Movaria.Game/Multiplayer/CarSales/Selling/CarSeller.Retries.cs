using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Session.Transfers;

namespace Movaria.Game.Multiplayer.CarSales.Selling;

// Sends the car again while its buyer is silent, and gives up after a while.
internal sealed partial class CarSeller
{
    /// <summary>Nobody drives off in a car that is just being paid for. Its buyer is asked once more instead.</summary>
    public bool MayGetIn()
    {
        if (!SellerRules.EvaluateSellerEnterPendingSaleGuard(IsListed, IsOnFoot, Car == Pending?.SoldCar, HasPendingSale, out _))
            return true;

        // The last try is left to time. Else a seller who presses again and again would end his own sale while he is being paid.
        if (Pending!.RetryAttempts < SellerRules.SellerPendingCarSaleMaxRetryAttempts - 1)
            TryResendPendingCarSalePayload("seller enter blocked by pending sale");
        return false;
    }

    private void TryResendPendingCarSalePayload(string reason)
    {
        if (Pending is not { Delivery.State: not TransferState.Running } sale)
            return;

        if (!SellerRules.ShouldRetryPendingCarSalePayload(FactsOf(sale), out string? refusal))
        {
            _log.NoteSale($"payload not sent again: {refusal}");
            return;
        }

        int nonce = SellerRules.NextPurchasePayloadNonce(_carSalePayloadNonce);
        var decision = CarSaleTransactionProtocol.EvaluateSellerRetry(
            sale.TransactionKey,
            sale.Buyer.Number,
            pendingFinalized: false,
            listingRevisionCurrent: true,
            sale.PayloadBytes,
            nonce,
            sale.RetryAttempts,
            _clock.RealNow,
            sale.CreatedAtSeconds,
            SellerRules.SellerPendingCarSaleTtlSeconds,
            SellerRules.SellerPendingCarSaleMaxRetryAttempts
        );
        if (decision.ClearListingAndPending)
            ClearActiveCarForSale(decision.Reason);

        if (!decision.RetryPayload)
            return;

        _carSalePayloadNonce = nonce;
        Pending = sale with
        {
            PayloadNonce = nonce,
            Delivery = Deliver(sale.Buyer, nonce, decision.PayloadBytes!),
            LastSentAtSeconds = _clock.RealNow,
            RetryAttempts = sale.RetryAttempts + 1,
        };
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildRetrySentEvent(ContextOf(Pending), Pending.RetryAttempts, reason));
    }

    private void TryAutoRetryPendingCarSalePayload()
    {
        if (Pending is not { } sale)
            return;

        // A buyer who never takes all of it must not keep the seller out of his car.
        if (_clock.RealNow - sale.CreatedAtSeconds > SellerRules.SellerPendingCarSaleTtlSeconds)
            _session!.Transfers.Stop(sale.Delivery);
        if (sale.Delivery.State == TransferState.Running)
            Pending = sale with { LastSentAtSeconds = _clock.RealNow };
        if (SellerRules.ShouldAutoRetryPendingCarSalePayload(FactsOf(sale), out _))
            TryResendPendingCarSalePayload("automatic pending sale retry");
    }

    private RetryFacts FactsOf(PendingCarSale sale) =>
        new()
        {
            ActiveListing = IsListed,
            SellerOnFoot = IsOnFoot,
            ListedCarIsSellerActiveCar = Car == sale.SoldCar,
            ListingRevisionCurrent = sale.ListingRevision == Listing?.CarSaleListingRevision.Value,
            SoldObjectValid = sale.SoldCar.Alive is not null,
            IsDelivering = sale.Delivery.State == TransferState.Running,
            NowSeconds = _clock.RealNow,
            LastSentAtSeconds = sale.LastSentAtSeconds,
        };
}
