/*
 * Offers the sell button over the player's own car and takes him from the press to a listing.
 * IsOffered decides whether the button shows; Press then rules out cars that can't be sold,
 * estimates a minimum price and opens the price popup. The popup calls List with the chosen price,
 * and List gets the player out of the car before the seller service lists it. OnStarted must have
 * found the car first, as everything before List depends on it.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Garage.Resale;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Multiplayer.CarSales.Popups;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Multiplayer.Nameplates;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.OnFoot;
using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>Over the player's own car, where cars are sold: asks for a price, and puts it on offer.</summary>
internal sealed class SellAction() : NameplateAction(NameplatePlace.Sell, Symbol.Cash)
{
    [Inject]
    private CarSeller _seller;

    [Inject]
    private OpenSales _sales;

    [Inject]
    private MultiplayerCarSaleCustomizationPriceCollector _prices;

    [Inject]
    private InitializationHandler _configuration;

    [Inject]
    private Strings _strings;

    /// <summary>
    /// Read through Alive each time, because the car can go while the button exists.
    /// </summary>
    private VehicleController? _car;

    public override bool IsForOwnCar => true;

    public override string Text => _strings.Get("SELL");

    public override bool IsOffered =>
        !CarSalePopup.IsModalOpen
        && _car.Alive is { } car
        && Nameplate.Player is { } me
        && MultiplayerCarSaleEligibility.CanShowSell(
            new()
            {
                IsSellerListed = _seller.IsListed,
                SellerActiveCar = me.Car.Value,
                SellerState = me.State,
                SellerCanBePlacedOnFoot = IsStanding(car),
                // A present is offered, too, so that the player learns why it can't be sold.
                SellerHasFallbackAfterSale = _seller.CanPrepareActiveCarForSale(car, out _),
            }
        );

    /// <summary>
    /// Goes from the base car's id to the daily reward check, then to a sale already under way, and
    /// only then to the price. The first obstacle ends it, either with a log line or with a popup
    /// that tells the player why.
    /// </summary>
    public override void Press()
    {
        if (_car.Alive is not { } car)
            return;

        if (!_seller.TryResolveActiveSaleBaseCarId(out string id, out string? reason))
        {
            Log.Warning($"CarFloatingUI: Cannot open seller price popup; {reason}");
            return;
        }

        if (CarSeller.IsBaseCarDailyReward(id))
        {
            UIManager.ShowPopup(PopupNames.OneButton, null, "WARNING_TITLE", "DAILY_REWARD_CAR_CANNOT_SELL", "OK_BUTTON");
            return;
        }

        // The car is already promised to a buyer; the text depends on whether he has bought it
        // yet.
        if (_sales.ReservationOf(car) is { } sale)
        {
            string news = sale.IsBought ? "SALE_ENDS_IN_GARAGE" : "SALE_PROMISED";
            UIManager.ShowPopup(PopupNames.OneButton, null, "WARNING_TITLE", news, "OK_BUTTON");
            return;
        }

        // Nothing is listed yet: List runs only once the popup has accepted a price. Without an
        // estimate no popup opens.
        if (Estimate(car) is { } estimate)
            World.Find<CarSaleDesk>()?.PricePopup.Open(estimate.CalculatedValue, estimate.MinimumPrice, List);
    }

    protected override void OnStarted() => _car = Object.GetRequired<VehicleController>();

    /// <summary>
    /// Asks the rule for getting out whether it would allow that at the present speed, with a limit
    /// of 1. It is asked as if the player sat inside, even if he stands beside the car.
    /// </summary>
    private static bool IsStanding(VehicleController car) =>
        CarEnterExitCore.Evaluate(new(CarOccupancyMode.InCar, car.Speed, MaxExitSpeed: 1, 0, 0, BypassDistanceCheck: true, default)).Action
        == CarEnterExitAction.ExitCar;

    /// <summary>
    /// Turns any failure in the price data into a warning and null, so a bad record costs the
    /// player only the popup.
    /// </summary>
    private MultiplayerCarSaleMinimumPriceEstimate? Estimate(VehicleController car)
    {
        try
        {
            return TryEstimate(car);
        }
        // What an old record says of the car may make no sense any more.
        catch (Exception exception)
        {
            Log.Warning($"CarFloatingUI: Cannot open seller price popup; price data unavailable for '{car.Design.Id}': {exception.Message}");
            return null;
        }
    }

    private MultiplayerCarSaleMinimumPriceEstimate? TryEstimate(VehicleController car)
    {
        var (economy, id) = (GameEconomyManager.Instance, car.Design.Id);
        var price = economy.GetPriceData(id);
        bool isKnown = MultiplayerCarSaleMinimumPriceEstimator.TryEstimateMinimumPrice(
            id,
            price.CurrencyType,
            price.Price,
            _prices.CollectPriceCandidates(id, car.Object.Get<OwnedVehicleInstanceContext>(), economy),
            _configuration.MultiplayerSaleMinPriceMultiplier,
            out var estimate
        );
        // Logged before the result is tested, so that a failed estimate leaves its figures in the
        // log too.
        MultiplayerCarSaleMinimumPriceEstimator.LogEstimate(estimate, Log);
        if (isKnown)
            return estimate;

        Log.Warning($"CarFloatingUI: Cannot open seller price popup; {estimate.Reason}");
        return null;
    }

    /// <summary>Puts the car on offer. If the player still sits in it, he gets out first.</summary>
    private void List(int price)
    {
        // The state is read again after the press because getting out can fail. In that case
        // nothing is listed, since a listing counts as active only while its owner is on foot.
        if (Nameplate.Player is { State: MPPlayerState.Car })
            World.Find<FreeRideEnterExit>()?.Press(bypassDistanceCheck: true);
        if (Nameplate.Player is { State: MPPlayerState.Car })
            Log.Info("CarFloatingUI: Seller listing request was rejected because the seller could not be put on foot.");
        else if (_seller.TryListActiveCarForSale(price))
            LevelManager.Instance.UI.Alive?.Notification.Show(_strings.Get("SALE_LISTED"), true);
        else
            Log.Info("CarFloatingUI: Seller listing request was rejected.");
    }
}
