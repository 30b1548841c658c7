using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Livery;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Game.Texts;
using Movaria.Session;
using Movaria.Session.Transfers;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Selling;

/// <summary>
/// Ends the sales that were cut off. A car is noted on the disk before it goes out to its buyer, and the note goes with his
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
    private readonly Strings _strings;
    private readonly Clock _clock;
    private readonly Log _log;
    private Transfer? _question;
    private double _askAt;

    public OpenSales(
        PersistentDataManager saves,
        OwnedCarInstanceResolver ownedCars,
        NetworkPlayerSpawner players,
        InternetTime time,
        LiveryPersistence liveries,
        Messenger messenger,
        Strings strings,
        Clock clock,
        Log log
    )
    {
        (_saves, _ownedCars, _players, _time) = (saves, ownedCars, players, time);
        (_liveries, _strings, _clock, _log) = (liveries, strings, clock, log);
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

    private Dictionary<string, OpenSale> Sales => _saves.GetData<CarSalesData>().OpenSales;

    /// <summary>By which a player is known in every room. Whoever isn't signed in has only his name.</summary>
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

    /// <summary>Notes a car that is about to go out.</summary>
    /// <returns>False if the disk doesn't take the note: then the car must not go.</returns>
    public async Task<bool> Note(string transaction, OpenSale sale)
    {
        bool isWritten = false;
        sale.SentAt = _time.UtcNow;
        Sales[transaction] = sale;
        _saves.SaveData<CarSalesData>();
        _saves.SaveData(() => isWritten = true);
        return await Wait.Until(() => isWritten, LongestWrite);
    }

    /// <summary>Nobody has bought the car in this transaction, and nobody will.</summary>
    public void Drop(string transaction)
    {
        if (!Sales.Remove(transaction))
            return;

        _saves.SaveData<CarSalesData>();
        _saves.SaveData();
    }

    /// <summary>The sale by which the car may belong to somebody else already.</summary>
    public OpenSale? ReservationOf(string? car, string? instance)
    {
        foreach (var sale in Sales.Values)
        {
            if (IsReserved(sale) && MultiplayerCarSaleTransferPlanner.IsSoldVehicleCandidate(sale.Car, car, instance))
                return sale;
        }

        return null;
    }

    /// <summary>What the player drives after a sale: a car that is his for sure.</summary>
    public MultiplayerCarSaleFallbackSelection ChooseNextCar(in MultiplayerCarSaleVehicleIdentity sold) =>
        MultiplayerCarSaleTransferPlanner.ChooseFallback(
            sold,
            _saves.GetData<InventoryData>().CarParts.Keys.Where(car => ReservationOf(car, null) is null),
            _saves.GetData<OwnedCarInstancesData>().Instances.Values.Where(copy => ReservationOf(copy.baseCarId, copy.instanceId) is null),
            PriceOf
        );

    /// <summary>Takes the car out of the seller's records and pays him. All of it is in one write.</summary>
    public void Finish(MultiplayerCarSaleVehicleIdentity car, string? livery, int price)
    {
        if (MultiplayerCarSaleInventoryMutation.FaultOf(car, _saves) is null)
        {
            foreach (string project in MultiplayerCarSaleInventoryMutation.RemoveSoldVehicle(car, livery, _saves))
                _liveries.DeleteSaveAfterFlush(project);
        }

        // It may have had another kit or livery when it went out to somebody else.
        foreach (
            var (transaction, _) in Sales
                .Where(sale => MultiplayerCarSaleTransferPlanner.IsSoldVehicleCandidate(sale.Value.Car, car.BaseCarId, car.InstanceId))
                .ToArray()
        )
            Sales.Remove(transaction);
        _saves.SaveData<CarSalesData>();
        _saves.GetDataHandler<ProgressDataHandler>().CountTradedCar();
        GameEconomyManager.Instance.AddMoney(price);
    }

    /// <summary>Once a frame, while no sale is going on.</summary>
    public void Ask(NetSession session)
    {
        if (_clock.RealNow < _askAt || Sales.Count == 0)
            return;

        _askAt = _clock.RealNow + AskEvery;
        if (_question is { State: TransferState.Running })
            return;

        foreach (var (transaction, sale) in Sales)
        {
            if (sale.IsBought || _players.Players.FirstOrDefault(player => IsBuyer(player, sale)) is not { } buyer)
                continue;

            _question = session.Transfers.Send(
                buyer.Owner,
                SellerRules.CreatePurchasePayloadReliableKey(session.LocalPlayer, payloadNonce: 1),
                MultiplayerVehiclePurchasePayload.Question(transaction, sale.Price).Serialize(),
                isUrgent: true
            );
        }
    }

    /// <summary>For the answer of a buyer for whom nobody waits any more.</summary>
    /// <returns>Whether it belongs to one of these sales.</returns>
    public bool TakeAnswer(PlayerId sender, MultiplayerCarSaleAckPayload answer)
    {
        // It comes from another player's game, so anything in it may be missing.
        if (
            answer.transactionId is null
            || !Sales.TryGetValue(answer.transactionId, out var sale)
            || sale.IsBought
            || sale.Price != answer.salePrice
            || _players.Find(sender) is not { } buyer
            || !IsBuyer(buyer, sale)
        )
            return false;

        _log.NoteSale($"{sender} has {(answer.success ? "" : "not ")}bought the car of {answer.transactionId}");
        if (!answer.success)
        {
            Drop(answer.transactionId);
            return true;
        }

        sale.IsBought = true;
        _saves.SaveData<CarSalesData>();
        _saves.SaveData();
        string news = _strings.Get("SALE_SOLD", buyer.Nickname, NumberFormatter.Format(sale.Price));
        LevelManager.Instance.UI.Alive?.Notification.Show(news, isPositive: true);
        LevelManager.Instance.UI.Alive?.Notification.Show(_strings.Get("SALE_ENDS_IN_GARAGE"), isPositive: true);
        return true;
    }

    private bool IsReserved(OpenSale sale) => sale.IsBought || _time.UtcNow - sale.SentAt < LongestReservation;

    private static bool IsBuyer(NetworkPlayer player, OpenSale sale) => !player.IsMine && IdOf(player) == sale.Buyer;

    private static ItemPriceData? PriceOf(string car) =>
        GameEconomyManager.Instance.ItemPriceRepo is var prices && prices.HasItemPrice(car) ? prices.GetItemPrice(car) : null;

    private void HandOverBoughtCars()
    {
        foreach (var sale in Sales.Values.Where(sale => sale.IsBought).ToArray())
        {
            // Nobody is left without a car. He may have sold the others since.
            var next = ChooseNextCar(sale.Car);
            if (!next.Success)
                continue;

            var selected = _ownedCars.ResolveSelectedCar();
            if (MultiplayerCarSaleTransferPlanner.IsSoldVehicleCandidate(sale.Car, selected.baseCarId, selected.instanceId))
                _saves.GetDataHandler<ProgressDataHandler>().SelectCar(next.SelectedCarName!, next.SelectedCarInstanceId);

            Finish(sale.Car, sale.Livery, sale.Price);
        }
    }
}
