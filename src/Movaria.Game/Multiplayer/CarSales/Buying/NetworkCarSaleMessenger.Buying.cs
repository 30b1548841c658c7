using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Progress;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.CarSales.Buying;

// Pays and takes the car in within one call: money and car are in one write. The seller hears of it after that write, for
// he gives his car away then, and a crash must not leave him without money or the buyer without car.
internal sealed partial class NetworkCarSaleMessenger
{
    private const int BuyerCachedSuccessAckMaxEntries = 32;
    private const float BuyerCachedSuccessAckTtlSeconds = 300,
        LongestWay = 15;

    /// <summary>What is being bought or has been. A payload that comes again is only answered again.</summary>
    private readonly HashSet<string> _importedTransactionIds = [];

    /// <summary>All that was bought in this session, by transaction.</summary>
    private readonly Dictionary<string, Purchase> _committedPurchases = [];

    /// <summary>Bought, but not yet on this player's disk: with the latest delivery, which the answer will name.</summary>
    private readonly Dictionary<string, Arrival> _unconfirmed = [];

    /// <summary>When the latest of them were answered, in real seconds.</summary>
    private readonly Dictionary<string, double> _answeredAt = [];

    private static GameEconomyManager Economy => GameEconomyManager.Instance;

    private void Buy(Arrival arrival, Wanted wanted)
    {
        using var _ = wanted;
        _wanted = null;
        var seen = _world.FindAll<RemoteCar>().FirstOrDefault(car => car.Shared == wanted.Offer.Car);
        if (FaultOf(wanted, seen) is { } fault)
        {
            Refuse(arrival, fault);
            return;
        }

        int price = arrival.Sale.SalePrice;
        bool isPaid = TryReserveBuyerSoftCurrencyBeforeImport(price, out string? reason);
        if (!BuyerRules.ShouldAttemptBuyerImportAfterPayment(payloadValid: true, price, isPaid))
        {
            Refuse(arrival, reason!);
            return;
        }

        var bought = _import.Import(arrival.Payload);
        bool isReplaced =
            BuyerRules.ShouldPersistImportedBuyerSelection(bought.success, wanted.Intent)
            && PutIntoPlay(bought.instanceData!, arrival, seen!, wanted.Car!);
        var decision = CarSaleTransactionProtocol.EvaluateBuyerPayload(
            payloadValid: true,
            arrival.Sale,
            transactionReserved: true,
            paymentAttempted: true,
            paymentReserved: true,
            importAttempted: true,
            bought.success,
            replacementRequested: wanted.Drives,
            isReplaced
        );
        if (decision.RefundBuyer)
        {
            Economy.AddMoney(price);
            if (bought.success)
                _import.Undo(bought.instanceData!);
            Refuse(arrival, bought.error ?? "buyer active car replacement failed");
            return;
        }

        _import.Keep(bought.instanceData!);
        _saves.GetDataHandler<ProgressDataHandler>().CountTradedCar();
        _unconfirmed[arrival.Sale.TransactionId!] = arrival;
        _saves.SaveData(() => Confirm(arrival.Sale, bought.instanceData!.instanceId));
        if (!wanted.Drives)
            LevelManager.Instance.UI.Alive?.Notification.Show(_strings.Get("SALE_IN_GARAGE"), true);
    }

    private bool TryReserveBuyerSoftCurrencyBeforeImport(int price, out string? reason)
    {
        bool isPaid = MultiplayerCarSaleCurrencyTransfer.ShouldDebitBuyerAtCommit(true, true, Economy.GetMoney(), price, out reason);
        if (isPaid)
            Economy.RemoveMoney(price);
        else
            _messenger.Publish(Topics.UI.SHOW_NOT_ENOUGH_MONEY_POPUP, CurrencyType.Soft);
        return isPaid;
    }

    /// <summary>What would keep the car from being driven, as long as nothing has been paid.</summary>
    private string? FaultOf(Wanted wanted, RemoteCar? seen) =>
        !wanted.Drives ? null
        : wanted.Car is null ? "The car can't be made."
        : seen is null ? "The car isn't there any more."
        : _players.LocalPlayer is not { State: MPPlayerState.Character } ? "buyer is not on foot"
        : null;

    private bool PutIntoPlay(OwnedCarInstanceData bought, Arrival arrival, RemoteCar seen, PreparedCar made)
    {
        var progress = _saves.GetDataHandler<ProgressDataHandler>();
        var (car, copy) = (progress.GetSelectedCarName(), progress.GetSelectedCarInstanceId());
        progress.SetSelectedCarName(bought.baseCarId);
        progress.SetSelectedCarInstanceId(bought.instanceId);
        try
        {
            _cars.TryReplaceActiveCarFromCurrentSelectionAt(made, PlaceOf(arrival.Payload, seen.Transform.Pose));
            seen.IsTakenOver = true;
            return true;
        }
        catch (Exception exception)
        {
            _log.Error(exception, "The bought car could not be put into play; its price is given back");
            progress.SetSelectedCarName(car);
            progress.SetSelectedCarInstanceId(copy);
            return false;
        }
    }

    /// <summary>Where the seller says that it stands, if that is where it is seen.</summary>
    private static Pose PlaceOf(MultiplayerVehiclePurchasePayload payload, Pose seen) =>
        TryGetListedSpawnTransform(payload, out var listed) && Vector3.Distance(listed.Position, seen.Position) < LongestWay
            ? seen with
            {
                Position = listed.Position,
            }
            : seen;

    /// <returns>Whether the payload tells where the car stands.</returns>
    internal static bool TryGetListedSpawnTransform(MultiplayerVehiclePurchasePayload? payload, out Pose pose)
    {
        bool isTold = payload is { hasListedWorldTransform: true };
        pose = isTold ? payload!.ListedPose : Pose.Origin;
        return isTold;
    }

    private void TakeDuplicate(Arrival arrival)
    {
        // The first one waits for the buyer's next car to be made. The answer names the latest delivery.
        if (arrival.Sale == _arrival?.Sale)
            _arrival = _arrival with { Nonce = arrival.Nonce };
        else if (_unconfirmed.TryGetValue(arrival.Sale.TransactionId!, out var bought) && bought.Sale == arrival.Sale)
        {
            _unconfirmed[arrival.Sale.TransactionId!] = arrival;
            // The disk may have refused the first write.
            _saves.SaveData();
        }
        else
            AnswerAgain(arrival);
    }

    private void AnswerAgain(Arrival arrival)
    {
        string id = arrival.Sale.TransactionId!;
        var known = _committedPurchases.GetValueOrDefault(id);
        bool isCached = _answeredAt.TryGetValue(id, out double answeredAt),
            isFresh =
                CarSaleTransactionProtocol
                    .EvaluateBuyerCachedSuccessAck(isCached, known.Sale == arrival.Sale, _clock.RealNow, answeredAt, BuyerCachedSuccessAckTtlSeconds)
                    .SendSuccessAck;
        if (BuyerRules.ShouldResendSuccessAckForDuplicatePayload(transactionReserved: false, arrival.Sale, known.Sale, isFresh))
            Replay("cached");
        else if (known.IsMetAgainBy(arrival))
            Replay("reconstructed");
        else
            SendFailureAck(arrival, CarSaleTransactionProtocol.EvaluateBuyerPayload(true, arrival.Sale, transactionReserved: false).Reason);

        void Replay(string source)
        {
            CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildAckReplayedEvent(ContextOf(arrival), source));
            Send(arrival, known.Ack!, source);
        }
    }

    private void Confirm(CarSaleTransactionKey sale, string instanceId)
    {
        // He may be in another room by now.
        if (_unconfirmed.Remove(sale.TransactionId!, out var arrival))
            SendSuccessAck(arrival, instanceId);
    }

    private void SendSuccessAck(Arrival arrival, string instanceId)
    {
        var ack = new MultiplayerCarSaleAckPayload
        {
            transactionId = arrival.Sale.TransactionId!,
            success = true,
            buyerPlayerId = arrival.Sale.BuyerPlayerId,
            salePrice = arrival.Sale.SalePrice,
            buyerDebitedSoftCurrency = true,
            importedBuyerInstanceId = instanceId,
        };
        _committedPurchases[ack.transactionId] = new(arrival.Sale, ack);
        if (BuyerRules.SelectBuyerCachedAckEviction(_answeredAt, BuyerCachedSuccessAckMaxEntries) is { } oldest)
            _answeredAt.Remove(oldest);
        _answeredAt[ack.transactionId] = _clock.RealNow;
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildBuyerCommitSuccessEvent(ContextOf(arrival)));
        Send(arrival, ack, "fresh");
    }

    /// <summary>Nothing has changed here, so the seller may try the same once more.</summary>
    private void Refuse(Arrival arrival, string error)
    {
        _importedTransactionIds.Remove(arrival.Sale.TransactionId!);
        SendFailureAck(arrival, error);
    }

    private void SendFailureAck(Arrival arrival, string error)
    {
        _log.Info($"A car from {arrival.Seller} was not bought: {error}");
        var ack = new MultiplayerCarSaleAckPayload
        {
            transactionId = arrival.Sale.TransactionId!,
            buyerPlayerId = arrival.Sale.BuyerPlayerId,
            salePrice = arrival.Sale.SalePrice,
            error = error,
        };
        Send(arrival, ack, "failure");
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildFailedEvent(ContextOf(arrival), "buyer_ack", error));
    }

    private void Send(Arrival arrival, MultiplayerCarSaleAckPayload ack, string source)
    {
        _session.Transfers.Send(
            arrival.Seller,
            SellerRules.CreatePurchaseAckReliableKey(arrival.Seller, arrival.Nonce),
            ack.Serialize(),
            isUrgent: true
        );
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildAckSentEvent(ContextOf(arrival), source, ack.success, ack.error));
    }

    private CarSaleAnalytics.Context ContextOf(Arrival arrival) =>
        CarSaleAnalytics.Context.Of(arrival.Sale) with
        {
            CarId = arrival.Payload.baseCarId,
            IsCustom = arrival.Payload.sourceKind == "custom",
            RoomId = _session.RoomName,
        };

    private readonly record struct Purchase(CarSaleTransactionKey Sale, MultiplayerCarSaleAckPayload? Ack)
    {
        public bool IsMetAgainBy(Arrival arrival) =>
            BuyerRules.ShouldReconstructSuccessAckForCommittedDuplicatePayload(
                transactionReserved: false,
                arrival.Sale,
                Sale,
                Ack is { buyerDebitedSoftCurrency: true },
                Ack?.importedBuyerInstanceId
            );
    }
}
