using Movaria.Services.Requests;

namespace Movaria.Game.Online.Accounts;

public abstract partial class LoginFlow<TRequestData, TResponseData>
{
    /// <summary>Joins the account to a provider, or goes over to the account that has that identity already.</summary>
    public async Task<LinkResponseData> LinkWith(
        string providerName,
        LinkConfiguration? linkConfiguration = null,
        CancellationToken cancellationToken = default
    )
    {
        LinkResponseData response;
        try
        {
            response = GetSignInHandler(providerName) is { } handler
                ? await handler.Link(linkConfiguration, UpdateUser, cancellationToken)
                : new LinkResponseData { ErrorCode = ResponseErrorCode.Exception, Error = "Provider not found" };
        }
        catch (Exception e)
        {
            // The player may have turned back at the provider: that is no fault.
            if (e is not OperationCanceledException)
                log.Error(e);
            response = new LinkResponseData { ErrorCode = ResponseErrorCode.Exception, Error = e.Message };
        }

        cancellationToken.ThrowIfCancellationRequested();
        return response;
    }

    /// <summary>Takes the account off its providers. The installation stays signed in to it.</summary>
    public async Task<LogoutUser.ResponseData> Logout(CancellationToken cancellationToken = default)
    {
        var response = new LogoutUser.ResponseData();
        try
        {
            OnLoggingOut?.Invoke(EventOperationState.Started, LoginData?.UserData);
            await RunPreLogoutTasks();
            await Unlink(cancellationToken);
            OnLoggingOut?.Invoke(EventOperationState.Finished, LoginData?.UserData);
        }
        catch (Exception e)
        {
            CloudbaseExceptionLog.Log(e, log);
            log.Error(e, "[Login Flow] The sign-out has failed");
            (response.ErrorCode, response.Error) = (ResponseErrorCode.Exception, e.Message);
            OnLoggingOut?.Invoke(EventOperationState.Failed, LoginData?.UserData);
        }

        cancellationToken.ThrowIfCancellationRequested();
        return response;
    }

    public Task<DeleteUser.ResponseData> DeleteAccount(CancellationToken cancellationToken = default) =>
        DeleteAccountImpl(isSilent: false, cancellationToken);

    /// <summary>The same without telling anybody.</summary>
    protected Task<DeleteUser.ResponseData> DeleteAccountSilent(CancellationToken cancellationToken) =>
        DeleteAccountImpl(isSilent: true, cancellationToken);

    /// <summary>Adopts the account that linking has ended with.</summary>
    protected virtual async Task UpdateUser(string userId, CancellationToken cancellationToken)
    {
        try
        {
            if (string.IsNullOrEmpty(userId))
            {
                log.Error(
                    "[Login Flow] Something went wrong with account switching, user id is null or empty! SignIn Anonymously again and continue."
                );
                userId = (await Resume(cancellationToken)).UserId;
            }

            OnLoggingIn?.Invoke(EventOperationState.Started, null);
            _hasAuthentication = false;
            LoginData = await LoginRequest(userId, cancellationToken);
            if (LoginData.HasFailed)
            {
                OnLoggingIn?.Invoke(EventOperationState.Failed, null);
                return;
            }

            Remember(userId);
            preferences.Save();
            await Finish(LoginData);
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    protected virtual async Task<DeleteUser.ResponseData> DeleteAccountImpl(bool isSilent, CancellationToken cancellationToken)
    {
        // A player with a record but without a session has deleted the account on another machine.
        if ((Auth.CurrentUser?.UserId ?? LoginData?.UserData?.UserId) is not { } userId)
            return new DeleteUser.ResponseData { ErrorCode = ResponseErrorCode.UnAuthenticated, Error = "Can not delete account, not signed in!" };

        DeleteUser.ResponseData response;
        var node = _onlineTime;
        try
        {
            Tell(EventOperationState.Started, LoginData?.UserData);
            (_onlineTime, _hasAuthentication, _sinceSignOfLife) = (null, false, 0);
            await RunPreLogoutTasks();
            await Unlink(cancellationToken);
            response = await deleteUser.Call(new UserRequestData { UserId = userId }, cancellationToken);
        }
        catch (Exception e)
        {
            CloudbaseExceptionLog.Log(e, log);
            if (!cancellationToken.IsCancellationRequested)
                log.Error(e, "[Login Flow] The account could not be deleted");
            response = new DeleteUser.ResponseData { ErrorCode = ResponseErrorCode.Exception, Error = e.Message };
        }

        if (response.ErrorCode == ResponseErrorCode.UnAuthenticated)
        {
            // The back end doesn't know the account any more: it was deleted elsewhere, which is what the player wants.
            log.Info($"[Login Flow] ErrorCode: {response.ErrorCode}");
            response = new DeleteUser.ResponseData { Deleted = true };
        }

        if (response.HasFailed)
        {
            (_onlineTime, _hasAuthentication) = (node, node is not null);
            Tell(EventOperationState.Failed, LoginData?.UserData);
        }
        else
        {
            await Forget();
        }

        cancellationToken.ThrowIfCancellationRequested();
        return response;

        async Task Forget()
        {
            try
            {
                await Auth.SignOut();
            }
            catch (Services.CallFailed e)
            {
                // Its session has gone with the account.
                log.Info($"[Login Flow] The sign-out wasn't answered: {e.Message}");
            }

            LoginData = null;
            preferences.Remove(LoginConstants.CloudbaseUserID);
            preferences.Remove(LoginConstants.PlayerNickname);
            Tell(EventOperationState.Finished, null);
        }

        void Tell(EventOperationState state, UserData? data)
        {
            if (!isSilent)
                OnAccountDeleting?.Invoke(state, data);
        }
    }

    private async Task RunPreLogoutTasks()
    {
        foreach (var task in PreLogoutTasks.ToArray())
            await task(LoginData);
    }

    private async Task Unlink(CancellationToken cancellationToken)
    {
        // Whoever has turned back while joining his account to a provider is still a guest: proving that identity would take
        // him over to the account that has it.
        bool isGuest = IsLoggedInAsAnonymous;
        foreach (var handler in _handlers.Values.Where(handler => handler.IsLinked))
        {
            if (!isGuest)
                await handler.Reauthenticate(cancellationToken);
            await handler.UnlinkRequest(cancellationToken);
        }
    }
}
