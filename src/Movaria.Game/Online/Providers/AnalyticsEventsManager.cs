/*
 * Passes analytics events and user properties on to AnalyticsModule, and lets other code find such
 * a service by its type's name, as "CloudbaseAnalyticsService".
 */
namespace Movaria.Game.Online.Providers;

public interface IAnalyticsService
{
    void TrackEvent(string eventName, IReadOnlyDictionary<string, object> eventData);

    void SetUserProperty(string propertyName, object value);
}

public sealed class AnalyticsEventsManager(IEnumerable<IAnalyticsService> services) : ServiceRegistry<IAnalyticsService>(services);

/// <summary>Writes into the same event log as the game. All values become texts.</summary>
public sealed class CloudbaseAnalyticsService(AnalyticsModule module) : IAnalyticsService
{
    public void TrackEvent(string eventName, IReadOnlyDictionary<string, object> eventData) =>
        module.LogEvent(eventName, [.. eventData.Select(entry => (entry.Key, (object?)Text(entry.Value)))]);

    public void SetUserProperty(string propertyName, object value) => module.SetUserProperty(propertyName, Text(value));

    /// <summary>
    /// The invariant culture keeps 1.5 as "1.5" where the system would write a comma, and null
    /// becomes an empty text.
    /// </summary>
    private static string Text(object value) => FormattableString.Invariant($"{value}");
}
