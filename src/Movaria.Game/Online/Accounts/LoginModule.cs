using Movaria.Services.Requests;

namespace Movaria.Game.Online.Accounts;

/// <summary>The sign-in as everybody else sees it: its calls answer, whatever goes wrong.</summary>
public class LoginModule(ILoginFlow loginFlow, Log log) : Module, ILoginModule
{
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
        SetInitialized();
    }

    public Task<LoginUser.LoginData> Login(CancellationToken cancellationToken = default) => Guard(loginFlow.Login, cancellationToken);

    public Task<LogoutUser.ResponseData> Logout(CancellationToken cancellationToken = default) => Guard(loginFlow.Logout, cancellationToken);

    public Task<DeleteUser.ResponseData> DeleteAccount(CancellationToken cancellationToken = default) =>
        Guard(loginFlow.DeleteAccount, cancellationToken);

    private async Task<T> Guard<T>(Func<CancellationToken, Task<T>> call, CancellationToken cancellationToken)
        where T : ResponseData, new()
    {
        try
        {
            return await call(cancellationToken);
        }
        catch (Exception e)
        {
            cancellationToken.ThrowIfCancellationRequested();
            log.Error(e, "[LoginModule] A call has failed");
            return new T { ErrorCode = ResponseErrorCode.Exception, Error = e.Message };
        }
    }
}
