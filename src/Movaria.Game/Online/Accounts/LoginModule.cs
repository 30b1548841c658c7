/*
 * Wraps the login flow for the rest of the game, passing on its state and events and turning its
 * exceptions into answers with an error code. FindUser waits until the module has begun, joins the
 * sign-in under way or starts one, and gives the user or null. Ask builds on it to run a call with
 * the user's id. Login, Logout and DeleteAccount go through Guard, which lets only the caller's
 * own cancellation out as an exception.
 */
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Accounts;

/// <summary>The sign-in as everybody else sees it: its calls answer, whatever goes wrong.</summary>
public class LoginModule(ILoginFlow loginFlow, Log log) : Module, ILoginModule
{
    /// <summary>Seconds after the start of the game until the services have begun.</summary>
    private const float LongestStart = 10;

    /// <summary>
    /// The sign-in that callers of FindUser wait for together. It starts out completed, so the
    /// first of them begins a real one.
    /// </summary>
    private Task _signingIn = Task.CompletedTask;

    public event Action<EventOperationState, LoginUser.LoginData?>? OnLoggingIn;

    public event Action<EventOperationState, UserData?>? OnLoggingOut;

    public event Action<EventOperationState, UserData?>? OnAccountDeleting;

    public event Action? OnLoginFinished;

    public override string ModuleName => "LoginModule";

    public bool IsLoggedInAsAnonymous => loginFlow.IsLoggedInAsAnonymous;

    public LoginUser.LoginData? LoginData => loginFlow.LoginData;

    public List<Func<LoginUser.LoginData, Task>> PostLoginTasks => loginFlow.PostLoginTasks;

    public List<Func<LoginUser.LoginData?, Task>> PreLogoutTasks => loginFlow.PreLogoutTasks;

    public bool IsLoginFinished => loginFlow.IsLoginFinished;

    public Task LoginFinishedTask => loginFlow.LoginFinishedTask;

    public override async Task Initialize(SocialModule socialModule)
    {
        await base.Initialize(socialModule);
        loginFlow.OnLoggingIn += (state, data) => OnLoggingIn?.Invoke(state, data);
        loginFlow.OnLoggingOut += (state, data) => OnLoggingOut?.Invoke(state, data);
        loginFlow.OnAccountDeleting += (state, data) => OnAccountDeleting?.Invoke(state, data);
        loginFlow.OnLoginFinished += () => OnLoginFinished?.Invoke();
        // Comes after the relays, because FindUser holds back its sign-in until now and the events
        // of that sign-in must find them attached.
        SetInitialized();
    }

    public async Task<UserData?> FindUser(CancellationToken cancellationToken = default)
    {
        if (!IsInitialized && !await Wait.Until(() => IsInitialized, LongestStart, cancellationToken))
            return null;
        // Login gets no token here, since others may be waiting for the same task; a caller who
        // cancels ends just his own wait below. A failed sign-in leaves SignedIn null, so the next
        // call tries again.
        if (SignedIn is null && _signingIn.IsCompleted)
            _signingIn = Login();
        await _signingIn.WaitAsync(cancellationToken);
        return SignedIn;
    }

    /// <summary>
    /// The call can run twice, the second time with another id, so it must use the id it is given.
    /// The second answer stands, whatever it says.
    /// </summary>
    public async Task<T> Ask<T>(Func<string, Task<T>> call, CancellationToken cancellationToken = default)
        where T : ResponseData, new()
    {
        if (await FindUser(cancellationToken) is not { } me)
            return new T { ErrorCode = ResponseErrorCode.UnAuthenticated, Error = "Nobody is signed in" };
        var answer = await call(me.UserId);
        // He has deleted the account on another of his machines. As there, he goes on as a new player.
        return answer.ErrorCode == ResponseErrorCode.UnAuthenticated && await FindUser(cancellationToken) is { } anew
            ? await call(anew.UserId)
            : answer;
    }

    public Task<LoginUser.LoginData> Login(CancellationToken cancellationToken = default) => Guard(loginFlow.Login, cancellationToken);

    public Task<LogoutUser.ResponseData> Logout(CancellationToken cancellationToken = default) => Guard(loginFlow.Logout, cancellationToken);

    public Task<DeleteUser.ResponseData> DeleteAccount(CancellationToken cancellationToken = default) =>
        Guard(loginFlow.DeleteAccount, cancellationToken);

    /// <summary>Without a session he is somebody whom the back end no longer knows.</summary>
    private UserData? SignedIn =>
        LoginData is { HasFailed: false } data && SocialModule?.CloudbaseAuth.CurrentUser is not null ? data.UserData : null;

    private async Task<T> Guard<T>(Func<CancellationToken, Task<T>> call, CancellationToken cancellationToken)
        where T : ResponseData, new()
    {
        try
        {
            return await call(cancellationToken);
        }
        catch (Exception e)
        {
            // Asks the token, not the type of the exception: a timeout inside the flow still
            // becomes an error answer.
            cancellationToken.ThrowIfCancellationRequested();
            log.Error(e, "[LoginModule] A call has failed");
            return new T { ErrorCode = ResponseErrorCode.Exception, Error = e.Message };
        }
    }
}
