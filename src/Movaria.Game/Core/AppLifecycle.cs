namespace Movaria.Game.Core;

/// <summary>Whether the player has turned to another window.</summary>
public sealed class AppLifecycle
{
    /// <summary>Raised each time the flag is set, also to the value it had.</summary>
    public event Action<bool>? OnPauseChanged;

    public bool IsPaused { get; private set; }

    public void SetPaused(bool paused)
    {
        IsPaused = paused;
        OnPauseChanged?.Invoke(paused);
    }
}

/// <summary>Feeds <see cref="AppLifecycle"/> from the window's focus.</summary>
public sealed class AppLifecycleTracker : Manager<AppLifecycleTracker>
{
    [Inject]
    private AppLifecycle _lifecycle;

    protected override void OnCreated() => Listen(GameHost.FocusChanged, OnFocusChanged);

    private void OnFocusChanged(bool hasFocus) => _lifecycle.SetPaused(!hasFocus);
}
