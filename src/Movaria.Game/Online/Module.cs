namespace Movaria.Game.Online;

/// <summary>An online service that others can wait for.</summary>
public abstract class Module : IInitializable
{
    private readonly TaskCompletionSource _initialized = new();

    public event Action? OnInitialized;

    /// <summary>As the log has it.</summary>
    public virtual string ModuleName => GetType().Name;

    public bool IsInitialized { get; private set; }

    public Task InitializedTask => _initialized.Task;

    /// <summary>Null until the module has been started.</summary>
    protected SocialModule? SocialModule { get; private set; }

    /// <summary>Derived modules call it first, and <see cref="SetInitialized"/> when they are ready.</summary>
    public virtual Task Initialize(SocialModule socialModule)
    {
        SocialModule = socialModule;
        return Task.CompletedTask;
    }

    protected void SetInitialized()
    {
        IsInitialized = true;
        OnInitialized?.Invoke();
        _initialized.TrySetResult();
    }
}
