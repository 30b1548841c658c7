using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Livery;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.OnFoot;
using Movaria.Game.Progress;
using Movaria.Game.States;
using Movaria.Game.Texts;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Selling;

// Hands the car over once its buyer has paid. All of it happens within one call, so money and car are in one write.
internal sealed partial class CarSeller
{
    // Only the one who got the car can say that he has it: what an answer says of its sender doesn't count.
    private void TakeAck(PlayerId sender, DataKey key, byte[] message)
    {
        if (
            !SellerRules.IsPurchaseAckReliableKey(key)
            || !SellerRules.ShouldRoutePurchaseAckToLocalSeller(Me is not null, _session is not null, key.C, _session!.LocalPlayer.Number)
            || !MultiplayerCarSaleAckPayload.TryDeserialize(message, out var ack, out _)
        )
            return;

        if (ack!.transactionId != Pending?.TransactionKey.TransactionId && _open.TakeAnswer(sender, ack))
            return;

        var (pending, answered) = (Pending?.TransactionKey ?? default, AnsweredBy(sender, key, ack));
        int revision = Listing?.CarSaleListingRevision.Value ?? 0;
        string? fault;
        bool isAnswer = ack.success
            ? SellerRules.ShouldAcceptPendingSaleAck(pending, Pending?.ListingRevision ?? 0, answered, revision, out fault)
            : SellerRules.ShouldClearPendingSaleAfterFailureAck(pending, answered, out fault);
        if (!isAnswer)
            _log.NoteSale($"acknowledgement from {sender} ignored: {fault}");

        if (Pending is not { } sale)
            return;
        if (ack.success)
            TryFinalizePendingCarSaleFromAck(sale, answered, ack.buyerDebitedSoftCurrency);
        else if (CarSaleTransactionProtocol.EvaluateSellerFailureAck(sale.TransactionKey, answered, pendingFinalized: false).AcceptFailureAck)
        {
            // The car stays on offer: another may buy it.
            LogCarSaleFailedFromPending(sale, "seller_failure_ack", ack.error);
            // The same car may be on its way once more, and be bought after all: then its buyer is asked later.
            if (sale.RetryAttempts == 0)
                _open.Drop(ack.transactionId);
            Pending = null;
        }
    }

    private static CarSaleTransactionKey AnsweredBy(PlayerId sender, DataKey key, MultiplayerCarSaleAckPayload ack) =>
        CarSaleTransactionKey.OrDefault(ack.transactionId, key.C, sender.Number, ack.salePrice);

    private void TryFinalizePendingCarSaleFromAck(PendingCarSale sale, CarSaleTransactionKey answered, bool buyerDebited)
    {
        var decision = CarSaleTransactionProtocol.EvaluateSellerSuccessAck(
            sale.TransactionKey,
            answered,
            pendingFinalized: false,
            sale.ListingRevision == Listing?.CarSaleListingRevision.Value,
            buyerDebited
        );
        if (!decision.AcceptSuccessAck)
        {
            LogCarSaleFailedFromPending(sale, "seller_ack", decision.Reason);
            return;
        }

        if (!IsPendingSaleStillCurrent(sale))
        {
            LogCarSaleFailedFromPending(sale, "seller_finalization", "purchase acknowledgement stale");
            ClearActiveCarForSale("purchase acknowledgement stale");
            return;
        }

        if (!MultiplayerCarSaleCurrencyTransfer.ShouldCreditSellerAtCommit(true, alreadyCredited: false, sale.SalePrice, out string? reason))
            LogCarSaleFailedFromPending(sale, "seller_finalization", reason);
        else
            HandOver(sale);
    }

    private bool IsPendingSaleStillCurrent(PendingCarSale sale) => IsOnFoot && IsListed && Car == sale.SoldCar;

    private void HandOver(PendingCarSale sale)
    {
        if (MultiplayerCarSaleInventoryMutation.FaultOf(sale.SoldVehicle, _saves) is { } fault)
        {
            LogCarSaleFailedFromPending(sale, "seller_finalization", fault);
            return;
        }

        var progress = _saves.GetDataHandler<ProgressDataHandler>();
        var (car, copy) = (progress.GetSelectedCarName(), progress.GetSelectedCarInstanceId());
        var (pose, livery) = (sale.SoldCar.Transform.Pose, LiveryOf(sale.SoldCar));
        progress.SelectCar(sale.FallbackSelection.SelectedCarName!, sale.FallbackSelection.SelectedCarInstanceId);
        try
        {
            _cars.TryReplaceActiveCarFromCurrentSelectionAt(sale.Fallback, FindPlace(pose));
        }
        catch (Exception exception)
        {
            // Nothing has been taken from him yet. The buyer's next answer tries again.
            progress.SelectCar(car, copy);
            _log.Error(exception, "The seller's next car could not be put beside the sold one");
            LogCarSaleFailedFromPending(sale, "seller_finalization", "failed to spawn seller fallback");
            return;
        }

        _open.Finish(sale.SoldVehicle, livery, sale.SalePrice);
        string buyer = _players.Find(sale.Buyer)?.Nickname ?? "";
        LevelManager.Instance.UI.Alive?.Notification.Show(_strings.Get("SALE_SOLD", buyer, NumberFormatter.Format(sale.SalePrice)), true);
        ClearActiveCarForSale("sold");
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildFinalizedEvent(ContextOf(sale)));
    }

    private static string? LiveryOf(VehicleController car) => car.Object.Get<LiveryTarget>()?.GetResolvedPersistentProjectId();

    private Pose FindPlace(Pose soldCar)
    {
        const float separation = SellerRules.SELLER_FALLBACK_MINIMUM_VEHICLE_SEPARATION;
        var offsets = SellerRules.CreateSellerFallbackCandidateOffsets(soldCar.Rotation, separation);
        return SellerRules.ResolveFallbackSpawn(soldCar, offsets, separation, IsTaken);

        // The car itself is in the way until it goes.
        bool IsTaken(Vector3 place) => !_places.IsFree(soldCar.Position, place, CarEnterExitCore.ExitMask, leastDistance: separation);
    }
}
