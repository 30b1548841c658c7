/*
 * Translates the start, the end and the pauses of the game into EnterForeground and
 * EnterBackground calls on the scheduler.
 */
using Movaria.Game.Core;

namespace Movaria.Game.Online.Notifications;

/// <summary>Tells the reminders when the player comes and goes.</summary>
public sealed class PushNotificationHolder : Manager<PushNotificationHolder>
{
    [Inject]
    private PushNotificationScheduler _scheduler;

    [Inject]
    private AppLifecycle _lifecycle;

    protected override void OnCreated() => _lifecycle.OnPauseChanged += OnPauseChanged;

    /// <summary>
    /// The start counts as coming back, without any pause change.
    /// </summary>
    protected override void OnStarted() => _scheduler.EnterForeground();

    protected override void OnDestroyed()
    {
        // Unsubscribes first, so no later pause change can follow the final EnterBackground from
        // here.
        _lifecycle.OnPauseChanged -= OnPauseChanged;
        _scheduler.EnterBackground();
    }

    private void OnPauseChanged(bool isPaused)
    {
        if (isPaused)
            _scheduler.EnterBackground();
        else
            _scheduler.EnterForeground();
    }
}
