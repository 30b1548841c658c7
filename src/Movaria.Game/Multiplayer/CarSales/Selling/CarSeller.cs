using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Multiplayer.CarSales.Zones;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Online.Friends;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Selling;

/// <summary>
/// The seller's side of a sale. This part lists the player's car and keeps the listing true; the others answer buyers, send
/// again and hand over.
/// </summary>
internal sealed partial class CarSeller
{
    private const string PromisedReason = "its last buyer hasn't answered yet";

    private readonly NetworkPlayerSpawner _players;
    private readonly ActiveCarReplacement _cars;
    private readonly MultiplayerCarSaleZoneTracker _zones;
    private readonly PersistentDataManager _saves;
    private readonly OwnedCarInstanceResolver _ownedCars;
    private readonly InternetTime _time;
    private readonly OpenSales _open;
    private readonly CarRigs _rigs;
    private readonly PlayerVisit _places;
    private readonly Strings _strings;
    private readonly Clock _clock;
    private readonly Log _log;
    private NetSession? _session;
    private SaleListing? _answered;
    private (VehicleController Car, int Cars, int Copies, int Reservations, bool HasAnother) _owned;

    public CarSeller(
        NetworkSessionManager sessions,
        NetworkPlayerSpawner players,
        ActiveCarReplacement cars,
        MultiplayerCarSaleZoneTracker zones,
        PersistentDataManager saves,
        OwnedCarInstanceResolver ownedCars,
        InternetTime time,
        OpenSales open,
        CarRigs rigs,
        PlayerVisit places,
        Strings strings,
        Clock clock,
        Log log
    )
    {
        (_players, _cars, _zones, _saves, _ownedCars, _time) = (players, cars, zones, saves, ownedCars, time);
        (_open, _rigs, _places, _strings, _clock, _log) = (open, rigs, places, strings, clock, log);
        sessions.Joined += Begin;
        players.OnPlayerSpawned += player =>
        {
            // After the host has left, the same listing goes on in another room.
            if (!player.IsMine || Listing is not { } own || own == _answered)
                return;
            _answered = own;
            own.On<BuyRequest>((buyer, request) => Answer(buyer, request).Forget());
        };
    }

    /// <summary>The player's own; null outside of a session.</summary>
    public SaleListing? Listing => field is { IsAlive: true } ? field : field = Me is { } me ? _players.Share<SaleListing>(me) : null;

    public bool IsListed => Listing is { ActiveCarForSale.Value: true };

    /// <summary>A buyer may be paying at this moment: the car must stay where it is.</summary>
    public bool HasPendingSale => Pending is not null;

    private NetworkPlayer? Me => _players.LocalPlayer;

    private static VehicleController? Car => LevelManager.InstanceOrNull?.PlayerCar;

    private CarSaleEligibilityInput Facts =>
        new()
        {
            IsLocalOwner = true,
            IsSellerListed = IsListed,
            SellerActiveCar = Me?.Car.Value ?? default,
            ListedCar = Listing?.ListedCarForSale.Value ?? default,
            SellerState = Me?.State ?? default,
        };

    private bool IsOnFoot => Me is { State: MPPlayerState.Character };

    /// <summary>Offers the car beside which the player stands. The price has been checked by whoever asked for it.</summary>
    public bool TryListActiveCarForSale(int salePrice = 1)
    {
        if (salePrice < 1 || Listing is not { } listing)
            return false;

        if (!CanListActiveCar(Car, out string? reason))
        {
            _log.NoteSale($"not listed: {reason}");
            return false;
        }

        Pending = null;
        listing.Stats = CarSaleListingDisplayStatsResolver.Resolve(
            Car!.Object.GetRequired<CarPerformanceManager>().Rig,
            _rigs.Table,
            $"{CarsManager.Instance.GetCarRepo(Car.Design.Id)?.GetTractionType()}"
        );
        listing.ActiveCarForSale.Value = true;
        listing.ListedCarForSale.Value = Me!.Car.Value;
        listing.ActiveCarSalePrice.Value = salePrice;
        listing.CarSaleListingRevision.Value++;
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildListedEvent(ContextOf(listing)));
        return true;
    }

    /// <summary>Whether it may be offered now, by a player who stands beside it.</summary>
    public bool CanListActiveCar(VehicleController? activeCar, out string? reason)
    {
        reason =
            activeCar is null ? "active car argument is null"
            : !IsOnFoot ? $"seller must be on foot; state={Me?.State}"
            : IsBaseCarDailyReward(activeCar.Design.Id) ? "seller active car base id is a daily reward car"
            : ReservationOf(activeCar) is not null ? PromisedReason
            : null;
        return reason is null && CanPrepareActiveCarForSale(activeCar!, out reason);
    }

    /// <summary>The earlier sale by which somebody may have bought the car already; null if it is free.</summary>
    public OpenSale? ReservationOf(VehicleController car) =>
        _open.Reservations > 0 && Identify(car) is var known ? _open.ReservationOf(known.BaseCarId, known.InstanceId) : null;

    /// <summary>The catalogue's id of a car that may be offered.</summary>
    public bool TryResolveActiveSaleBaseCarId(out string baseCarId, out string? reason)
    {
        (baseCarId, reason) = (Car?.Design.Id ?? "", null);
        if (Car is not { } car)
            reason = "seller active car is unavailable";
        else if (!CanPrepareActiveCarForSale(car, out string? fault))
            reason = $"seller active car is not eligible to list for sale: {fault}";
        return reason is null;
    }

    /// <summary>Whether the car may be offered at all. Asked in each frame, so what is slow is asked last and remembered.</summary>
    public bool CanPrepareActiveCarForSale(VehicleController activeCar, out string? reason)
    {
        reason =
            activeCar != Car ? "active car argument is not seller.Car"
            : Me is not { IsAlive: true } me || me.Car.Value == ObjectId.None ? "active car network object is invalid"
            : activeCar.Object.Get<OwnedVehicleInstanceContext>() is null ? "active car is only lent"
            : !_zones.IsInSaleZone(activeCar.Object) ? "seller active car is not tracked in a sale zone"
            : !SellerHasFallbackAfterSale(activeCar) ? "seller has no fallback vehicle after sale"
            : null;
        return reason is null;
    }

    /// <summary>A present can't be turned into money.</summary>
    public static bool IsBaseCarDailyReward(string baseCarId) =>
        GameEconomyManager.InstanceOrNull?.GetCurrencyType(baseCarId) == CurrencyType.DailyRewardCar;

    public void ClearActiveCarForSale(string reason)
    {
        if (Listing is not { ActiveCarForSale.Value: true } listing)
            return;

        _log.NoteSale($"no longer listed: {reason}");

        listing.ActiveCarForSale.Value = false;
        listing.ListedCarForSale.Value = ObjectId.None;
        listing.ActiveCarSalePrice.Value = 0;
        listing.Stats = new(0, 0, 0, "");
        Pending = null;
        listing.CarSaleListingRevision.Value++;
    }

    /// <summary>Once a frame in a session.</summary>
    public void Update()
    {
        if (SceneLoaderManager.IsLoading)
            return;

        bool isSelling = HasPendingSale || _isPreparing;
        if (!isSelling)
            _open.Ask(_session!);
        if (!IsListed)
            return;

        if (MultiplayerCarSaleEligibility.ShouldClearListing(Facts))
            ClearActiveCarForSale(IsOnFoot ? "seller active car changed" : "seller entered active car");
        // Somebody may push the car out of the zone while its buyer is paying: then it is looked at again afterwards.
        else if (!HasPendingSale && !_zones.IsInSaleZone(Car?.Object))
            ClearActiveCarForSale(_zones.LeftBecause);
        else if (!isSelling && ReservationOf(Car!) is not null)
            ClearActiveCarForSale(PromisedReason);
        else
            TryAutoRetryPendingCarSalePayload();
    }

    private void Begin(NetSession session)
    {
        _session = session;
        Pending = null;
        _isPreparing = false;
        session.PlayerLeft += (player, _) =>
        {
            // His number will be another's one day.
            if (Pending?.Buyer == player.Id)
                Pending = null;
        };
        session.Transfers.Received += TakeAck;
    }

    private bool SellerHasFallbackAfterSale(VehicleController activeCar)
    {
        var (cars, copies) = (_saves.GetData<InventoryData>().CarParts, _saves.GetData<OwnedCarInstancesData>().Instances);
        int reservations = _open.Reservations;
        if ((activeCar, cars.Count, copies.Count, reservations) != (_owned.Car, _owned.Cars, _owned.Copies, _owned.Reservations))
            _owned = (activeCar, cars.Count, copies.Count, reservations, _open.ChooseNextCar(Identify(activeCar)).Success);
        return _owned.HasAnother;
    }

    private MultiplayerCarSaleVehicleIdentity Identify(VehicleController car) =>
        MultiplayerCarSaleTransferPlanner.IdentifySoldVehicle(
            _ownedCars.ResolveSelectedCar(),
            _saves.GetDataHandler<ProgressDataHandler>().GetSelectedCarName(),
            car.Object.Get<OwnedVehicleInstanceContext>()
        );

    private CarSaleAnalytics.Context ContextOf(SaleListing listing) =>
        new()
        {
            CarId = Car?.Design.Id,
            Price = listing.ActiveCarSalePrice.Value,
            IsCustom = Car?.Object.Get<OwnedVehicleInstanceContext>() is { IsCustomInstance: true },
            ListingRevision = listing.CarSaleListingRevision.Value,
            SellerPlayerId = $"{listing.Owner.Number}",
            RoomId = _session?.RoomName,
        };
}
