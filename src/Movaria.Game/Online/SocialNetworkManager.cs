namespace Movaria.Game.Online;

/// <summary>What a social network's own library has to offer. On a desktop there is none.</summary>
public interface ISocialNetwork
{
    bool IsInitialized { get; }

    void Initialize(Action onComplete);

    void ActivateApp();

    void SetAdvertiserTrackingEnabled(bool enabled);

    void SetAutoLogAppEventsEnabled(bool enabled);

    void SetDataProcessingOptions(params string[] options);
}

/// <summary>
/// Tells the network each time the player comes to the game, and what it may know of him. What is set too early waits until
/// the network is ready. Without a network it does nothing.
/// </summary>
public sealed class SocialNetworkManager(IEnumerable<ISocialNetwork> networks, Log log) : IInitializable, IAppEventsHandler
{
    private readonly ISocialNetwork? _network = networks.FirstOrDefault();

    public event Action? InitializedEvent;

    public Task Initialize(SocialModule socialModule)
    {
        ActivateApp();
        return Task.CompletedTask;
    }

    public void OnApplicationFocus(bool hasFocus) { }

    public void OnApplicationPause(bool pauseStatus)
    {
        if (!pauseStatus)
            ActivateApp();
    }

    public void SetAdvertiserTrackingEnabled(bool enabled) => WhenReady(network => network.SetAdvertiserTrackingEnabled(enabled));

    public void SetChildDirected(bool childDirected) =>
        WhenReady(network =>
        {
            network.SetAutoLogAppEventsEnabled(!childDirected);
            network.SetAdvertiserTrackingEnabled(!childDirected);
            if (childDirected)
                network.SetDataProcessingOptions("LDU");
        });

    private void ActivateApp()
    {
        try
        {
            if (_network is { IsInitialized: true })
                _network.ActivateApp();
            else
                _network?.Initialize(OnInitComplete);
        }
        catch (Exception exception)
        {
            log.Error(exception, $"{nameof(SocialNetworkManager)}: {exception.Message}");
        }
    }

    private void OnInitComplete()
    {
        _network!.ActivateApp();
        var waiting = InitializedEvent;
        InitializedEvent = null;
        waiting?.Invoke();
    }

    private void WhenReady(Action<ISocialNetwork> change)
    {
        if (_network is { IsInitialized: true } network)
            change(network);
        else if (_network is not null)
            InitializedEvent += () => change(_network);
    }
}
