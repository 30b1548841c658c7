namespace Movaria.Game.Online;

/// <summary>The values that hold where the configuration file has none. Each program brings its own.</summary>
public interface IDefaultsHandler
{
    /// <summary>Strings, numbers and truth values by key; null for none.</summary>
    IReadOnlyDictionary<string, object>? Defaults { get; }
}

/// <summary>For programs that keep their built-in values in code.</summary>
public sealed class EmptyDefaultsHandler : IDefaultsHandler
{
    public IReadOnlyDictionary<string, object>? Defaults => null;
}

/// <summary>Reads from the configuration what its program needs, once at the start.</summary>
public interface IInitializationHandler
{
    event Action? OnInitialized;

    Task InitializedTask { get; }

    Task Initialize(RemoteConfigModule config);
}

/// <summary>Derive from it, read the values, and call the base last: whoever waits then finds them all.</summary>
public abstract class BaseInitializationHandler : IInitializationHandler
{
    private readonly TaskCompletionSource _initialized = new();

    public event Action? OnInitialized;

    public bool IsInitialized { get; private set; }

    public Task InitializedTask => _initialized.Task;

    public virtual Task Initialize(RemoteConfigModule config)
    {
        IsInitialized = true;
        OnInitialized?.Invoke();
        _initialized.TrySetResult();
        return Task.CompletedTask;
    }
}
