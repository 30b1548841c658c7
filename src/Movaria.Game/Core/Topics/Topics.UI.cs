/*
 * Messages to and from the interface: popups and panels to show, input from its controls, and
 * effects to play. A topic with a type argument brings the value that its listener needs; a bare
 * one only says that something is wanted or has happened.
 */
using Movaria.Game.Cars;
using Movaria.Game.Economy;

namespace Movaria.Game.Core;

public static partial class Topics
{
    /// <summary>Requests to screens and popups.</summary>
    public static class UI
    {
        public static readonly Topic<CarCategory> SHOW_MINIMUM_TIER_POPUP = new("uiShowMinimumTierPopup");
        public static readonly Topic<CurrencyType> SHOW_NOT_ENOUGH_MONEY_POPUP = new("uiShowNotEnoughMoneyPopup");
        public static readonly Topic SHOW_TRAVEL_PANEL = new("uiShowTravelPanel");
        public static readonly Topic<string> CAROUSEL_CAR_SELECTED = new("uiCarouselCarSelected");
        public static readonly Topic<Vector2> JOYSTICK_CAMERA_INPUT = new("uiJoystickCameraInput");
        public static readonly Topic SHOW_EXAM_MISSION_FAILED = new("uiShowExamMissionFailed");
        public static readonly Topic SHOW_MISSION_FAILED = new("uiShowMissionFailed");
        public static readonly Topic<int> NUMBER_OF_MISTAKES_INCRESEAD = new("uiNumberOfMistakesIncreased");
        public static readonly Topic REFRESH_MISSIONS_UI = new("uiRefreshMissionsUI");
        public static readonly Topic SHOW_PARKING_POPUP = new("uiShowParkingPopup");
        public static readonly Topic SHOW_SPECIAL_CAR_POPUP = new("uiShowSpecialCarPopup");
        /// <summary>
        /// Both values are bools, and tuple names don't take part in type checks: (true, false) and
        /// (false, true) both compile, so the order has to be kept by hand.
        /// </summary>
        public static readonly Topic<(bool State, bool LeftRight)> SHOW_BLINKER_HAND_ANIMATIONS_LEFT_RIGHT = new(
            "uiShowBlinkerHandAnimationsLeftRight"
        );
        /// <summary>
        /// From and To have the same type, so swapping them compiles too and turns the movement
        /// round.
        /// </summary>
        public static readonly Topic<(Vector3 From, Vector3 To)> PLAY_MONEY = new("playMoney");
        public static readonly Topic<(Vector3 From, Vector3 To, Vector2 Size)> PLAY_MONEY_SIZED = new("playMoney");
        public static readonly Topic ENQUEUE_WHATS_NEW_POPUP = new("enqueueWhatsNewPanel");
        public static readonly Topic ENQUEUE_NEW_UPDATE_POPUP = new("enqueueNewUpdatePopup");
        /// <summary>
        /// Has the same type as PLAY_MONEY; only the field that is chosen tells coins from money.
        /// </summary>
        public static readonly Topic<(Vector3 From, Vector3 To)> PLAY_COINS = new("playCoins");
        public static readonly Topic LOOK_LEFT_RIGHT_BUTTON_CLICKED = new("lookLeftRightButtonClicked");
        public static readonly Topic<bool> FORCE_LOOK_LEFT_BUTTON_VISIBLE = new("forceLookLeftButtonVisible");
    }
}
