/*
 * Shows the price over a car that another player offers and takes the local player from the button
 * to a purchase request. Press makes a SaleOffer from the listing, logs that it was viewed and
 * opens the desk's popup, whose answer comes back to Request with the buyer's intent. Request
 * hands the offer to the messenger and remembers it with the time, and IsOffered hides the button
 * while that request is pending.
 */
using Movaria.Game.Cars;
using Movaria.Game.Multiplayer.CarSales.Buying;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Popups;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Multiplayer.Nameplates;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.OnFoot;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>Over a car on offer: its price, and the way to buy it.</summary>
internal sealed class BuyAction() : NameplateAction(NameplatePlace.Buy, Symbol.Cash)
{
    /// <summary>Until the button comes back if no car has come.</summary>
    private const float LOCAL_BUY_REQUEST_PENDING_TIMEOUT_SECONDS = 8;

    [Inject]
    private NetworkPlayerSpawner _players;

    [Inject]
    private CarSeller _own;

    [Inject]
    private NetworkCarSaleMessenger _buyer;

    private SaleListing? _listing;
    private SaleOffer? _requested;
    private double _requestedAt;
    /// <summary>
    /// The price starts at -1 so that the first read formats a text even for a price of 0; after
    /// that only a changed price does.
    /// </summary>
    private (int Price, string Text) _label = (-1, "");

    public override string Text
    {
        get
        {
            int price = Listing?.ActiveCarSalePrice.Value ?? 0;
            if (price != _label.Price)
                _label = (price, NumberFormatter.Format(price));
            return _label.Text;
        }
    }

    /// <summary>
    /// A listing that isn't for the car under this nameplate passes on a default ListedCar instead
    /// of its own.
    /// </summary>
    public override bool IsOffered =>
        !CarSalePopup.IsModalOpen
        && Nameplate.Player is { } seller
        && Listing is { } listing
        && MultiplayerCarSaleEligibility.CanShowBuy(
            new()
            {
                IsSellerListed = listing.ActiveCarForSale.Value,
                LocalBuyerHasActiveListing = _own.IsListed,
                SellerActiveCar = seller.Car.Value,
                ListedCar = listing.IsActiveListedCar(Nameplate.Car, seller) ? listing.ListedCarForSale.Value : default,
                SellerState = seller.State,
            }
        )
        && !IsRequested;

    /// <summary>
    /// Looked up again only when there is none yet or the last one is no longer alive.
    /// </summary>
    private SaleListing? Listing =>
        _listing is { IsAlive: true } ? _listing
        : Nameplate.Player is { } seller ? _listing = _players.Share<SaleListing>(seller)
        : null;

    /// <summary>
    /// Ends as soon as the offer is no longer current, or after the timeout: asked at 100, the
    /// button can be back at 108.
    /// </summary>
    private bool IsRequested => _requested is { IsCurrent: true } && Time.RealNow - _requestedAt < LOCAL_BUY_REQUEST_PENDING_TIMEOUT_SECONDS;

    public override void Press()
    {
        if (Listing is not { } listing || Nameplate.Player is not { } seller)
            return;

        var offer = new SaleOffer(listing, Nameplate.Car);
        CarSaleAnalytics.SafeLog(
            CarSaleAnalytics.BuildListingViewedEvent(
                new()
                {
                    CarId = CarsManager.GetCarIdFromBodyKit(offer.Variation),
                    Price = offer.Price,
                    ListingRevision = offer.Revision,
                    SellerPlayerId = $"{seller.Owner.Number}",
                    BuyerPlayerId = $"{seller.Session.LocalPlayer.Number}",
                    RoomId = seller.Session.RoomName,
                }
            )
        );
        World.Find<CarSaleDesk>()?.BuyPopup.Open(offer, seller.Nickname, intent => Request(offer, intent));
    }

    /// <summary>Asks for the car. If the buyer wants to drive it, he gets out of his own first.</summary>
    private void Request(SaleOffer offer, string intent)
    {
        bool mustWalk = MultiplayerCarSalePurchaseIntent.ShouldReplaceBuyerActiveCarAfterImport(intent);
        if (mustWalk && _players.LocalPlayer is { State: MPPlayerState.Car })
            World.Find<FreeRideEnterExit>()?.Press(bypassDistanceCheck: true);
        // The state is read again because getting out may not have worked. Unless the buyer is on
        // foot by now, nothing is sent and the button stays; a car for the garage skips both
        // checks.
        if (mustWalk && _players.LocalPlayer is not { State: MPPlayerState.Character })
            return;

        // Only a request that the messenger reports as made starts the wait.
        if (_buyer.RequestBuyActiveCar(offer, intent))
            (_requested, _requestedAt) = (offer, Time.RealNow);
    }
}
