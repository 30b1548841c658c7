using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Session.Transfers;

namespace Movaria.Game.Multiplayer.CarSales.Buying;

// What the seller is told, as often as he asks.
internal sealed partial class NetworkCarSaleMessenger
{
    private const int BuyerCachedSuccessAckMaxEntries = 32;
    private const float BuyerCachedSuccessAckTtlSeconds = 300;

    /// <summary>What is being bought or has been. A payload that comes again is only answered again.</summary>
    private readonly HashSet<string> _importedTransactionIds = [];

    /// <summary>All that was bought in this session, by transaction.</summary>
    private readonly Dictionary<string, Purchase> _committedPurchases = [];

    /// <summary>Bought, but not yet on this player's disk, in whatever session that was.</summary>
    private readonly HashSet<string> _unwritten = [];

    /// <summary>Those of this session, with the latest delivery, which the answer will name.</summary>
    private readonly Dictionary<string, Arrival> _unconfirmed = [];

    /// <summary>When the latest of them were answered, in real seconds.</summary>
    private readonly Dictionary<string, double> _answeredAt = [];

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

    /// <summary>The seller hasn't heard how a sale ended. As long as that isn't certain he gets no answer, and asks again.</summary>
    private void AnswerQuestion(Arrival arrival)
    {
        string id = arrival.Sale.TransactionId!;
        if (_unwritten.Contains(id))
            _saves.SaveData();
        else if (_saves.GetData<CarSalesData>().Purchases.Contains(id))
            Send(arrival, AckOf(arrival.Sale, instanceId: ""), "reconstructed");
        else if (_arrival?.Sale.TransactionId != id)
        {
            // He keeps the car now, so it must not be bought any more, even if it comes once more.
            _importedTransactionIds.Add(id);
            SendFailureAck(arrival, "It was never bought.");
        }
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
        _unwritten.Remove(sale.TransactionId!);
        // He may be in another room by now.
        if (_unconfirmed.Remove(sale.TransactionId!, out var arrival))
            SendSuccessAck(arrival, instanceId);
    }

    private void SendSuccessAck(Arrival arrival, string instanceId)
    {
        var ack = AckOf(arrival.Sale, instanceId);
        _committedPurchases[ack.transactionId] = new(arrival.Sale, ack);
        if (BuyerRules.SelectBuyerCachedAckEviction(_answeredAt, BuyerCachedSuccessAckMaxEntries) is { } oldest)
            _answeredAt.Remove(oldest);
        _answeredAt[ack.transactionId] = _clock.RealNow;
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildBuyerCommitSuccessEvent(ContextOf(arrival)));
        Send(arrival, ack, "fresh");
    }

    private static MultiplayerCarSaleAckPayload AckOf(in CarSaleTransactionKey sale, string instanceId) =>
        new()
        {
            transactionId = sale.TransactionId!,
            success = true,
            buyerPlayerId = sale.BuyerPlayerId,
            salePrice = sale.SalePrice,
            buyerDebitedSoftCurrency = true,
            importedBuyerInstanceId = instanceId,
        };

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
        if (Send(arrival, ack, "failure"))
            CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildFailedEvent(ContextOf(arrival), "buyer_ack", error));
    }

    /// <returns>False if the seller has left.</returns>
    private bool Send(Arrival arrival, MultiplayerCarSaleAckPayload ack, string source)
    {
        var transfer = _session.Transfers.Send(
            arrival.Seller,
            SellerRules.CreatePurchaseAckReliableKey(arrival.Seller, arrival.Nonce),
            ack.Serialize(),
            isUrgent: true
        );
        bool isSent = transfer.State != TransferState.Stopped;
        string stage = source is "cached" or "reconstructed" ? "buyer_ack_replay" : "buyer_ack_send";
        CarSaleAnalytics.SafeLog(
            isSent
                ? CarSaleAnalytics.BuildAckSentEvent(ContextOf(arrival), source, ack.success, ack.error)
                : CarSaleAnalytics.BuildFailedEvent(ContextOf(arrival), stage, "the seller has left")
        );
        return isSent;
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
