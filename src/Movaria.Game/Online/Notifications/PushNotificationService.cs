namespace Movaria.Game.Online.Notifications;

public sealed record Notification(string Title, string Text, DateTime UtcWhen, string Data);

/// <summary>
/// The notifications of this machine. No desktop system shows one for a program that isn't running, so they are only kept
/// here; a system that can, derives its own.
/// </summary>
public class NotificationCentre
{
    private readonly Dictionary<int, Notification> _scheduled = [];
    private int _lastId;

    public IReadOnlyDictionary<int, Notification> Scheduled => _scheduled;

    /// <summary>Asks the player, if the system wants that.</summary>
    public virtual Task<bool> RequestPermission() => Task.FromResult(true);

    /// <summary>Its number, from 1 on.</summary>
    public virtual int Schedule(Notification notification)
    {
        _scheduled[++_lastId] = notification;
        return _lastId;
    }

    public virtual void Cancel(int id) => _scheduled.Remove(id);

    public virtual void CancelAll() => _scheduled.Clear();
}

/// <summary>Asks for the permission once a run, and schedules only with it. Nothing here throws.</summary>
public sealed class PushNotificationService(NotificationCentre centre, RemoteLinks links, TimeProvider clock, Log log)
{
    private Task<bool>? _permission;
    private bool _isGranted;

    /// <summary>Since the player has come to the garage, or anything was scheduled.</summary>
    public bool Initialized { get; private set; }

    /// <param name="onCompleted">Hears the answer, of which there is one in each run.</param>
    public async Task RequestPermission(Action<bool>? onCompleted = null)
    {
        log.Info("[NotificationService] Requesting permission for push notifications");
        if (!Initialize())
            return;
        bool isGranted = await (_permission ??= Ask());
        try
        {
            onCompleted?.Invoke(isGranted);
        }
        catch (Exception exception)
        {
            log.Error(exception, "[NotificationService] Who asked for the permission has failed");
        }
    }

    /// <summary>The notification's number, or -1.</summary>
    public int ScheduleAtUtc(DateTime utcWhen, string title, string message, string data = "")
    {
        if (!Initialize())
            return -1;
        if (!_isGranted)
        {
            log.Warning("[NotificationService] Cannot schedule notification: permission not granted.");
            return -1;
        }

        try
        {
            return centre.Schedule(new Notification(title, message, utcWhen, data));
        }
        catch (Exception exception)
        {
            log.Error(exception, $"[NotificationService] Schedule failed: {exception.Message}");
            return -1;
        }
    }

    public int ScheduleIn(TimeSpan delay, string title, string message, string data = "") =>
        ScheduleAtUtc(clock.GetUtcNow().UtcDateTime + delay, title, message, data);

    public void Cancel(int notificationId) => centre.Cancel(notificationId);

    public void CancelAll() => centre.CancelAll();

    private bool Initialize()
    {
        if (!links.CanUseNotifications)
        {
            log.Info("Push Notification service disabled from remote config");
            return false;
        }

        if (!Initialized)
            log.Info("[NotificationService] Initialized.");
        return Initialized = true;
    }

    private async Task<bool> Ask()
    {
        _isGranted = await centre.RequestPermission();
        if (!_isGranted)
            log.Warning("[NotificationService] The permission was denied by the user.");
        return _isGranted;
    }
}
