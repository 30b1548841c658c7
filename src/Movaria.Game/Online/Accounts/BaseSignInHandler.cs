using Movaria.Services;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Accounts;

/// <summary>All of a sign-in handler that doesn't depend on its provider.</summary>
public abstract class BaseSignInHandler(Preferences preferences, Log log) : ISignInHandler
{
    private CloudbaseAuth? _auth;

    public abstract string ProviderName { get; }

    public bool IsLinked => KeystashLoginToken != "" && preferences.Has(KeystashLoginToken);

    public bool LoggedInAndLinked => IsLinked && _auth?.CurrentUser is { IsAnonymous: false } user && user.ProviderIds.Contains(AuthProviderId);

    /// <summary>The preference that says that the player has signed in here; empty for a provider that is asked only once.</summary>
    protected abstract string KeystashLoginToken { get; }

    protected abstract string AuthProviderId { get; }

    public void Initialize(CloudbaseAuth auth) => _auth = auth;

    public abstract Task<AuthCredential?> GetCredential();

    public virtual Task<FederatedProvider?> GetProvider() => Task.FromResult<FederatedProvider?>(null);

    public async Task<LinkResponseData> Link(
        LinkConfiguration? linkConfiguration,
        Func<string, CancellationToken, Task> updateUser,
        CancellationToken cancellationToken
    )
    {
        var response = new LinkResponseData();
        try
        {
            if (_auth?.CurrentUser is not { } user)
                return Failed(ResponseErrorCode.UnAuthenticated, $"[{ProviderName}LoginHandler] Not signed in");
            if (await this.FindCredential(cancellationToken) is not { } credential)
                return Failed(ResponseErrorCode.Exception, "Credential and Provider are null");
            await Link(_auth, user, credential, linkConfiguration, response, cancellationToken);
            if (response is { HasUserChanged: true, UserId: { } id })
                await updateUser(id, cancellationToken);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            log.Error(e);
            response = Failed(ResponseErrorCode.Exception, e.Message);
        }

        cancellationToken.ThrowIfCancellationRequested();
        return response;

        LinkResponseData Failed(ResponseErrorCode code, string error)
        {
            log.Error(error);
            return new LinkResponseData { ErrorCode = code, Error = error };
        }
    }

    public async Task Reauthenticate(CancellationToken cancellationToken)
    {
        if (_auth?.CurrentUser is null || !IsLinked)
            return;
        var credential = await this.FindCredential(cancellationToken)
            ?? throw new InvalidOperationException("Retrieved Credential and Provider are both null");
        await _auth.SignIn(credential, cancellationToken);
    }

    public virtual async Task UnlinkRequest(CancellationToken cancellationToken)
    {
        if (_auth?.CurrentUser is null || !IsLinked)
            return;
        await _auth.Unlink(AuthProviderId, cancellationToken);
        preferences.Remove(KeystashLoginToken);
        preferences.Save();
    }

    private static async Task Link(
        CloudbaseAuth auth,
        CloudUser user,
        AuthCredential credential,
        LinkConfiguration? configuration,
        LinkResponseData response,
        CancellationToken cancel
    )
    {
        try
        {
            await auth.Link(credential, cancel);
        }
        catch (CallFailed e) when (e.Error == CallError.FailedPrecondition && !user.IsAnonymous)
        {
            // It has this provider already.
        }
        catch (CallFailed e) when (e.Error == CallError.AlreadyExists && user.IsAnonymous)
        {
            if (configuration?.GetAccountSwitchConfirmation is not { } confirm || await confirm() == SelectionOption.NO)
                return;
            response.UserId = (await auth.SignIn(credential, cancel)).UserId;
            response.HasUserChanged = true;
        }
    }
}
