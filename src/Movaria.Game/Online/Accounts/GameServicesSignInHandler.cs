namespace Movaria.Game.Online.Accounts;

public enum GameServicesStatus
{
    Success,
    Canceled,
    InternalError,

    /// <summary>This system has no such services.</summary>
    Unavailable,
}

/// <summary>Players' accounts that come with the system.</summary>
public interface IGameServices
{
    /// <summary>May ask the player once, so it takes as long as he does.</summary>
    Task<GameServicesStatus> Authenticate();

    /// <summary>After a success: good once, for proving to a back end who plays.</summary>
    string ServerAuthCode { get; }

    void SignOut();
}

/// <summary>Desktop systems have none.</summary>
public sealed class NoGameServices : IGameServices
{
    public string ServerAuthCode => "";

    public Task<GameServicesStatus> Authenticate() => Task.FromResult(GameServicesStatus.Unavailable);

    public void SignOut() { }
}

/// <summary>Signs the player in as whom the system's game services know him.</summary>
public sealed class GameServicesSignInHandler(IGameServices services, Preferences preferences, Log log) : BaseSignInHandler(preferences, log)
{
    private readonly Log _log = log;

    public override string ProviderName => nameof(ProviderType.GameServices);

    // It is never linked, and so the player is asked at his first start only.
    protected override string KeystashLoginToken => "";

    protected override string AuthProviderId => "";

    /// <summary>The code goes into the credential and nowhere else.</summary>
    public override async Task<AuthCredential?> GetCredential() => new(ProviderName, "", await SignInAsync());

    public override async Task UnlinkRequest(CancellationToken cancellationToken)
    {
        await base.UnlinkRequest(cancellationToken);
        services.SignOut();
    }

    private async Task<string> SignInAsync()
    {
        var status = await services.Authenticate();
        if (status == GameServicesStatus.Success)
            return services.ServerAuthCode;
        _log.Info($"Failed to log in to the game services. Status: {status}");
        throw new InvalidOperationException($"[{ProviderName}LoginHandler] {ProviderName} SignIn failed");
    }
}
