namespace Movaria.Game.Core;

/// <summary>
/// A system that initialises asynchronously, perhaps on another thread, and is notified on the main thread. The game's
/// managers live in the world; this is the base for a system that doesn't, such as a foreign library.
/// </summary>
public abstract class GenericSystem(Dispatcher dispatcher, Log log)
{
    /// <summary>Comes on the main thread, after the system has been notified itself.</summary>
    public event Action? OnInitialized;

    public bool IsInitialized { get; private set; }

    public virtual void Initialize() => log.Info($"{GetType().Name} started initializing");

    public virtual void Reset() => IsInitialized = false;

    /// <summary>Call it from any thread when the work is done.</summary>
    protected void MarkInitialized()
    {
        IsInitialized = true;
        dispatcher.BeginInvoke(() =>
        {
            OnStarted();
            OnInitialized?.Invoke();
        });
    }

    protected virtual void OnStarted() => log.Info($"{GetType().Name} finished initializing");
}
