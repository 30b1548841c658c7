/*
 * Gives each analytics event a typed method, which puts its values into name and value pairs and
 * hands them to Send. Send looks up the AnalyticsModule and lets it write the line. The type of a
 * value decides how it looks there: int, long, float and double stand bare, everything else in
 * quotes. Turning a number into text, or the other way round, therefore changes the written event.
 */
using static Movaria.Game.Online.AnalyticsKeywords;

namespace Movaria.Game.Online;

/// <summary>
/// Every analytics event with its parameters in their order. None throws, and without the module none does anything.
/// <see cref="AnalyticsEventsHandler"/> fills in car, map and mode.
/// </summary>
public static class AnalyticsEvents
{
    /// <summary>
    /// The amount stays a number here: 500 is written as value=500.
    /// </summary>
    public static void LogEarnVirtualCurrencyEvent(string sourceDefinition, string virtualCurrencyName, int value) =>
        Send("earn_virtual_currency", ("source_definition", sourceDefinition), ("virtual_currency_name", virtualCurrencyName), ("value", value));

    /// <summary>
    /// The amount goes out as text, so 500 is written as value="500", unlike in the event for
    /// earning. The pairs also stand in another order than the arguments, with the item after
    /// category and subcategory. A null carId still gives a pair, written as car_id="".
    /// </summary>
    public static void LogSpendVirtualCurrencyEvent(
        string sinkDefinition,
        string itemName,
        string virtualCurrencyName,
        int value,
        string category,
        string subcategory,
        string? carId
    ) =>
        Send(
            "spend_virtual_currency",
            ("sink_definition", sinkDefinition),
            ("category", category),
            ("subcategory", subcategory),
            ("item_name", itemName),
            ("virtual_currency_name", virtualCurrencyName),
            ("value", $"{value}"),
            (CAR_ID, carId)
        );

    /// <summary>
    /// The currency is fixed, so the revenue must already be in US dollars. It stays a double:
    /// 0.0125 is written as value=0.0125.
    /// </summary>
    public static void LogAdImpressionEvent(string network, string unit, string format, double revenue) =>
        Send(
            "ad_impression",
            ("ad_platform", "movaria"),
            ("ad_source", network),
            ("ad_unit_name", unit),
            ("ad_format", format),
            ("currency", "USD"),
            ("value", revenue)
        );

    /// <summary>
    /// The one unit fills both ad_unit_id and ad_unit_name, while the impression event carries it
    /// as ad_unit_name alone.
    /// </summary>
    public static void LogRewardedAdCompletedEvent(string network, string unit, string format, string rewardType, int rewardValue) =>
        Send(
            "rewarded_ad_completed",
            ("ad_platform", "movaria"),
            ("ad_source", network),
            ("ad_unit_id", unit),
            ("ad_unit_name", unit),
            ("ad_format", format),
            ("reward_type", rewardType),
            ("reward_value", rewardValue)
        );

    /// <summary>
    /// Method and screen are fixed, so this fits just an unlock by a watched ad in the garage. An
    /// unlock from elsewhere would need them as arguments.
    /// </summary>
    public static void LogHatchbackRewardAdUnlock(string carId, string category) =>
        Send(
            "hatchback_reward_ad_unlock",
            (CAR_ID, carId),
            (CAR_CATEGORY, category),
            ("unlock_method", AnalyticsKeywords.Source.WATCH_ADS),
            ("screen", "garage")
        );

    /// <summary>
    /// The answer becomes a word, while the count stays a number: a yes at the second display gives
    /// tap_type="yes" display_count=2.
    /// </summary>
    public static void LogRateUsEvent(bool isYes, int displayCount) =>
        Send("rate_us", ("tap_type", isYes ? "yes" : "no"), ("display_count", displayCount));

    /// <summary>
    /// The tier is sent as text and the reward as a number: tier 2 with a reward of 300 gives
    /// tier="2" reward=300. The event for a failed challenge does the same, so the two can be
    /// compared.
    /// </summary>
    public static void LogChallengeCompletedEvent(string challengeId, int tier, int reward, string currencyType) =>
        Send("daily_challenge_completed", ("challenge_id", challengeId), ("tier", $"{tier}"), ("reward", reward), ("currency_type", currencyType));

    /// <summary>The day has ended before the player was done.</summary>
    public static void LogChallengeFailedEvent(string challengeId, int tier, int reward, string currencyType, float progress, float target) =>
        Send(
            "daily_challenge_failed",
            ("challenge_id", challengeId),
            ("tier", $"{tier}"),
            ("reward", reward),
            ("currency_type", currencyType),
            ("progress", progress),
            ("target", target)
        );

    /// <summary>
    /// The map and the car may be null; their pairs are sent all the same, with empty quotes for a
    /// value, so the line has the same fields each time.
    /// </summary>
    public static void LogLevelStartEvent(string playMode, string? map, string carCategory, string? carId, string route, string weather) =>
        Send(
            "level_start",
            ("play_mode", playMode),
            ("map", map),
            ("route", route),
            ("weather", weather),
            (CAR_CATEGORY, carCategory),
            (CAR_ID, carId)
        );

    /// <summary>
    /// Five of the arguments in a row or nearly so are strings, and the compiler won't notice two
    /// that are swapped. In the event the rating comes before the end type, the reverse of the
    /// arguments. Both counts of mistakes stay numbers.
    /// </summary>
    public static void LogLevelEndEvent(
        string playMode,
        string? map,
        string carCategory,
        string? carId,
        string endType,
        string route,
        string rating,
        int mistakesAllowed,
        int mistakesMade
    ) =>
        Send(
            "level_end",
            ("play_mode", playMode),
            ("map", map),
            ("route", route),
            (CAR_CATEGORY, carCategory),
            (CAR_ID, carId),
            ("star_rating", rating),
            ("end_type", endType),
            ("mistakes_allowed", mistakesAllowed),
            ("mistakes_made", mistakesMade)
        );

    public static void LogLevelRestartEvent(string playMode, string? map, string restartMoment, string route) =>
        Send("level_restart", ("play_mode", playMode), ("map", map), ("route", route), ("restart_moment", restartMoment));

    public static void LogReverseModeEvent() => Send("car_in_reverse_mode");

    public static void SendPlayerIntentEvent(string intent) => Send("player_intent", ("game_mode", intent));

    public static void LogSettingsOpenEvent(string category) => Send("open_settings", ("category", category));

    public static void LogExplanationPopupDisplayed() => Send("explanation_popup");

    /// <summary>
    /// Sends a word for the flag: true gives state="skipped", false gives state="play".
    /// </summary>
    public static void LogExplanationPopupClosed(bool skipped) => Send("explanation_popup_closed", ("state", skipped ? "skipped" : "play"));

    public static void LogOnStartEnteringGarageEvent() => Send("start_entering_garage");

    public static void LogOnEnterGarageEvent() => Send("enter_garage");

    public static void LogBoostrapInitializedEvent() => Send("initialize_bootstrap");

    public static void LogLiveryOpenedEvent(string carId, string carCategory, string source) =>
        Send("livery_opened", (CAR_ID, carId), (CAR_CATEGORY, carCategory), (AnalyticsKeywords.Livery.SOURCE, source));

    /// <summary>
    /// The flag is spelled out in small letters, because a bool handed on as it is would be written
    /// as "True" or "False". The count of decals stays a number.
    /// </summary>
    public static void LogLiveryCustomizedEvent(string carId, string carCategory, int decalCount, bool bodyPaintChanged) =>
        Send(
            "livery_customized",
            (CAR_ID, carId),
            (CAR_CATEGORY, carCategory),
            (AnalyticsKeywords.Livery.DECAL_COUNT, decalCount),
            (AnalyticsKeywords.Livery.BODY_PAINT_CHANGED, bodyPaintChanged ? "true" : "false")
        );

    public static void LogLiveryDecalPlacedEvent(string carId, string carCategory, string decalId) =>
        Send("livery_decal_placed", (CAR_ID, carId), (CAR_CATEGORY, carCategory), (AnalyticsKeywords.Livery.DECAL_ID, decalId));

    /// <summary>
    /// The moment becomes part of the event's name: "start" gives Tutorial_start. A new moment is
    /// thus a new event, not a new value of an old one.
    /// </summary>
    public static void LogTutorial(string moment, params (string Name, object? Value)[] parameters) => Send($"Tutorial_{moment}", parameters);

    /// <summary>A step of a sale between two players.</summary>
    public static void LogCarSaleAnalyticsEvent(string step, params (string Name, object? Value)[] parameters) => Send(step, parameters);

    /// <param name="own">What only this event tells; it stands between the player and the place.</param>
    public static void LogSessionEvent(
        string name,
        (string RoomId, string PlayerId) who,
        (string Region, string Map, string Language) where,
        params (string Name, object? Value)[] own
    ) =>
        Send(
            name,
            [("room_id", who.RoomId), ("player_Id", who.PlayerId), .. own, ("region", where.Region), ("map", where.Map), ("language", where.Language)]
        );

    /// <summary>
    /// Looks the module up at each call, so an event sent before there is one is dropped, not kept
    /// for later. The guard covers the lookup and the writing; the pairs have been built by the
    /// caller before it begins.
    /// </summary>
    private static void Send(string eventName, params (string Name, object? Value)[] parameters) =>
        LocalLog.Guarded(() => GameHost.Find<AnalyticsModule>()?.LogEvent(eventName, parameters));
}
