using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.Players;
using Movaria.Session;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Selling;

// Answers whoever wants to buy: with the car, or not at all.
internal sealed partial class CarSeller
{
    private int _carSalePayloadNonce;
    private bool _isPreparing;

    private PendingCarSale? Pending
    {
        get;
        set
        {
            if (field?.Fallback != value?.Fallback)
                field?.Fallback.Dispose();
            field = value;
        }
    }

    private async Task Answer(PlayerId buyer, BuyRequest request)
    {
        if (!MaySell(buyer, request))
            return;

        var (sold, listing) = (Car!, Listing!);
        if (!TryPlanSoldVehicleForSale(sold, out var identity, out var next, out string? fault))
        {
            _log.NoteSale($"buy request from {buyer} refused: {fault}");
            return;
        }

        // The buyer may be gone by the time the next car is made.
        var sale = new OpenSale
        {
            Car = identity,
            Livery = LiveryOf(sold),
            Price = listing.ActiveCarSalePrice.Value,
            Buyer = OpenSales.IdOf(_players.Find(buyer)!),
        };
        if (_open.IsAnswerDueFrom(sale.Buyer))
        {
            _log.NoteSale($"buy request from {buyer} refused: he hasn't answered for an earlier car");
            return;
        }

        string transaction = $"mp-sale-{_session!.LocalPlayer.Number}-{buyer.Number}-{request.ListingRevision}-{Guid.NewGuid():N}";
        PreparedCar? fallback = null;
        bool isNoted = false;
        _isPreparing = true;
        try
        {
            fallback = await _cars.Prepare(VariationOf(next));
            isNoted = await _open.Note(transaction, sale);
        }
        catch (Exception exception)
        {
            _log.Error(exception, $"The seller's next car, {next.SelectedCarName}, can't be made: nothing is sold");
        }
        finally
        {
            _isPreparing = false;
        }

        if (fallback is null)
            return;

        try
        {
            if (!isNoted)
                _log.NoteSale($"buy request from {buyer} refused: the disk doesn't take the note of the sale");
            else if (MaySell(buyer, request) && Car == sold)
                Send(buyer, request, transaction, listing, identity, next, fallback);
        }
        catch (Exception exception)
        {
            _log.Error(exception, "The sold car can't be sent to its buyer");
            var context = ContextOf(listing) with { BuyerPlayerId = $"{buyer.Number}" };
            CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildFailedEvent(context, "seller_payload_send", exception.Message));
        }

        if (Pending?.Fallback == fallback)
            return;

        fallback.Dispose();
        _open.Drop(transaction);
    }

    private bool TryPlanSoldVehicleForSale(
        VehicleController car,
        out MultiplayerCarSaleVehicleIdentity sold,
        out MultiplayerCarSaleFallbackSelection next,
        out string? reason
    )
    {
        var (cars, copies) = (_saves.GetData<InventoryData>().CarParts.Keys, _saves.GetData<OwnedCarInstancesData>().Instances.Values);
        sold = Identify(car);
        next = _open.ChooseNextCar(sold);
        reason =
            !MultiplayerCarSaleTransferPlanner.IsIdentifiedOwnedVehicle(sold) ? "sold vehicle identity is unavailable"
            : MultiplayerCarSaleTransferPlanner.CountOwnedVehicleIdentities(cars, copies) < 2 ? "seller must own more than one vehicle identity"
            // The buyer pays before the car is taken out of the records, so it has to be in them.
            : next.Reason ?? MultiplayerCarSaleInventoryMutation.FaultOf(sold, _saves) ?? (ReservationOf(car) is null ? null : PromisedReason);
        return reason is null;
    }

    private bool MaySell(PlayerId buyer, BuyRequest request)
    {
        var listing = Listing;
        var player = _players.Find(buyer);
        bool isAllowed = SellerRules.ShouldAllowBuyRequestForIntent(
            new()
            {
                ActiveListing = listing is { ActiveCarForSale.Value: true },
                RequestedRevision = request.ListingRevision,
                CurrentRevision = listing?.CarSaleListingRevision.Value ?? 0,
                SellerOnFoot = IsOnFoot,
                BuyerIsSeller = player is { IsMine: true },
                ListedCarIsSellerActiveCar = Car is not null && listing?.ListedCarForSale.Value == Me?.Car.Value,
                BuyerResolved = player is not null,
                BuyerOnFoot = player is { State: MPPlayerState.Character },
                SalePrice = listing?.ActiveCarSalePrice.Value ?? 0,
                HasPendingSale = HasPendingSale || _isPreparing,
            },
            request.BuyerPostPurchaseIntent,
            out string? reason
        );
        if (!isAllowed)
            _log.NoteSale($"buy request from {buyer} refused: {reason}");
        return isAllowed;
    }

    private void Send(
        PlayerId buyer,
        BuyRequest request,
        string transaction,
        SaleListing listing,
        MultiplayerCarSaleVehicleIdentity identity,
        MultiplayerCarSaleFallbackSelection next,
        PreparedCar fallback
    )
    {
        int price = listing.ActiveCarSalePrice.Value;
        var built = Pack(buyer, request, transaction, price);
        var key = CarSaleTransactionKey.OrDefault(built.payload?.transactionId, listing.Owner.Number, buyer.Number, price);
        var decision = CarSaleTransactionProtocol.EvaluateSellerBuyRequest(built.success, key, HasPendingSale, Pending?.TransactionKey ?? default);
        if (!decision.StorePending)
        {
            _log.NoteSale($"buy request from {buyer} refused: {built.error ?? decision.Reason}");
            return;
        }

        byte[] bytes = built.payload!.Serialize();
        _carSalePayloadNonce = SellerRules.NextPurchasePayloadNonce(_carSalePayloadNonce);
        // It is noted before anything can come back.
        Pending = new PendingCarSale
        {
            TransactionKey = key,
            Buyer = buyer,
            ListingRevision = request.ListingRevision,
            SoldCar = Car!,
            SoldVehicle = identity,
            FallbackSelection = next,
            Fallback = fallback,
            PayloadBytes = bytes,
            CreatedAtSeconds = _clock.RealNow,
            LastSentAtSeconds = _clock.RealNow,
            PayloadNonce = _carSalePayloadNonce,
            Delivery = Deliver(buyer, _carSalePayloadNonce, bytes),
        };
        _log.NoteSale($"the car goes to {buyer} for {price}: {bytes.Length / 1024} kB");
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildPurchaseStartedEvent(ContextOf(Pending)));
    }

    private Session.Transfers.Transfer Deliver(PlayerId buyer, int nonce, byte[] bytes) =>
        _session!.Transfers.Send(buyer, SellerRules.CreatePurchasePayloadReliableKey(_session.LocalPlayer, nonce), bytes, isUrgent: true);

    private MultiplayerVehiclePurchasePayloadBuilder.Result Pack(PlayerId buyer, BuyRequest request, string transaction, int price)
    {
        var car = Car!.Object.GetRequired<OwnedVehicleInstanceContext>();
        return MultiplayerVehiclePurchasePayloadBuilder.Build(
            new()
            {
                activeVehicleRoot = car.Object,
                sellerPlayerId = $"{_session!.LocalPlayer.Number}",
                buyerPlayerId = buyer.Number,
                sellerDisplayName = Me!.Nickname,
                transactionId = transaction,
                offeredAtUnixSeconds = _time.UnixTimeSeconds,
                baseCarId = car.BaseCarId,
                lockedVariationId = car.VariationId,
                displayName = car.BaseCarId,
                salePrice = price,
                buyerPostPurchaseIntent = request.BuyerPostPurchaseIntent,
                tuningData = _saves.GetData<CarsTuningData>(),
                performanceData = _saves.GetData<CarsPerformanceData>(),
            }
        );
    }

    private string VariationOf(in MultiplayerCarSaleFallbackSelection next) =>
        _ownedCars.Resolve(next.SelectedCarName!, next.SelectedCarInstanceId).GetFactoryVariationKey()!;

    private CarSaleAnalytics.Context ContextOf(PendingCarSale sale) =>
        CarSaleAnalytics.Context.Of(sale.TransactionKey) with
        {
            CarId = sale.SoldVehicle.BaseCarId,
            IsCustom = sale.SoldVehicle.Kind == MultiplayerCarSaleVehicleKind.CustomInstance,
            ListingRevision = sale.ListingRevision,
            RoomId = _session?.RoomName,
        };

    private void LogCarSaleFailedFromPending(PendingCarSale sale, string stage, string? reason)
    {
        _log.NoteSale($"{stage}: {reason}");
        CarSaleAnalytics.SafeLog(CarSaleAnalytics.BuildFailedEvent(ContextOf(sale), stage, reason));
    }
}
