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

// Pays, takes the car in and answers, all within one call: money and car are in one write.
internal sealed partial class NetworkCarSaleMessenger
{
    private const float BuyerCachedSuccessAckTtlSeconds = 300,
        LongestWay = 15;

    /// <summary>All that was bought in this session, by transaction: a repeated message gets the same answer.</summary>
    private readonly Dictionary<string, Purchase> _purchases = [];

    private static GameEconomyManager Economy => GameEconomyManager.Instance;

    private void Buy(Arrival arrival, Wanted wanted)
    {
        using var _ = wanted;
        _wanted = null;
        var seen = _world.FindAll<RemoteCar>().FirstOrDefault(car => car.Shared == wanted.Offer.Car);
        if (FaultOf(wanted, seen) is { } fault)
        {
            SendFailureAck(arrival, fault);
            return;
        }

        var decision = Decide(paymentAttempted: false, paid: false);
        bool isPaid = MultiplayerCarSaleCurrencyTransfer.ShouldDebitBuyerAtCommit(
            true,
            true,
            Economy.GetMoney(),
            arrival.Sale.SalePrice,
            out string? reason
        );
        if (decision.ReservePayment && isPaid)
            Economy.RemoveMoney(arrival.Sale.SalePrice);
        else
            _messenger.Publish(Topics.UI.SHOW_NOT_ENOUGH_MONEY_POPUP, CurrencyType.Soft);
        decision = Decide(paymentAttempted: true, isPaid);
        if (!decision.ImportVehicle)
        {
            SendFailureAck(arrival, reason ?? decision.Reason);
            return;
        }

        var bought = _import.Import(arrival.Payload);
        bool isReplaced = bought.success && wanted.Drives && PutIntoPlay(bought.instanceData!, arrival, seen!, wanted.Car!);
        decision = CarSaleTransactionProtocol.EvaluateBuyerPayload(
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
            Economy.AddMoney(arrival.Sale.SalePrice);
            if (bought.success)
                _import.Undo(bought.instanceData!);
            SendFailureAck(arrival, bought.error ?? decision.Reason);
            return;
        }

        _import.Keep(bought.instanceData!);
        _saves.GetDataHandler<ProgressDataHandler>().CountTradedCar();
        _saves.SaveData();
        SendSuccessAck(arrival, bought.instanceData!.instanceId);
        if (!wanted.Drives)
            LevelManager.Instance.UI.Alive?.Notification.Show(_strings.Get("SALE_IN_GARAGE"), true);

        BuyerCarSaleDecision Decide(bool paymentAttempted, bool paid) =>
            CarSaleTransactionProtocol.EvaluateBuyerPayload(true, arrival.Sale, transactionReserved: true, paymentAttempted, paid);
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
        payload.hasListedWorldTransform && Vector3.Distance(payload.ListedPose.Position, seen.Position) < LongestWay
            ? seen with
            {
                Position = payload.ListedPose.Position,
            }
            : seen;

    private void AnswerAgain(Arrival arrival)
    {
        var known = _purchases[arrival.Sale.TransactionId!];
        bool isSame = known.Sale == arrival.Sale;
        if (!isSame)
        {
            SendFailureAck(arrival, CarSaleTransactionProtocol.EvaluateBuyerPayload(true, arrival.Sale, transactionReserved: false).Reason);
            return;
        }

        bool isFresh = CarSaleTransactionProtocol
            .EvaluateBuyerCachedSuccessAck(true, isSame, _clock.RealNow, known.At, BuyerCachedSuccessAckTtlSeconds)
            .SendSuccessAck;
        string source = isFresh ? "cached" : "reconstructed";
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildAckReplayedEvent(ContextOf(arrival), source));
        Send(arrival, known.Ack, source);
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
        _purchases[ack.transactionId] = new(arrival.Sale, ack, _clock.RealNow);
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildBuyerCommitSuccessEvent(ContextOf(arrival)));
        Send(arrival, ack, "fresh");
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

    private sealed record Purchase(CarSaleTransactionKey Sale, MultiplayerCarSaleAckPayload Ack, double At);
}
