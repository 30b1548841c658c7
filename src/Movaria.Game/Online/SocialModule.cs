using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Watching;
using Movaria.Services.Clients;
using Movaria.Services.Requests;

namespace Movaria.Game.Online;

public interface IInitializable
{
    Task Initialize(SocialModule socialModule);
}

/// <summary>A service that wants to be called in each frame, also in the menus.</summary>
public interface IUpdatable
{
    void Update(float deltaTime);
}

/// <summary>A service that follows whether the player is at the game.</summary>
public interface IAppEventsHandler
{
    void OnApplicationFocus(bool hasFocus);

    void OnApplicationPause(bool pauseStatus);
}

/// <summary>How far something has come that others hear of.</summary>
public enum EventOperationState
{
    Started,
    Failed,
    Finished,
}

/// <summary>
/// Starts the online services one after another, in the order of their registration, and hands them the back end. One
/// that fails is left out.
/// </summary>
public sealed class SocialModule(
    RemoteConfigModule configuration,
    CloudChoice choice,
    IEnumerable<ICloudRequest> requests,
    IEnumerable<IInitializable> initializables,
    IEnumerable<IUpdatable> updatables,
    IEnumerable<IAppEventsHandler> appEventsHandlers,
    Log log
)
{
    private readonly IUpdatable[] _updatables = [.. updatables];
    private readonly IAppEventsHandler[] _appEventsHandlers = [.. appEventsHandlers];
    private Cloud? _cloud;
    private CloudbaseAuth? _auth;
    private Task? _configured;

    /// <summary>Chosen when it is first needed: the configuration can name a server.</summary>
    public Cloud Cloud => _cloud ??= choice.Open();

    public bool IsRemote => choice.IsRemote;

    public CloudbaseAuth CloudbaseAuth => _auth ??= new CloudbaseAuth(Cloud, choice);

    public DatabaseReference RootDatabaseReference => new(Cloud, "");

    /// <summary>
    /// The first call begins, and makes the server's address known at once. The result ends when all values are there, which a
    /// silent server can delay by ten seconds.
    /// </summary>
    public Task ReadConfiguration() => _configured ??= Start(configuration);

    public async Task Initialize()
    {
        foreach (var request in requests)
            request.Initialize(Cloud);
        foreach (var service in initializables)
            await Start(service);
    }

    public void Update(float deltaTime)
    {
        foreach (var service in _updatables)
            service.Update(deltaTime);
    }

    public void OnApplicationFocus(bool hasFocus) => Array.ForEach(_appEventsHandlers, handler => handler.OnApplicationFocus(hasFocus));

    public void OnApplicationPause(bool pauseStatus) => Array.ForEach(_appEventsHandlers, handler => handler.OnApplicationPause(pauseStatus));

    public DataListener GetDataListener(string path) => new(path, RootDatabaseReference, new DefaultPath(), log);

    public DataListener GetDataListener(string path, IPathSolver solver) => new(path, RootDatabaseReference, solver, log);

    /// <summary>Points a listener to another path, or makes one.</summary>
    public DataListener UpdateDataListener(DataListener? dataListener, string path) => UpdateDataListener(dataListener, path, new DefaultPath());

    public DataListener UpdateDataListener(DataListener? dataListener, string path, IPathSolver solver)
    {
        if (dataListener is null)
            return GetDataListener(path, solver);
        dataListener.Update(path, RootDatabaseReference, solver);
        return dataListener;
    }

    private async Task Start(IInitializable service)
    {
        try
        {
            await service.Initialize(this);
        }
        catch (Exception exception)
        {
            log.Error(exception, $"[SocialModule] {service.GetType().Name} could not be started");
        }
    }
}
