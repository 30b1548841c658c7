/*
 * Turns the remote list of reminders into notifications for the time after the player leaves.
 * ConfigureFromRemote must have delivered a list and the service must be initialized, else
 * entering background or foreground does nothing. EnterBackground cancels the former plan, then
 * passes each entry through Schedule, which computes a time, gets a free hour from
 * ReserveUniqueUtc and hands the message to PushNotificationService. EnterForeground cancels that
 * plan again. Both find the planned ones by numbers kept in Preferences under an entry's index,
 * not in a field.
 */
using System.Globalization;

namespace Movaria.Game.Online.Notifications;

/// <summary>
/// Plans a few reminders when the player leaves, at most one in an hour, and takes them back when he comes. The preferences
/// know what is planned, so that also the next run can take it back.
/// </summary>
public sealed class PushNotificationScheduler(
    PushNotificationService service,
    RemoteLinks links,
    Preferences preferences,
    TimeProvider clock,
    Log log
)
{
    public const string PUSH_NOTIFICATION_TITLE = "Movaria";

    private const int EveningWindowStartHour = 17,
        EveningWindowEndHour = 22,
        MostHoursLater = 48;

    private const string LastActiveKey = "InactivityNotification_LastActiveUtc",
        IdKey = "InactivityNotification_Id_",
        TimeKey = "InactivityNotification_Time_",
        MessageKey = "InactivityNotification_Msg_",
        MaxSlotsKey = "InactivityNotification_MaxSlotsEver";

    /// <summary>
    /// Whole UTC hours counted from the year 1, so 17:05 and 17:55 of one day are the same entry.
    /// They hold for one plan only.
    /// </summary>
    private readonly HashSet<long> _reservedUtcHours = [];
    private ScheduleItem[] _items = [];
    private string _title = PUSH_NOTIFICATION_TITLE;
    private bool _isConfigured;
    private bool _isInBackground;
    private bool _hasEnteredForegroundOnce;

    private readonly record struct ScheduleItem(TimeSpan Delay, string[] Messages, bool SnapToEvening)
    {
        public string GetRandomMessage() => Messages.Length == 0 ? "" : Random.Shared.GetItems(Messages, 1)[0];
    }

    private bool IsReady => _isConfigured && service.Initialized;

    private DateTime UtcNow => clock.GetUtcNow().UtcDateTime;

    public void ConfigureFromRemote(NotificationsRemoteConfig? remote)
    {
        // Null switches planning and cancelling off, while a list without usable entries leaves
        // them on, so that an earlier plan can still be taken back.
        _isConfigured = remote is not null;
        _title = string.IsNullOrWhiteSpace(remote?.Title) ? PUSH_NOTIFICATION_TITLE : remote.Title;
        // Null entries and those without a message drop out first; the index in what remains is
        // the one that the preference keys carry.
        _items = [.. (remote?.Notifications ?? []).OfType<NotificationEntry>().Select(ToItem).Where(HasMessages)];
        if (remote is null)
            log.Warning("[InactivityScheduler] ConfigureFromRemote received null config. Using defaults.");
        else if (_items.Length == 0)
            log.Warning("[InactivityScheduler] Remote config provided no valid notification entries.");
        else
            log.Info($"[InactivityScheduler] {_items.Length} reminders");
    }

    /// <summary>The player has left, or ends the game.</summary>
    public void EnterBackground()
    {
        if (!IsOn("EnterBackground") || !IsReady || _isInBackground)
            return;
        // This comes before planning, because new numbers are written under the same keys and
        // would hide the old ones from Cancel.
        CancelScheduledNotifications();
        _isInBackground = true;
        _reservedUtcHours.Clear();
        var now = UtcNow;
        preferences.Set(LastActiveKey, Stamp(now));
        for (int i = 0; i < _items.Length; i++)
            Schedule(i, now);
        preferences.Save();
    }

    /// <summary>The player is here: at the start, and whenever he comes back.</summary>
    public void EnterForeground()
    {
        // The first call goes through without a background before it, as reminders from the last
        // run may still be waiting. After that only a return from the background counts.
        if (!IsOn("EnterForeground") || !IsReady || (!_isInBackground && _hasEnteredForegroundOnce))
            return;
        (_isInBackground, _hasEnteredForegroundOnce) = (false, true);
        preferences.Set(LastActiveKey, Stamp(UtcNow));
        CancelScheduledNotifications();
    }

    /// <summary>A time outside the evening becomes the next one's beginning.</summary>
    internal static DateTime SnapToEveningWindow(DateTime local)
    {
        var start = local.Date.AddHours(EveningWindowStartHour);
        // With 17 and 22: 09:00 becomes 17:00 of the same day, 22:00 stays, and 22:01 becomes
        // 17:00 of the next day.
        return local < start ? start
            : local <= local.Date.AddHours(EveningWindowEndHour) ? local
            : start.AddDays(1);
    }

    private static string Stamp(DateTime utc) => utc.ToString("o", CultureInfo.InvariantCulture);

    /// <summary>
    /// A delay that is negative or not finite becomes 0, and 10,000 hours become 8,760. Messages
    /// lose nulls, blank ones and outer spaces.
    /// </summary>
    private static ScheduleItem ToItem(NotificationEntry entry) =>
        new(
            // A year is far enough, and no number is too large for a time span then.
            TimeSpan.FromHours(double.IsFinite(entry.DelayHours) ? Math.Clamp(entry.DelayHours, 0, 24 * 365) : 0),
            [.. (entry.Messages ?? []).OfType<string>().Select(message => message.Trim()).Where(message => message != "")],
            entry.SnapToEvening
        );

    private bool HasMessages(ScheduleItem item)
    {
        if (item.Messages.Length == 0)
            log.Warning("[InactivityScheduler] Skipping notification entry with no messages.");
        return item.Messages.Length > 0;
    }

    private bool IsOn(string what)
    {
        if (!links.CanUseNotifications)
            log.Info($"[{what}] Push Notification service disabled from remote config");
        return links.CanUseNotifications;
    }

    private void Schedule(int i, DateTime lastActive)
    {
        var item = _items[i];
        var zone = clock.LocalTimeZone;
        // The evening is the player's local one, so the time is snapped in local time and goes
        // back to UTC for the comparison and the service.
        var local = TimeZoneInfo.ConvertTimeFromUtc(lastActive + item.Delay, zone);
        if (item.SnapToEvening)
            local = SnapToEveningWindow(local);
        // In the hour that a change to summer time leaves out there is no such local time.
        if (zone.IsInvalidTime(local))
            local = local.AddHours(1);
        var desired = TimeZoneInfo.ConvertTimeToUtc(local, zone);
        if (desired <= UtcNow)
        {
            log.Info($"[InactivityScheduler] Skipped item {i} (computed time in past).");
            return;
        }

        if (ReserveUniqueUtc(desired) is not { } utc)
        {
            log.Info($"[InactivityScheduler] No unique time for item {i}; skipping.");
            return;
        }

        string message = item.GetRandomMessage();
        int id = service.ScheduleAtUtc(utc, _title, message, $"inactivity:{i}");
        // The service answers -1 without permission or when scheduling fails. Nothing is stored
        // then, but the hour stays reserved for this plan.
        if (id <= 0)
        {
            log.Warning($"[InactivityScheduler] Failed to schedule item {i}.");
            return;
        }

        preferences.Set(IdKey + i, id);
        preferences.Set(TimeKey + i, Stamp(utc));
        preferences.Set(MessageKey + i, message);
        // Keeps the highest index planned so far and doesn't lower it. After a plan of five
        // entries and then one of two, cancelling still looks at 0 to 4.
        preferences.Set(MaxSlotsKey, Math.Max(i, preferences.Get(MaxSlotsKey, -1)));
        log.Info($"[InactivityScheduler] Scheduled item {i} at {utc:O} UTC (local {local:G}). Msg=\"{message}\"");
    }

    private DateTime? ReserveUniqueUtc(DateTime desired)
    {
        if (desired <= UtcNow.AddSeconds(5))
        {
            log.Info($"[InactivityScheduler] Desired time {desired:O} is in the past; skipping.");
            return null;
        }

        for (int hours = 0; hours <= MostHoursLater; hours++)
        {
            var candidate = desired.AddHours(hours);
            // Add is false for a taken hour, so the time moves by whole hours and keeps its
            // minutes: with 17:10 planned, 17:40 becomes 18:40.
            if (!_reservedUtcHours.Add(candidate.Ticks / TimeSpan.TicksPerHour))
                continue;
            if (hours > 0)
                log.Info($"[InactivityScheduler] Adjusted time to avoid hourly collision: {desired:O} -> {candidate:O}.");
            return candidate;
        }

        log.Warning($"[InactivityScheduler] No free hourly slot within {MostHoursLater}h of {desired:O}; skipping.");
        return null;
    }

    private void CancelScheduledNotifications()
    {
        for (int i = 0; i <= preferences.Get(MaxSlotsKey, -1); i++)
        {
            // A missing number reads as -1 and is passed over, as an entry may have been skipped
            // when planning.
            if (preferences.Get(IdKey + i, -1) is > 0 and var id)
                service.Cancel(id);
            preferences.Remove(IdKey + i);
            preferences.Remove(TimeKey + i);
            preferences.Remove(MessageKey + i);
        }

        preferences.Save();
    }
}
