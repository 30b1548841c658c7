/*
 * Keeps the texts that the analytics classes put into their events, some as names of parameters,
 * others as values. They reach the log letter for letter, so a changed text changes the event for
 * whoever reads it. The nested classes group them by the kind of event.
 */
namespace Movaria.Game.Online;

/// <summary>The fixed words of analytics events.</summary>
public static class AnalyticsKeywords
{
    /// <summary>
    /// AnalyticsModule sends this for a purchase in CurrencyType.Soft and the hard one for any
    /// other currency.
    /// </summary>
    public const string SOFT_CURRENCY = "soft";
    public const string HARD_CURRENCY = "hard";
    /// <summary>
    /// This and the next are names of parameters, with the car's own id and category as their
    /// values.
    /// </summary>
    public const string CAR_ID = "car_id";
    public const string CAR_CATEGORY = "car_category";
    public const string SINGLEPLAYER = "singleplayer";
    public const string MULTIPLAYER = "multiplayer";

    public static class Progression
    {
        public static class RestartMoment
        {
            /// <summary>
            /// These values have capitals, unlike the end types below; a comparison must keep them.
            /// </summary>
            public const string MID_GAME = "Mid_Game";
            public const string FAIL = "At_Fail";
            public const string END = "At_End";
        }

        public static class EndType
        {
            public const string FINISHED = "finished";
            public const string RESTARTED = "restarted";
            public const string Failed = "failed";
            public const string QUIT = "quit";
        }
    }

    /// <summary>Where money comes from.</summary>
    public static class Source
    {
        public const string FINISH_CAREER_LEVEL = "finish_career_level";
        public const string DOUBLE_REWARD = "double_reward";
        /// <summary>
        /// Also the unlock_method of a car unlocked by an ad, so a new text here changes that event
        /// too.
        /// </summary>
        public const string WATCH_ADS = "watch_ads";
        public const string FOLLOW = "follow_social_media";
        public const string DAILY_REWARD = "daily_reward";
        public const string DAILY_CHALLENGE = "daily_challenge";
        public const string DAILY_CHALLENGE_CHEST = "daily_challenge_chest";
        public const string BETTING = "betting_source";
    }

    public static class Livery
    {
        /// <summary>
        /// The first four are names of parameters, the rest values. SOURCE and SOURCE_GARAGE make
        /// one pair: source="garage".
        /// </summary>
        public const string DECAL_ID = "decal_id";
        public const string DECAL_COUNT = "decal_count";
        public const string BODY_PAINT_CHANGED = "body_paint_changed";
        public const string SOURCE = "source";
        public const string SOURCE_GARAGE = "garage";
        public const string SPEND_SINK = "livery";
        public const string SPEND_CATEGORY = "car_customization";
        public const string SPEND_SUBCATEGORY = "decal";
    }

    /// <summary>Where it goes.</summary>
    public static class Sink
    {
        public const string NONE = "none";
        public const string MISC = "misc";
        /// <summary>
        /// Takes the place of the car's id when a purchase is logged without its car.
        /// </summary>
        public const string NOT_EXPECTED = "not_expected";
        /// <summary>
        /// AnalyticsModule compares a purchase's sink with this and the next to leave out the car.
        /// A purchase for the character must carry one of the two.
        /// </summary>
        public const string CHARACTER = "character";
        public const string CHARACTER_ANIMATION = "character_animation";
        /// <summary>
        /// Also the sink of a purchase that names none.
        /// </summary>
        public const string CAR_UPGRADE = "car_upgrade";
        public const string CAR_PURCHASE = "car_purchase";
        public const string NOT_APLICABLE_CAR_PURCHASE = "not_aplicable_car_purchase";
        public const string REFUEL = "refuel";
        public const string CAR_REFUEL = "car_refuel";
        public const string CAR_REFUEL_SUBCATEGORY = "car_refuel_sub";
        public const string REPAIR = "repair";
        public const string CAR_REPAIR = "car_repair";
        public const string CAR_REPAIR_SUBCATEGORY = "car_repair_sub";
        public const string WASH = "wash";
        public const string CAR_WASH = "car_wash";
        public const string CAR_WASH_SUBCATEGORY = "car_wash_sub";
        public const string TELEPORT = "teleport";
        public const string TELEPORT_CATEGORY = "teleport_category";
        public const string TELEPORT_SUBCATEGORY = "teleport_sub";
        public const string DRAG_RACE_BET = "drag_race_bet";
        public const string BETTING_SINK = "betting_source";
        public const string BETTING = "betting";
        public const string BETTING_SUBCATEGORY = "betting_sub";
    }
}
