using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Buying;

/// <summary>
/// The buyer's side of a sale: asks for a car, and pays for the one that comes. It pays only for what it has asked for, at the
/// price that the player has seen.
/// </summary>
internal sealed partial class NetworkCarSaleMessenger
{
    /// <summary>So long a car may take to come. One that is already arriving may take longer, but not without end.</summary>
    private const float RequestSeconds = 20,
        LongestArrival = 60;

    /// <summary>The most that the room carries at once.</summary>
    private const int LongestMessage = CarAppearance.LongestMessage * 2;

    private readonly NetworkPlayerSpawner _players;
    private readonly ActiveCarReplacement _cars;
    private readonly MultiplayerVehiclePurchaseImportAdapter _import;
    private readonly PersistentDataManager _saves;
    private readonly World _world;
    private readonly Messenger _messenger;
    private readonly Strings _strings;
    private readonly Clock _clock;
    private readonly Log _log;
    private NetSession _session = null!;
    private Wanted? _wanted;
    private Arrival? _arrival;

    public NetworkCarSaleMessenger(
        NetworkSessionManager sessions,
        NetworkPlayerSpawner players,
        ActiveCarReplacement cars,
        MultiplayerVehiclePurchaseImportAdapter import,
        PersistentDataManager saves,
        World world,
        Messenger messenger,
        Strings strings,
        Clock clock,
        Log log
    )
    {
        (_players, _cars, _import, _saves, _world, _messenger) = (players, cars, import, saves, world, messenger);
        (_strings, _clock, _log) = (strings, clock, log);
        sessions.Joined += Begin;
    }

    /// <summary>Asks the seller for his car. Whether it comes shows when it comes.</summary>
    /// <param name="offer">What the player has seen; if the listing has changed since, nothing is asked.</param>
    /// <param name="intent">One of <see cref="MultiplayerCarSalePurchaseIntent"/>.</param>
    public bool RequestBuyActiveCar(SaleOffer offer, string intent)
    {
        if (!offer.IsCurrent)
            return false;

        intent = MultiplayerCarSalePurchaseIntent.Normalize(intent);
        ForgetWanted();
        _wanted = new Wanted(offer, intent, _clock.RealNow) { Since = _clock.RealNow };
        _wanted.Make(_cars).Forget();
        offer.Listing.Send(Session.Objects.To.Owner, new BuyRequest(offer.Revision, intent));
        return true;
    }

    /// <summary>Once a frame in a session.</summary>
    public void Update()
    {
        if (_wanted is not { } wanted)
            return;

        if (_arrival is { } arrival && wanted.IsReady)
        {
            _arrival = null;
            Buy(arrival, wanted);
        }
        else if (_clock.RealNow - wanted.AskedAt > LongestArrival)
            ForgetWanted();
        else if (_arrival is null && IsArriving(wanted.Offer.Listing.Owner))
            wanted.Since = _clock.RealNow;
        else if (_clock.RealNow - wanted.Since > RequestSeconds)
            ForgetWanted();
    }

    private void Begin(NetSession session)
    {
        _session = session;
        ForgetWanted();
        _importedTransactionIds.Clear();
        _committedPurchases.Clear();
        _unconfirmed.Clear();
        _answeredAt.Clear();
        session.Transfers.Accept(SellerRules.CarTrading, LongestMessage);
        session.Transfers.Received += TakePayload;
        session.PlayerLeft += (player, _) =>
        {
            // His number will be another's one day.
            if (_wanted?.Offer.Listing.Owner == player.Id)
                ForgetWanted();
        };
    }

    private void ForgetWanted()
    {
        _wanted?.Dispose();
        if (_arrival is { } arrival)
            _importedTransactionIds.Remove(arrival.Sale.TransactionId!);
        (_wanted, _arrival) = (null, null);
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

    // Who sends it is what the session says, whatever stands in the message.
    private void TakePayload(PlayerId sender, DataKey key, byte[] message)
    {
        if (
            !SellerRules.IsPurchasePayloadReliableKey(key)
            || !BuyerRules.ShouldHandleReliablePurchasePayload(
                isLocalReceiver: _players.LocalPlayer is not null,
                _session.State == SessionState.Joined
            )
            || !MultiplayerVehiclePurchasePayload.TryDeserialize(message, out var payload, out _)
            || !CarSaleTransactionKey.TryCreate(
                payload!.transactionId,
                sender.Number,
                _session.LocalPlayer.Number,
                payload.salePrice,
                out var sale,
                out _
            )
        )
            return;

        var arrival = new Arrival(sender, key.D, sale, payload);
        if (payload.IsQuestion)
            AnswerQuestion(arrival);
        else if (!BuyerRules.TryReserveTransaction(_importedTransactionIds, sale.TransactionId))
            TakeDuplicate(arrival);
        else if (_wanted is { } wanted && _arrival is null && wanted.IsMetBy(arrival))
            _arrival = arrival;
        else
            Refuse(arrival, "Nobody has asked for this car at this price.");
        Update();
    }

    /// <summary>What the player has asked for.</summary>
    private sealed record Wanted(SaleOffer Offer, string Intent, double AskedAt) : IDisposable
    {
        private bool _isForgotten;

        public required double Since { get; set; }

        public bool Drives => BuyerRules.ShouldReplaceBuyerActiveCarAfterImport(Intent);

        public bool IsReady { get; private set; }

        /// <summary>Ready to take the place of the player's car.</summary>
        public PreparedCar? Car { get; private set; }

        /// <summary>It must be there when the car comes: then everything happens within one frame.</summary>
        public async Task Make(ActiveCarReplacement cars)
        {
            try
            {
                Car = Drives ? await cars.Prepare(Offer.Variation) : null;
            }
            finally
            {
                IsReady = true;
                if (_isForgotten)
                    Car?.Dispose();
            }
        }

        public bool IsMetBy(Arrival arrival) =>
            arrival.Seller == Offer.Listing.Owner
            && arrival.Sale.SalePrice == Offer.Price
            && arrival.Payload.lockedVariationId == Offer.Variation
            && arrival.Payload.buyerPostPurchaseIntent == Intent;

        public void Dispose()
        {
            _isForgotten = true;
            Car?.Dispose();
        }
    }

    /// <param name="Nonce">Of this delivery; the answer names it.</param>
    private sealed record Arrival(PlayerId Seller, int Nonce, CarSaleTransactionKey Sale, MultiplayerVehiclePurchasePayload Payload);
}
