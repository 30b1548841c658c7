using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Online.Friends;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Transfers;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Buying;

/// <summary>
/// The buyer's side of a sale: asks for a car, pays for the one that comes, and tells its seller how it has ended. It pays only
/// for what it has asked for, at the price that the player has seen. How a purchase goes on is decided by
/// <see cref="CarSaleTransactionProtocol.EvaluateBuyer"/>.
/// </summary>
internal sealed class NetworkCarSaleMessenger
{
    /// <summary>How long the player waits for a car: without any sign of it, and in all.</summary>
    private const float RequestSeconds = 20,
        LongestArrival = 60;

    /// <summary>For so long the event log calls a repeated answer "cached", after that "reconstructed".</summary>
    private const float BuyerCachedSuccessAckTtlSeconds = 300;

    /// <summary>Metres between the place that the seller names and the one where the car is seen.</summary>
    private const float LongestWay = 15;

    /// <summary>The most that the room carries at once.</summary>
    private const int LongestMessage = CarAppearance.LongestMessage * 2;

    private readonly NetworkPlayerSpawner _players;
    private readonly ActiveCarReplacement _cars;
    private readonly MultiplayerVehiclePurchaseImportAdapter _import;
    private readonly CarRigs _rigs;
    private readonly OthersRequests _requests;
    private readonly PersistentDataManager _saves;
    private readonly World _world;
    private readonly Messenger _messenger;
    private readonly Strings _strings;
    private readonly Clock _clock;
    private readonly Log _log;

    /// <summary>The purchases in this room, by transaction. Earlier ones are in <see cref="CarSalesData.Purchases"/>.</summary>
    private readonly Dictionary<string, Purchase> _purchases = [];

    /// <summary>The one that the player waits for. It has no transaction until its car comes.</summary>
    private Purchase? _asked;

    private NetSession _session = null!;

    public NetworkCarSaleMessenger(
        NetworkSessionManager sessions,
        NetworkPlayerSpawner players,
        ActiveCarReplacement cars,
        MultiplayerVehiclePurchaseImportAdapter import,
        CarRigs rigs,
        OthersRequests requests,
        PersistentDataManager saves,
        World world,
        Messenger messenger,
        Strings strings,
        Clock clock,
        Log log
    )
    {
        (_players, _cars, _import, _saves, _world, _messenger) = (players, cars, import, saves, world, messenger);
        (_rigs, _requests, _strings, _clock, _log) = (rigs, requests, strings, clock, log);
        sessions.Joined += Begin;
    }

    /// <summary>Asks the seller for his car. Whether it comes shows when it comes.</summary>
    /// <param name="offer">What the player has seen; if the listing has changed since, nothing is asked.</param>
    /// <param name="intent">One of <see cref="MultiplayerCarSalePurchaseIntent"/>.</param>
    public bool RequestBuyActiveCar(SaleOffer offer, string intent)
    {
        if (!offer.IsCurrent)
            return false;

        _requests.Reset(_session.Find(offer.Listing.Owner)?.Key ?? "");
        intent = MultiplayerCarSalePurchaseIntent.Normalize(intent);
        Forget();
        _asked = new Purchase(offer, intent) { AskedAt = _clock.RealNow, HeardAt = _clock.RealNow };
        _asked.Make(_cars).Forget();
        offer.Listing.On<BuyRefusal>(
            (_, _) =>
            {
                if (_asked is { State: BuyerCarSaleState.None } asked && asked.Offer!.Listing == offer.Listing)
                    GiveUp();
            },
            Session.Objects.From.Owner
        );
        offer.Listing.Send(Session.Objects.To.Owner, new BuyRequest(offer.Revision, intent));
        return true;
    }

    /// <summary>Once a frame in a session.</summary>
    public void Update()
    {
        if (_asked is not { } asked)
            return;

        if (asked is { State: BuyerCarSaleState.PayloadReceived, IsReady: true })
            Buy(asked, asked.Delivery!);
        else if (asked.State == BuyerCarSaleState.None && IsArriving(asked.Offer!.Listing.Owner))
            asked.HeardAt = _clock.RealNow;

        if (_clock.RealNow - asked.HeardAt > RequestSeconds || _clock.RealNow - asked.AskedAt > LongestArrival)
            GiveUp();
    }

    private void Begin(NetSession session)
    {
        // A delivery ends with its room, and what has been bought is in the records. Only a purchase that the disk has
        // refused so far is still needed.
        foreach (var (transaction, purchase) in _purchases)
        {
            if (purchase.State != BuyerCarSaleState.VehicleImported)
                _purchases.Remove(transaction);
        }

        _session = session;
        session.Transfers.Accept(SellerRules.CarTrading, LongestMessage);
        session.Transfers.Received += TakePayload;
        session.PlayerLeft += (player, _) =>
        {
            // Somebody else may get his number.
            if (_asked?.Offer!.Listing.Owner == player.Id)
                GiveUp();
        };
        session.Closed += reason =>
        {
            if (reason == "")
                Forget();
            else
                GiveUp();
        };
    }

    /// <summary>No car has come, or it wasn't the one that was on offer. The player, who waits for it, is told.</summary>
    private void GiveUp()
    {
        if (_asked is null)
            return;

        Forget();
        TellOfFailure();
    }

    private void TellOfFailure() => LevelManager.Instance.UI.Alive?.Notification.Show(_strings.Get("SALE_OVER"), isPositive: false);

    private void Forget()
    {
        if (_asked is not { } asked)
            return;

        _asked = null;
        asked.Dispose();
        // The seller sends the car again. It must count as new then, because the player may have asked for it again.
        if (asked.Delivery is { } delivery)
            _purchases.Remove(delivery.Sale.TransactionId!);
    }

    private bool IsArriving(PlayerId seller)
    {
        foreach (var transfer in _session.Transfers.Incoming)
        {
            if (transfer.Other == seller && transfer.Key.A == SellerRules.CarTrading)
                return true;
        }

        return false;
    }

    // The session knows who has sent it. What the message says of its sender may be a lie.
    private void TakePayload(PlayerId sender, DataKey key, byte[] message)
    {
        if (
            !SellerRules.IsPurchasePayloadReliableKey(key)
            || !MultiplayerVehiclePurchasePayload.TryDeserialize(message, out var payload, out _)
            || new CarSaleTransactionKey(payload!.transactionId, sender.Number, _session.LocalPlayer.Number, payload.salePrice)
                is not { IsComplete: true } sale
        )
            return;

        var delivery = new Delivery(_session, sender, key.D, sale, payload);
        if (!_purchases.TryGetValue(payload.transactionId, out var purchase))
        {
            bool isBought = _saves.GetData<CarSalesData>().Purchases.Contains(payload.transactionId);
            purchase =
                isBought ? new Purchase { State = BuyerCarSaleState.SuccessAckSent }
                : _asked is { } asked && asked.IsMetBy(delivery) ? asked
                : new Purchase();
            purchase.Sale = sale;
            _purchases[payload.transactionId] = purchase;
        }

        bool isAwaited = purchase == _asked && purchase.State == BuyerCarSaleState.None;
        if (isAwaited)
            purchase.Delivery = delivery;
        Happened(purchase, isAwaited ? BuyerCarSaleEvent.PayloadCame : BuyerCarSaleEvent.SellerAsks, delivery);
    }

    private void Happened(Purchase purchase, BuyerCarSaleEvent what, Delivery asker)
    {
        purchase.State = CarSaleTransactionProtocol.EvaluateBuyer(purchase.State, what);
        // Tries again, since the disk may have refused the first write.
        if (purchase.State == BuyerCarSaleState.VehicleImported)
            _saves.SaveData();
        else if (purchase.State != BuyerCarSaleState.PayloadReceived)
            Answer(purchase, asker, isFirst: what == BuyerCarSaleEvent.RecordsWritten);
    }

    private void Buy(Purchase purchase, Delivery delivery)
    {
        using var _ = purchase;
        (_asked, purchase.Delivery) = (null, null);
        if (TryBuy(purchase, delivery) is { } fault)
        {
            purchase.Error = fault;
            Happened(purchase, BuyerCarSaleEvent.PurchaseFailed, delivery);
            // Who lacks the money has been told so.
            if (MultiplayerCarSaleCurrencyTransfer.CanBuyerAffordSale(GameEconomyManager.Instance.GetMoney(), delivery.Sale.SalePrice))
                TellOfFailure();
            return;
        }

        // The seller hears of it after the write, for he gives his car away then: a crash must not leave the buyer without it.
        Happened(purchase, BuyerCarSaleEvent.VehiclePaid, delivery);
        _saves.SaveData(() => Happened(purchase, BuyerCarSaleEvent.RecordsWritten, delivery));
        if (!purchase.Drives)
            LevelManager.Instance.UI.Alive?.Notification.Show(_strings.Get("SALE_IN_GARAGE"), true);
    }

    /// <summary>All within one call, so that money and car are in one write. The money goes last: nothing has to be given back.</summary>
    /// <returns>Why nothing was bought.</returns>
    private string? TryBuy(Purchase purchase, Delivery delivery)
    {
        var (economy, price) = (GameEconomyManager.Instance, delivery.Sale.SalePrice);
        var seen = _world.FindAll<RemoteCar>().FirstOrDefault(car => car.Shared == purchase.Offer!.Car);
        if (purchase.Drives)
        {
            if (purchase.Car is null)
                return "The car can't be made.";
            if (seen is null)
                return "The car isn't there any more.";
            if (_players.LocalPlayer is not { State: MPPlayerState.Character })
                return "buyer is not on foot";
        }

        if (!MultiplayerCarSaleCurrencyTransfer.ShouldDebitBuyerAtCommit(economy.GetMoney(), price, out string? reason))
        {
            _messenger.Publish(Topics.UI.SHOW_NOT_ENOUGH_MONEY_POPUP, CurrencyType.Soft);
            return reason;
        }

        var bought = _import.Import(delivery.Payload, CarSaleListingDisplayStatsResolver.Resolve(purchase.Offer!, _rigs), purchase.Offer);
        if (!bought.success)
            return bought.error;
        if (purchase.Drives && !PutIntoPlay(bought.instanceData!, delivery.Payload, seen!, purchase.Car!))
        {
            _import.Undo(bought.instanceData!);
            return "buyer active car replacement failed";
        }

        economy.RemoveMoney(price);
        _import.Keep(bought.instanceData!);
        _saves.GetDataHandler<ProgressDataHandler>().CountTradedCar();
        _saves.GetData<CarSalesData>().Purchases.Add(delivery.Sale.TransactionId!);
        _saves.SaveData<CarSalesData>();
        purchase.InstanceId = bought.instanceData!.instanceId;
        return null;
    }

    private bool PutIntoPlay(OwnedCarInstanceData bought, MultiplayerVehiclePurchasePayload payload, RemoteCar seen, PreparedCar made)
    {
        var progress = _saves.GetDataHandler<ProgressDataHandler>();
        var (car, copy) = (progress.GetSelectedCarName(), progress.GetSelectedCarInstanceId());
        progress.SelectCar(bought.baseCarId, bought.instanceId);
        try
        {
            _cars.TryReplaceActiveCarFromCurrentSelectionAt(made, PlaceOf(payload, seen.Transform.Pose));
            seen.IsTakenOver = true;
            return true;
        }
        catch (Exception exception)
        {
            _log.Error(exception, "The bought car could not be put into play: it isn't paid for");
            progress.SelectCar(car, copy);
            return false;
        }
    }

    /// <summary>The place that the seller names, unless the car is seen elsewhere.</summary>
    private static Pose PlaceOf(MultiplayerVehiclePurchasePayload payload, Pose seen) =>
        payload.hasListedWorldTransform && Vector3.Distance(payload.ListedPose.Position, seen.Position) < LongestWay
            ? seen with
            {
                Position = payload.ListedPose.Position,
            }
            : seen;

    /// <summary>
    /// Tells a seller how it has ended, as often as he asks. Only the very same sale is confirmed, but a question may come from
    /// another room, where the players have other numbers.
    /// </summary>
    private void Answer(Purchase purchase, Delivery to, bool isFirst)
    {
        bool isBought = purchase.State == BuyerCarSaleState.SuccessAckSent && (to.Payload.IsQuestion || to.Sale == purchase.Sale),
            isRecent = _clock.RealNow - purchase.AnsweredAt <= BuyerCachedSuccessAckTtlSeconds;
        string source =
            !isBought ? "failure"
            : isFirst ? "fresh"
            : isRecent ? "cached"
            : "reconstructed";
        var context = CarSaleAnalytics.Context.Of(to.Sale) with
        {
            CarId = to.Payload.baseCarId,
            IsCustom = to.Payload.sourceKind == "custom",
            RoomId = to.Session.RoomName,
        };
        var ack = new MultiplayerCarSaleAckPayload
        {
            transactionId = to.Sale.TransactionId!,
            success = isBought,
            buyerPlayerId = to.Sale.BuyerPlayerId,
            salePrice = to.Sale.SalePrice,
            buyerDebitedSoftCurrency = isBought,
            importedBuyerInstanceId = purchase.InstanceId,
            error = isBought ? "" : purchase.Error,
        };
        if (isFirst)
        {
            purchase.AnsweredAt = _clock.RealNow;
            CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildBuyerCommitSuccessEvent(context));
        }
        else if (isBought)
            CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildAckReplayedEvent(context, source));
        else
            _log.Info($"A car from {to.Seller} was not bought: {purchase.Error}");

        var key = SellerRules.CreatePurchaseAckReliableKey(to.Seller, to.Nonce);
        bool isSent = to.Session.Transfers.Send(to.Seller, key, ack.Serialize(), isUrgent: true).State != TransferState.Stopped;
        if (isSent)
            CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildAckSentEvent(context, source, isBought, ack.error));
        if (!isSent || !isBought)
        {
            string stage =
                isSent ? "buyer_ack"
                : isBought && !isFirst ? "buyer_ack_replay"
                : "buyer_ack_send";
            CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildFailedEvent(context, stage, isSent ? purchase.Error : "the seller has left"));
        }
    }
}
