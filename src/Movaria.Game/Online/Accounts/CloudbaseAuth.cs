using Movaria.Services;
using Movaria.Services.Clients;

namespace Movaria.Game.Online.Accounts;

/// <summary>Proves an identity that a provider knows, for example a name with its password.</summary>
public sealed record AuthCredential(string ProviderId, string Name, string Password);

/// <param name="ProviderIds">The providers that the account is linked with. Without any it is anonymous.</param>
public sealed record CloudUser(string UserId, IReadOnlyList<string> ProviderIds)
{
    public bool IsAnonymous => ProviderIds.Count == 0;
}

/// <summary>Who is signed in to the back end. An installation always finds its own user again.</summary>
public sealed class CloudbaseAuth(Cloud cloud, CloudChoice choice)
{
    /// <summary>The only provider that the back end itself knows.</summary>
    public const string PasswordProvider = "password";

    public CloudUser? CurrentUser => cloud.IsSignedIn ? new CloudUser(cloud.UserId, cloud.IsAnonymous ? [] : [PasswordProvider]) : null;

    /// <param name="nickname">What a new account is called.</param>
    public async Task<CloudUser> SignInAnonymously(string nickname = "", CancellationToken cancel = default)
    {
        await cloud.SignIn(await choice.FindInstallation(), nickname, cancel);
        return CurrentUser!;
    }

    /// <summary>Goes over to the account with this identity. An anonymous one that is left for it is deleted.</summary>
    public async Task<CloudUser> SignIn(AuthCredential credential, CancellationToken cancel = default)
    {
        RequireKnown(credential);
        if (!cloud.IsSignedIn)
            await SignInAnonymously(cancel: cancel);
        if (cloud.IsAnonymous)
            await cloud.SwitchTo(credential.Name, credential.Password, cancel);
        else
            await cloud.SignIn(credential.Name, credential.Password, cancel);
        return CurrentUser!;
    }

    /// <summary>Throws <see cref="CallFailed"/> with <see cref="CallError.AlreadyExists"/> if the identity belongs to another account.</summary>
    public Task Link(AuthCredential credential, CancellationToken cancel = default)
    {
        RequireKnown(credential);
        return cloud.Link(credential.Name, credential.Password, cancel);
    }

    public Task Unlink(string providerId, CancellationToken cancel = default) =>
        CurrentUser?.ProviderIds.Contains(providerId) == true ? cloud.Unlink(cancel) : Task.CompletedTask;

    public Task SignOut() => cloud.SignOut();

    // The back end can't ask other providers whether an identity is true, so it takes none of theirs.
    private static void RequireKnown(AuthCredential credential)
    {
        if (credential.ProviderId != PasswordProvider)
            throw new CallFailed(CallError.Unimplemented, $"the back end doesn't know the provider {credential.ProviderId}");
    }
}
