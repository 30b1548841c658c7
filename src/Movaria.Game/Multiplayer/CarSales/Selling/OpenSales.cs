using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Livery;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Transfers;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Selling;

/// <summary>
/// The seller's records of his sales. A car is noted on the disk before it goes out to its buyer, and the note goes with his
/// answer. If no answer comes (the connection breaks, or one of the two games ends), the seller's game asks the buyer's as
/// soon as both are in one room again: either he has paid, and the seller gets his money and gives the car away, or he
/// hasn't, and it stays. Until then the seller may drive the car, but not sell it.
/// </summary>
internal sealed class OpenSales
{
    /// <summary>
    /// A buyer who has lost the connection is usually back much sooner, and most of those who don't come back haven't paid.
    /// After that, the car may be sold to somebody else.
    /// </summary>
    private static readonly TimeSpan LongestReservation = TimeSpan.FromMinutes(10);

    /// <summary>In real seconds.</summary>
    private const float LongestWrite = 15,
        AskEvery = 10;

    private readonly PersistentDataManager _saves;
    private readonly OwnedCarInstanceResolver _ownedCars;
    private readonly NetworkPlayerSpawner _players;
    private readonly InternetTime _time;
    private readonly LiveryPersistence _liveries;
    private readonly Clock _clock;
    private Transfer? _question;
    private double _askAt;

    public OpenSales(
        PersistentDataManager saves,
        OwnedCarInstanceResolver ownedCars,
        NetworkPlayerSpawner players,
        InternetTime time,
        LiveryPersistence liveries,
        Messenger messenger,
        Clock clock
    )
    {
        (_saves, _ownedCars, _players, _time, _liveries, _clock) = (saves, ownedCars, players, time, liveries, clock);
        messenger.Subscribe(Topics.Level.MODE_ENTERED, mode =>
        {
            // No car is being driven there.
            if (mode == GameStateID.Garage)
                HandOverBoughtCars();
        });
    }

    /// <summary>How many sales keep their car from being sold to somebody else.</summary>
    public int Reservations
    {
        get
        {
            int count = 0;
            foreach (var sale in Sales.Values)
                count += IsReserved(sale) ? 1 : 0;
            return count;
        }
    }

    /// <summary>A buyer in this room gets a car, or is about to answer for one.</summary>
    public bool IsSelling => Current is not null;

    private OpenSale? Current
    {
        get
        {
            foreach (var sale in Sales.Values)
            {
                if (sale.State is SellerCarSaleState.PayloadPrepared or SellerCarSaleState.PendingAck)
                    return sale;
            }

            return null;
        }
    }

    private Dictionary<string, OpenSale> Sales => _saves.GetData<CarSalesData>().OpenSales;

    /// <summary>The id by which a player is known in every room. One who isn't signed in has only his name.</summary>
    public static string IdOf(NetworkPlayer player) => player.UserId is { Length: > 0 } id ? id : player.Nickname;

    /// <summary>Whether he has left a question about an earlier sale unanswered. Honest games answer at once.</summary>
    public bool IsAnswerDueFrom(string buyer)
    {
        foreach (var sale in Sales.Values)
        {
            if (!sale.IsBought && sale.Buyer == buyer)
                return true;
        }

        return false;
    }

    public bool IsSellingTo(PlayerId player) => Current is { } sale && IsBuyer(player, sale);

    /// <summary>Notes a car that is about to go out.</summary>
    /// <returns>False if the disk doesn't take the note: then the car must not go.</returns>
    public async Task<bool> Note(string transaction, OpenSale sale)
    {
        bool isWritten = false;
        (sale.State, sale.SentAt) = (SellerCarSaleState.PayloadPrepared, _time.UtcNow);
        Sales[transaction] = sale;
        _saves.SaveData<CarSalesData>();
        _saves.SaveData(() => isWritten = true);
        return await Wait.Until(() => isWritten, LongestWrite);
    }

    /// <returns>The sale's new state; null if this changes nothing.</returns>
    public SellerCarSaleState? Happened(string transaction, SellerCarSaleEvent what)
    {
        if (
            !Sales.TryGetValue(transaction, out var sale)
            || CarSaleTransactionProtocol.EvaluateSeller(sale.State, what) is var next && next == sale.State
        )
            return null;

        sale.State = next;
        if (next == SellerCarSaleState.FailureAckCleared)
            Sales.Remove(transaction);
        if (next is SellerCarSaleState.FailureAckCleared or SellerCarSaleState.Finalizing)
        {
            _saves.SaveData<CarSalesData>();
            _saves.SaveData();
        }

        return next;
    }

    public OpenSale? Find(string transaction) => Sales.GetValueOrDefault(transaction);

    public bool IsBuyer(PlayerId player, OpenSale sale) => _players.Find(player) is { } buyer && IsBuyer(buyer, sale);

    /// <summary>Which of the player's cars it is.</summary>
    public MultiplayerCarSaleVehicleIdentity Identify(VehicleController car) =>
        MultiplayerCarSaleTransferPlanner.IdentifySoldVehicle(
            _ownedCars.ResolveSelectedCar(),
            _saves.GetDataHandler<ProgressDataHandler>().GetSelectedCarName(),
            car.Object.Get<OwnedVehicleInstanceContext>()
        );

    /// <summary>The earlier sale by which somebody may have bought the car already; null if it is free.</summary>
    public OpenSale? ReservationOf(VehicleController car) =>
        Reservations > 0 && Identify(car) is var known ? ReservationOf(known.BaseCarId, known.InstanceId) : null;

    /// <summary>What the player drives after a sale: a car that is his for sure.</summary>
    public MultiplayerCarSaleFallbackSelection ChooseNextCar(in MultiplayerCarSaleVehicleIdentity sold) =>
        MultiplayerCarSaleTransferPlanner.ChooseFallback(
            sold,
            _saves.GetData<InventoryData>().CarParts.Keys.Where(car => ReservationOf(car, null) is null),
            _saves.GetData<OwnedCarInstancesData>().Instances.Values.Where(copy => ReservationOf(copy.baseCarId, copy.instanceId) is null),
            PriceOf
        );

    /// <summary>Takes the car out of the seller's records, if it is still there, and pays him. All of it is in one write.</summary>
    public void Finish(string transaction, MultiplayerCarSaleVehicleIdentity car, string? livery, int price)
    {
        if (MultiplayerCarSaleInventoryMutation.FaultOf(car, _saves) is null)
        {
            foreach (string project in MultiplayerCarSaleInventoryMutation.RemoveSoldVehicle(car, livery, _saves))
                _liveries.DeleteSaveAfterFlush(project);
        }

        Sales.Remove(transaction);
        // An earlier buyer may have paid as well. When he says so, the seller gets that money, too, but keeps all other cars.
        foreach (
            var sale in Sales.Values.Where(sale => MultiplayerCarSaleTransferPlanner.IsSoldVehicleCandidate(sale.Car, car.BaseCarId, car.InstanceId))
        )
            sale.Car = default;
        _saves.SaveData<CarSalesData>();
        _saves.GetDataHandler<ProgressDataHandler>().CountTradedCar();
        GameEconomyManager.Instance.AddMoney(price);
    }

    /// <summary>Once a frame: asks the buyers of cut-off sales who are here.</summary>
    public void Ask(NetSession session)
    {
        if (_clock.RealNow < _askAt || Sales.Count == 0)
            return;

        _askAt = _clock.RealNow + AskEvery;
        if (_question is { State: TransferState.Running })
            return;

        foreach (var (transaction, sale) in Sales)
        {
            if (sale.State != SellerCarSaleState.Aborted || _players.Players.FirstOrDefault(player => IsBuyer(player, sale)) is not { } buyer)
                continue;

            _question = session.Transfers.Send(
                buyer.Owner,
                SellerRules.CreatePurchasePayloadReliableKey(session.LocalPlayer, payloadNonce: 1),
                MultiplayerVehiclePurchasePayload.Question(transaction, sale.Price).Serialize(),
                isUrgent: true
            );
        }
    }

    private OpenSale? ReservationOf(string? car, string? instance)
    {
        foreach (var sale in Sales.Values)
        {
            if (IsReserved(sale) && MultiplayerCarSaleTransferPlanner.IsSoldVehicleCandidate(sale.Car, car, instance))
                return sale;
        }

        return null;
    }

    private bool IsReserved(OpenSale sale) => sale.IsBought || _time.UtcNow - sale.SentAt < LongestReservation;

    private static bool IsBuyer(NetworkPlayer player, OpenSale sale) => !player.IsMine && IdOf(player) == sale.Buyer;

    private static ItemPriceData? PriceOf(string car) =>
        GameEconomyManager.Instance.ItemPriceRepo is var prices && prices.HasItemPrice(car) ? prices.GetItemPrice(car) : null;

    private void HandOverBoughtCars()
    {
        foreach (var (transaction, sale) in Sales.Where(sale => sale.Value.IsBought).ToArray())
        {
            // The player may have sold his other cars since. He isn't left without a car.
            var next = ChooseNextCar(sale.Car);
            if (!next.Success && sale.Car != default)
                continue;

            var selected = _ownedCars.ResolveSelectedCar();
            if (MultiplayerCarSaleTransferPlanner.IsSoldVehicleCandidate(sale.Car, selected.baseCarId, selected.instanceId))
                _saves.GetDataHandler<ProgressDataHandler>().SelectCar(next.SelectedCarName!, next.SelectedCarInstanceId);

            Finish(transaction, sale.Car, sale.Livery, sale.Price);
        }
    }
}
