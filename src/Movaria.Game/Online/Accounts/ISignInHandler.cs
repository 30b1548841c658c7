using Movaria.Services.Requests;

namespace Movaria.Game.Online.Accounts;

public enum SelectionOption
{
    YES = 0,
    NO = 1,
}

/// <summary>
/// For a screen that links accounts. The game has none and never makes this; the sample's <c>EditUserPanel</c> has the answer for it.
/// </summary>
/// <param name="GetAccountSwitchConfirmation">Asks the player whether to go over to the account that has this identity already.</param>
public sealed record LinkConfiguration(Func<Task<SelectionOption>>? GetAccountSwitchConfirmation = null);

public sealed class LinkResponseData : ResponseData
{
    /// <summary>After a switch, the account that is signed in now.</summary>
    public string? UserId { get; set; }

    public bool HasUserChanged { get; set; }
}

/// <summary>
/// Joins the account to an identity elsewhere. Desktop systems have none to offer, so no screen of the game leads to it; the
/// sample application shows how it is used.
/// </summary>
public interface ISignInHandler
{
    string ProviderName { get; }

    bool IsLinked { get; }

    bool LoggedInAndLinked { get; }

    void Initialize(CloudbaseAuth auth);

    /// <summary>Null if the provider has none to give.</summary>
    Task<AuthCredential?> GetCredential();

    /// <summary>Comes after that: for a provider that asks the player itself, for example in a browser.</summary>
    Task<FederatedProvider?> GetProvider();

    /// <param name="updateUser">Gets the id of the other account, if linking ended with it.</param>
    Task<LinkResponseData> Link(
        LinkConfiguration? linkConfiguration,
        Func<string, CancellationToken, Task> updateUser,
        CancellationToken cancellationToken
    );

    Task Reauthenticate(CancellationToken cancellationToken);

    Task UnlinkRequest(CancellationToken cancellationToken);
}

/// <param name="Ask">Takes as long as the player does.</param>
public sealed record FederatedProvider(Func<CancellationToken, Task<AuthCredential>> Ask);

public static class SignInHandlerExtensions
{
    public static async Task<AuthCredential?> FindCredential(this ISignInHandler handler, CancellationToken cancellationToken) =>
        await handler.GetCredential() ?? (await handler.GetProvider() is { } provider ? await provider.Ask(cancellationToken) : null);
}
