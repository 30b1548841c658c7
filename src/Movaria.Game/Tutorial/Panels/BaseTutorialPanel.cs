using Movaria.Game.Audio;
using Movaria.Game.Menus;
using Movaria.Game.Online;

namespace Movaria.Game.Tutorial.Panels;

/// <summary>Tells a newcomer one thing, and waits until he has done one thing. Only then does it say that it is completed.</summary>
public abstract class BaseTutorialPanel : BasePanel
{
    [Inject]
    private AnalyticsModule _analytics;

    private bool _completed;

    /// <summary>Comes once for each opening.</summary>
    public event Action? PanelCompleted;

    public event Action? Hidden;

    /// <summary>While it is open, the world stands still and is silent.</summary>
    public bool FreezeTime { get; init; }

    /// <summary>What the event log calls its completion; nothing if it is empty.</summary>
    public string EventToLog { get; init; } = "";

    /// <summary>Nobody goes back from here by mistake.</summary>
    public override void OnBackPressed() { }

    protected override void OnOpen() => _completed = false;

    protected override void OnBecameVisible()
    {
        if (!FreezeTime || _completed)
            return;

        Time.Pause(UntilClosed);
        AudioManager.InstanceOrNull?.MuteMaster(UntilClosed);
    }

    protected override void OnClose() => Hidden?.Invoke();

    protected void Complete()
    {
        if (_completed || !IsOpen)
            return;

        _completed = true;
        if (EventToLog.Trim() is { Length: > 0 } name)
            _analytics.LogEvent(name);
        PanelCompleted?.Invoke();
    }
}
