namespace Movaria.Game.Online.Accounts;

/// <summary>Adds the providers by which a player can join his account to an identity elsewhere.</summary>
public sealed class GameLoginModule(LoginFlow loginFlow, Log log) : LoginModule(loginFlow, log)
{
    public bool LoggedInAndLinkedWith(ProviderType provider) => loginFlow.LoggedInAndLinkedWith($"{provider}");

    public Task<LinkResponseData> LinkWith(
        ProviderType provider,
        LinkConfiguration? linkConfiguration = null,
        CancellationToken cancellationToken = default
    ) => loginFlow.LinkWith($"{provider}", linkConfiguration, cancellationToken);
}
