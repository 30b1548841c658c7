/*
 * Describes the reminders as a JSON section with a title and a list of entries, and carries a
 * built-in series for an object that is created without one. The property names in the attributes
 * are the keys in the file, so renaming a C# property leaves the format unchanged.
 */
using System.Text.Json.Serialization;

namespace Movaria.Game.Online.Notifications;

/// <summary>The reminders that bring a player back, in their order.</summary>
public sealed class NotificationsRemoteConfig
{
    [JsonPropertyName("title")]
    public string? Title { get; init; } = PushNotificationScheduler.PUSH_NOTIFICATION_TITLE;

    /// <summary>
    /// The list and each entry may be null, because JSON can say so; readers have to check both.
    /// </summary>
    [JsonPropertyName("notifications")]
    public List<NotificationEntry?>? Notifications { get; init; } =
    [
        new()
        {
            // The built-in delays amount to one, two, four and seven days.
            DelayHours = 24,
            Messages = ["Hey, the movaria lessons have just started!"],
            SnapToEvening = true,
        },
        new()
        {
            DelayHours = 48,
            Messages = ["Don't skip on your driving lessons 🚗"],
            SnapToEvening = true,
        },
        new()
        {
            DelayHours = 96,
            Messages = ["Your driving skills are getting rusty, come back and grab some pro tips 🏎️"],
            SnapToEvening = true,
        },
        new()
        {
            DelayHours = 168,
            Messages = ["The Movaria misses you... Come back and show us what you've learned! 🚘"],
            SnapToEvening = true,
        },
    ];
}

/// <summary>
/// The key for Messages is the singular "message", though it holds a list. An entry without a delay
/// has 0 hours.
/// </summary>
public sealed class NotificationEntry
{
    /// <summary>Counted from the moment at which the player has left.</summary>
    [JsonPropertyName("delayHours")]
    public double DelayHours { get; init; }

    /// <summary>One of them is taken by chance.</summary>
    [JsonPropertyName("message")]
    public List<string?>? Messages { get; init; }

    [JsonPropertyName("snapToEvening")]
    public bool SnapToEvening { get; init; }
}
