using Movaria.Services.Requests;

namespace Movaria.Game.Online.Accounts;

/// <summary>A module whose data belong to who is signed in.</summary>
public abstract class ModuleLoginHandler(ILoginModule loginModule) : Module, ILoginHandler
{
    private readonly TaskCompletionSource _loginFinished = new();

    /// <summary>This module has taken over the user's data; also after each later sign-in.</summary>
    public event Action? OnLoginFinished;

    public bool IsLoginFinished { get; private set; }

    public Task LoginFinishedTask => _loginFinished.Task;

    protected ILoginModule LoginModule => loginModule;

    protected UserData? CurrentUserData { get; private set; }

    /// <summary>Derived modules call it last in their own start, before <see cref="Module.SetInitialized"/>.</summary>
    protected void SetupLoginListeners()
    {
        loginModule.OnLoggingIn += (state, data) => HandleUserLoggingIn(state, data).Forget();
        loginModule.OnAccountDeleting += (state, data) => HandleAccountDeleting(state, data).Forget();
    }

    protected virtual Task SetLoginData(LoginUser.LoginData? loginData)
    {
        if (loginData?.UserData is not { } user)
            return Task.CompletedTask;
        CurrentUserData = user;
        return SetUserData(user);
    }

    protected virtual Task SetUserData(UserData? userData) => Task.CompletedTask;

    /// <summary>The account is being deleted.</summary>
    protected virtual Task ResetLoginData() => Task.CompletedTask;

    /// <summary>The account is gone.</summary>
    protected virtual Task ClearLoginData() => Task.CompletedTask;

    protected void SetLoginFinished()
    {
        IsLoginFinished = true;
        OnLoginFinished?.Invoke();
        _loginFinished.TrySetResult();
    }

    private async Task HandleUserLoggingIn(EventOperationState state, LoginUser.LoginData? loginData)
    {
        if (state != EventOperationState.Finished)
            return;
        await SetLoginData(loginData);
        SetLoginFinished();
    }

    private Task HandleAccountDeleting(EventOperationState state, UserData? userData) =>
        state switch
        {
            EventOperationState.Started => ResetLoginData(),
            EventOperationState.Failed => SetUserData(userData),
            _ => ClearLoginData(),
        };
}
