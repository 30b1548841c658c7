/*
 * Carries out a purchase once the car that the player asked for has arrived. Buy leads through it:
 * FaultOf looks for obstacles while no money has moved, TryReserveBuyerSoftCurrencyBeforeImport
 * takes the price, the import adds the car, and PutIntoPlay swaps it for the active one if the
 * buyer wants to drive it. From the payment on, a failure must give the price back and undo the
 * import before the seller is refused. Only a purchase that stands is recorded and saved, and
 * Confirm is handed to that save as its callback.
 */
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
    /// <summary>Metres between the place that the seller names and the one where the car is seen.</summary>
    private const float LongestWay = 15;

    private static GameEconomyManager Economy => GameEconomyManager.Instance;

    private void Buy(Arrival arrival, Wanted wanted)
    {
        // Disposes of the request on every way out, refusals included. The field is cleared first,
        // so that it doesn't go on pointing to a request that is being used up.
        using var _ = wanted;
        _wanted = null;
        // Null if no such car is in the world. That matters only to a buyer who drives off; a car
        // for the garage is bought without it.
        var seen = _world.FindAll<RemoteCar>().FirstOrDefault(car => car.Shared == wanted.Offer.Car);
        if (FaultOf(wanted, seen) is { } fault)
        {
            Refuse(arrival, fault);
            return;
        }

        int price = arrival.Sale.SalePrice;
        // If this is true, the price has already been taken, so each later failure has to pay it
        // back.
        bool isPaid = TryReserveBuyerSoftCurrencyBeforeImport(price, out string? reason);
        if (!BuyerRules.ShouldAttemptBuyerImportAfterPayment(payloadValid: true, price, isPaid))
        {
            Refuse(arrival, reason!);
            return;
        }

        var bought = _import.Import(arrival.Payload);
        // The swap runs only if the import rule allows it. FaultOf has made sure that seen and Car
        // are there for a buyer who drives.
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
        // With 12000 in hand and a price of 5000, the payment left 7000, and this brings it back
        // to 12000. An import that failed has nothing to undo.
        if (decision.RefundBuyer)
        {
            Economy.AddMoney(price);
            if (bought.success)
                _import.Undo(bought.instanceData!);
            // An import that succeeded brings no error of its own, so the text after it names the
            // failed swap.
            Refuse(arrival, bought.error ?? "buyer active car replacement failed");
            return;
        }

        // Comes only after the last point at which the import can still be undone.
        _import.Keep(bought.instanceData!);
        _saves.GetDataHandler<ProgressDataHandler>().CountTradedCar();
        _saves.GetData<CarSalesData>().Purchases.Add(arrival.Sale.TransactionId!);
        _saves.SaveData<CarSalesData>();
        _unwritten.Add(arrival.Sale.TransactionId!);
        _unconfirmed[arrival.Sale.TransactionId!] = arrival;
        _saves.SaveData(() => Confirm(arrival.Sale, bought.instanceData!.instanceId));
        if (!wanted.Drives)
            LevelManager.Instance.UI.Alive?.Notification.Show(_strings.Get("SALE_IN_GARAGE"), true);
    }

    /// <summary>
    /// Checks the balance and takes the price in one step. On false nothing is taken, the player
    /// has seen the popup, and reason goes to the seller.
    /// </summary>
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
        // Read before SelectCar overwrites them, for the way back in the catch block.
        var (car, copy) = (progress.GetSelectedCarName(), progress.GetSelectedCarInstanceId());
        progress.SelectCar(bought.baseCarId, bought.instanceId);
        try
        {
            // Works from the current selection, so the bought car must be selected first. Failure
            // shows only as an exception. A listed place 10 metres from the seen one is used, one
            // 15 metres away is not; the rest of the pose is the seen one either way.
            _cars.TryReplaceActiveCarFromCurrentSelectionAt(made, PlaceOf(arrival.Payload, seen.Transform.Pose));
            seen.IsTakenOver = true;
            return true;
        }
        catch (Exception exception)
        {
            _log.Error(exception, "The bought car could not be put into play; its price is given back");
            // Without this the selection would point to a car whose import Buy is about to undo.
            progress.SelectCar(car, copy);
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
        // On false the pose is only a filler and must not be used as a place.
        pose = isTold ? payload!.ListedPose : Pose.Origin;
        return isTold;
    }
}
