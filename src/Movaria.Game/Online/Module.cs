namespace Movaria.Game.Online;

/// <summary>An online service that others can wait for.</summary>
public abstract class Module : IInitializable
{
    private readonly TaskCompletionSource _initialized = new();

    public event Action? OnInitialized;

    public string ModuleName => GetType().Name;

    public bool IsInitialized { get; private set; }

    public Task InitializedTask => _initialized.Task;

    public abstract Task Initialize(SocialModule socialModule);

    protected void SetInitialized()
    {
        IsInitialized = true;
        OnInitialized?.Invoke();
        _initialized.TrySetResult();
    }
}
