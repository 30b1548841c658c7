using Movaria.Game.Cars;
using Movaria.Game.Economy;
using Movaria.Game.Menus;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Requests to screens and popups.</summary>
    public static partial class UI
    {
        public static readonly Topic<CarCategory> SHOW_MINIMUM_TIER_POPUP = new("uiShowMinimumTierPopup");
        public static readonly Topic<CurrencyType> SHOW_NOT_ENOUGH_MONEY_POPUP = new("uiShowNotEnoughMoneyPopup");

        /// <summary>Opens the shop over the current screen, which stays as it is.</summary>
        public static readonly Topic<ShopTab> SHOW_SHOP = new("uiShowShop");
        public static readonly Topic SHOW_TRAVEL_PANEL = new("uiShowTravelPanel");
        public static readonly Topic SHOW_PARKING_POPUP = new("uiShowParkingPopup");
        public static readonly Topic SHOW_SPECIAL_CAR_POPUP = new("uiShowSpecialCarPopup");
        public static readonly Topic<(bool State, bool LeftRight)> SHOW_BLINKER_HAND_ANIMATIONS_LEFT_RIGHT = new(
            "uiShowBlinkerHandAnimationsLeftRight"
        );
    }
}
