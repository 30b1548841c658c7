using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Sample.Login;

/// <summary>Adds the sample's own request and answer to the sign-in.</summary>
public sealed class LoginFlow(
    LoginUser.Request loginRequest,
    DeleteUser.Request deleteUser,
    IEnumerable<ISignInHandler> signInHandlers,
    InternetTime internetTime,
    LoginSettings settings,
    Preferences preferences,
    Log log
) : LoginFlow<LoginUser.RequestData, LoginUser.LoginData>(loginRequest, deleteUser, signInHandlers, internetTime, settings, preferences, log)
{
    private readonly Log _log = log;

    /// <summary>What the back end is asked to do differently for this user. Go on from here to try out another shop or calendar.</summary>
    public LoginUser.RequestData Overrides { get; set; } = new();

    public ISignInHandler? GetProvider(ProviderType providerType) => GetSignInHandler($"{providerType}");

    protected override async Task<Services.Requests.LoginUser.LoginData> LoginRequest(string userId, CancellationToken cancellationToken)
    {
        try
        {
            var body = Overrides with { UserId = userId, ClientVersion = DeviceInfo.Version };
            return LoginData = await Request.Call(body, cancellationToken);
        }
        catch (Exception e)
        {
            cancellationToken.ThrowIfCancellationRequested();
            _log.Error(e, "[Login Flow] The request was refused");
            return new LoginUser.LoginData { ErrorCode = ResponseErrorCode.Exception, Error = e.Message };
        }
    }
}

/// <summary>Adds the providers by which a user can join his account to an identity elsewhere.</summary>
public sealed class LoginModule(LoginFlow loginFlow, Log log) : Game.Online.Accounts.LoginModule(loginFlow, log)
{
    private readonly Log _log = log;

    public bool LoggedInAndLinkedWith(ProviderType providerType) => loginFlow.LoggedInAndLinkedWith($"{providerType}");

    /// <summary>Answers whatever goes wrong; only a cancellation throws.</summary>
    public async Task<LinkResponseData> LinkWith(
        ProviderType providerType,
        LinkConfiguration? linkConfiguration = null,
        CancellationToken cancellationToken = default
    )
    {
        try
        {
            return await loginFlow.LinkWith($"{providerType}", linkConfiguration, cancellationToken);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            _log.Error(e, "[LoginModule] Linking has failed");
            return new LinkResponseData { ErrorCode = ResponseErrorCode.Exception, Error = e.Message };
        }
    }
}
