using Movaria.Game.Online.Watching;
using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Accounts;

/// <summary>
/// Signs the player in, asks for his record, and keeps the sign of life going that shows him online. A game derives its own
/// with more in the request and the answer.
/// </summary>
public abstract partial class LoginFlow<TRequestData, TResponseData>(
    LoginUser.IRequest<TRequestData, TResponseData> loginRequest,
    DeleteUser.Request deleteUser,
    IEnumerable<ISignInHandler> signInHandlers,
    InternetTime internetTime,
    LoginSettings settings,
    Preferences preferences,
    Log log
) : ILoginFlow, IInitializable, IUpdatable
    where TRequestData : UserRequestData, new()
    where TResponseData : LoginUser.LoginData, new()
{
    private readonly Dictionary<string, ISignInHandler> _handlers = signInHandlers.ToDictionary(handler => handler.ProviderName);
    private readonly TaskCompletionSource _loginFinished = new();
    private CloudbaseAuth? _auth;
    private DatabaseReference? _root;
    private DatabaseReference? _onlineTime;
    private bool _hasAuthentication;
    private float _sinceSignOfLife;

    public event Action<EventOperationState, LoginUser.LoginData?>? OnLoggingIn;

    public event Action<EventOperationState, UserData?>? OnLoggingOut;

    public event Action<EventOperationState, UserData?>? OnAccountDeleting;

    public event Action? OnLoginFinished;

    public List<Func<LoginUser.LoginData, Task>> PostLoginTasks { get; } = [];

    public List<Func<LoginUser.LoginData?, Task>> PreLogoutTasks { get; } = [];

    public LoginUser.LoginData? LoginData { get; protected set; }

    public bool IsLoggedInAsAnonymous => Auth.CurrentUser?.IsAnonymous ?? true;

    public bool IsLoginFinished { get; private set; }

    public Task LoginFinishedTask => _loginFinished.Task;

    protected LoginUser.IRequest<TRequestData, TResponseData> Request => loginRequest;

    /// <summary>Whether this installation has never had a user. Its key finds him again even if this was forgotten.</summary>
    protected bool FirstSignIn => !preferences.Has(LoginConstants.CloudbaseUserID);

    private CloudbaseAuth Auth => _auth ?? throw new InvalidOperationException("The online services have not begun.");

    public virtual Task Initialize(SocialModule socialModule)
    {
        (_auth, _root) = (socialModule.CloudbaseAuth, socialModule.RootDatabaseReference);
        foreach (var handler in _handlers.Values)
            handler.Initialize(_auth);
        return Task.CompletedTask;
    }

    /// <summary>Gives a sign of life now and then.</summary>
    public void Update(float deltaTime)
    {
        if (!_hasAuthentication)
            return;
        _sinceSignOfLife += deltaTime;
        if (_sinceSignOfLife <= settings.UpdateOnlineStatusTimespan)
            return;
        _sinceSignOfLife = 0;
        UpdateOnlineStatus().Forget();
    }

    public async Task<LoginUser.LoginData> Login(CancellationToken cancellationToken = default)
    {
        LoginData = new LoginUser.LoginData();
        try
        {
            OnLoggingIn?.Invoke(EventOperationState.Started, null);
            LoginData = await LoginImpl(cancellationToken);
            if (LoginData.HasFailed)
            {
                log.Warning($"[Login Flow] {LoginData}");
                _hasAuthentication = false;
                OnLoggingIn?.Invoke(EventOperationState.Failed, LoginData);
                return LoginData;
            }

            await Finish(LoginData);
        }
        catch (Exception e)
        {
            Fail(e);
        }

        cancellationToken.ThrowIfCancellationRequested();
        return LoginData;
    }

    public bool LoggedInAndLinkedWith(string providerName) => GetSignInHandler(providerName)?.LoggedInAndLinked ?? false;

    protected ISignInHandler? GetSignInHandler(string providerName) => _handlers.GetValueOrDefault(providerName);

    /// <summary>By the provider that the player has linked, else as who this installation is.</summary>
    protected virtual Task<LoginUser.LoginData> LoginImpl(CancellationToken cancellationToken)
    {
        var linked = FirstSignIn ? null : _handlers.Values.FirstOrDefault(handler => handler.IsLinked);
        return linked is null ? GuestLogin(cancellationToken) : LoginWithHandler(linked, cancellationToken);
    }

    protected virtual Task<LoginUser.LoginData> GuestLogin(CancellationToken cancellationToken) =>
        Try(async () => await LoginRequest((await Resume(cancellationToken)).UserId, cancellationToken), cancellationToken);

    protected Task<LoginUser.LoginData> LoginWithHandler(ISignInHandler handler, CancellationToken cancellationToken) =>
        Try(
            async () =>
            {
                if (await handler.FindCredential(cancellationToken) is not { } credential)
                    return new LoginUser.LoginData { ErrorCode = ResponseErrorCode.Exception, Error = "Credential and Provider are null" };
                // On the first start the identity decides who plays; later it is joined to who is there.
                var user = FirstSignIn ? await Auth.SignIn(credential, cancellationToken) : await Resume(cancellationToken);
                try
                {
                    if (user.IsAnonymous)
                        await Auth.Link(credential, cancellationToken);
                }
                catch (Services.CallFailed e) when (e.Error == Services.CallError.AlreadyExists)
                {
                    // It opens another account, and the player didn't want to go over to that: he stays who he is.
                }

                Remember(user.UserId);
                return await LoginRequest(user.UserId, cancellationToken);
            },
            cancellationToken
        );

    protected virtual async Task<LoginUser.LoginData> LoginRequest(string userId, CancellationToken cancellationToken) =>
        await loginRequest.Call(new TRequestData { UserId = userId }, cancellationToken);

    private async Task<CloudUser> Resume(CancellationToken cancellationToken)
    {
        var user = Auth.CurrentUser ?? await Auth.SignInAnonymously(preferences.Get(LoginConstants.PlayerNickname, ""), cancellationToken);
        Remember(user.UserId);
        return user;
    }

    private async Task<LoginUser.LoginData> Try(Func<Task<LoginUser.LoginData>> login, CancellationToken cancellationToken)
    {
        try
        {
            return await login();
        }
        catch (Exception e)
        {
            cancellationToken.ThrowIfCancellationRequested();
            CloudbaseExceptionLog.Log(e, log);
            return new LoginUser.LoginData { ErrorCode = ResponseErrorCode.Exception, Error = e.Message };
        }
    }

    private async Task Finish(LoginUser.LoginData data)
    {
        _onlineTime = _root!.Child(LoginConstants.OnlineTime(data.UserData!.UserId));
        _hasAuthentication = true;
        UpdateOnlineStatus().Forget();
        foreach (var task in PostLoginTasks.ToArray())
            await task(data);
        IsLoginFinished = true;
        OnLoginFinished?.Invoke();
        _loginFinished.TrySetResult();
        OnLoggingIn?.Invoke(EventOperationState.Finished, data);
    }

    private void Fail(Exception e)
    {
        CloudbaseExceptionLog.Log(e, log);
        log.Error(e, "[Login Flow] The sign-in has failed");
        _hasAuthentication = false;
        LoginData ??= new LoginUser.LoginData();
        (LoginData.ErrorCode, LoginData.Error) = (ResponseErrorCode.Exception, e.Message);
        OnLoggingIn?.Invoke(EventOperationState.Failed, LoginData);
    }

    private void Remember(string userId) => preferences.Set(LoginConstants.CloudbaseUserID, userId);

    private async Task UpdateOnlineStatus()
    {
        try
        {
            if (_onlineTime is { } node)
                await node.SetValue(internetTime.UnixTimeMilliseconds);
        }
        catch (Services.CallFailed e)
        {
            // The next one comes in some seconds; until then the player looks as if he were away.
            log.Info($"[Login Flow] No sign of life: {e.Message}");
        }
    }
}
