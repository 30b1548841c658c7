/*
 * Collects the play mode, map, route and car of the running session and passes them to
 * AnalyticsEvents together with what the caller knows. Each public method wraps its work in a
 * lambda for Send, which runs it under a guard and only once there is a LevelManager. The private
 * properties read the managers anew each time, so an event tells the state at the moment of the
 * call. Read them inside such a lambda, or neither protection holds.
 */
using Movaria.Game.Cars;
using Movaria.Game.States;

namespace Movaria.Game.Online;

/// <summary>The component that counts the mistakes of the running lesson.</summary>
public interface IMistakeCounter : IComponent
{
    int MistakesAllowed { get; }

    int MistakesMade { get; }
}

/// <summary>Sends <see cref="AnalyticsEvents"/> for callers that don't want to collect car, map and mode. Nothing here throws.</summary>
public static class AnalyticsEventsHandler
{
    /// <summary>
    /// The key of a stored preference as well as a name: with another text, installations that have
    /// sent the event would send it once more.
    /// </summary>
    public const string CAR_REVERSE_MODE_EVENT_SENT = "camera_reverse_mode_event_sent";

    private static GameStateConfiguration Session => LevelManager.Instance.GameStateConfiguration;

    /// <summary>
    /// Without a mode, the id of the game state stands in for it.
    /// </summary>
    private static string PlayMode => GameStateManager.Mode?.PlayMode ?? $"{Session.GameStateID}";

    /// <summary>
    /// Text, with "0" if there is no mode.
    /// </summary>
    private static string Route => $"{GameStateManager.Mode?.Route ?? 0}";

    private static string CarId => LevelManager.Instance.SelectedCarName();

    private static string CarCategory => $"{CarsManager.Instance.GetCarCategory(CarId)}";

    public static void LogLevelStartEvent() =>
        Send(() => AnalyticsEvents.LogLevelStartEvent(PlayMode, Session.MapName, CarCategory, CarId, Route, $"{Session.DayTime}"));

    /// <summary>
    /// Rating first, then end type; AnalyticsEvents takes them the other way round, and both are
    /// strings.
    /// </summary>
    public static void LogLevelEndEvent(string rating, string endType) =>
        Send(() =>
        {
            var counter = GameHost.Current.World.Find<IMistakeCounter>();
            // Without a counter in the world both are 0, which looks the same as a lesson that
            // allows no mistakes and has seen none.
            var (allowed, made) = (counter?.MistakesAllowed ?? 0, counter?.MistakesMade ?? 0);
            AnalyticsEvents.LogLevelEndEvent(PlayMode, Session.MapName, CarCategory, CarId, endType, Route, rating, allowed, made);
        });

    public static void LogLevelRestartEvent(string restartMoment) =>
        Send(() => AnalyticsEvents.LogLevelRestartEvent(PlayMode, Session.MapName, restartMoment, Route));

    /// <summary>Only the first time on this installation.</summary>
    public static void LogReverseModeEvent() =>
        Send(() =>
        {
            var preferences = GameHost.Current.Get<Preferences>();
            if (preferences.Get(CAR_REVERSE_MODE_EVENT_SENT, 0) == 1)
                return;

            // Marked before it is sent: if the sending fails, the event is lost rather than
            // repeated.
            preferences.Set(CAR_REVERSE_MODE_EVENT_SENT, 1);
            AnalyticsEvents.LogReverseModeEvent();
        });

    public static void LogLiveryOpenedEvent() =>
        Send(() => AnalyticsEvents.LogLiveryOpenedEvent(CarId, CarCategory, AnalyticsKeywords.Livery.SOURCE_GARAGE));

    public static void LogLiveryCustomizedEvent(int decalCount, bool bodyPaintChanged) =>
        Send(() => AnalyticsEvents.LogLiveryCustomizedEvent(CarId, CarCategory, decalCount, bodyPaintChanged));

    public static void LogLiveryDecalPlacedEvent(string decalId) =>
        Send(() => AnalyticsEvents.LogLiveryDecalPlacedEvent(CarId, CarCategory, decalId));

    /// <summary>
    /// Needs nothing from the session, yet goes through Send, so it too is dropped while there is
    /// no LevelManager.
    /// </summary>
    public static void LogTutorialStart() => Send(() => AnalyticsEvents.LogTutorial("start"));

    public static void LogTutorialRestart() => Send(() => AnalyticsEvents.LogTutorial("restart"));

    public static void LogTutorialObjectiveCompleted(string objective) =>
        Send(() => AnalyticsEvents.LogTutorial("objective_completed", ("objective", objective)));

    /// <param name="completed">False for who has left before its end.</param>
    public static void LogTutorialCompleted(bool completed) =>
        Send(() => AnalyticsEvents.LogTutorial("completed", ("completed", completed ? "true" : "false")));

    public static void LogSpendVirtualCurrencyEvent(
        string sinkDefinition,
        string itemName,
        string virtualCurrencyName,
        int value,
        string category,
        string subcategory,
        bool logCarId = true
    ) =>
        Send(() =>
        {
            // A purchase that has nothing to do with a car still fills car_id, with
            // "not_expected", so that it differs from a car whose name is missing.
            string carId = logCarId ? CarId : AnalyticsKeywords.Sink.NOT_EXPECTED;
            AnalyticsEvents.LogSpendVirtualCurrencyEvent(sinkDefinition, itemName, virtualCurrencyName, value, category, subcategory, carId);
        });

    // Before the first state there is no session to tell of.
    private static void Send(Action report) =>
        LocalLog.Guarded(() =>
        {
            if (LevelManager.InstanceOrNull is not null)
                report();
        });
}
