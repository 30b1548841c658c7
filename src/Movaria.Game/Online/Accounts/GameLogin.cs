using Movaria.Game.Online.Friends;
using Movaria.Game.Online.Saves;
using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Accounts;

/// <summary>What the game tells when it signs in.</summary>
public sealed record GameLoginRequestData : UserRequestData
{
    public string ClientVersion { get; init; } = "";

    // For trying out another shop, calendar or set of goods. The game itself sends none.
    public Dictionary<string, string>? ShopOverride { get; init; }

    public string? NewUserInventoryOverride { get; init; }

    public Dictionary<string, string>? CalendarOverride { get; init; }

    public bool EconomySystemEnabled { get; init; }
}

public sealed class GameLoginValidator : UserRequestDataValidator<GameLoginRequestData>
{
    public override void Validate(GameLoginRequestData requestData)
    {
        base.Validate(requestData);
        if (string.IsNullOrEmpty(requestData.ClientVersion))
            ThrowException("clientVersion param is empty");
    }
}

/// <summary>All that the game shows right after a sign-in.</summary>
public sealed class GameLoginData : LoginUser.LoginData
{
    public FriendsListData? FriendsListData { get; set; }

    public GetFriendRequests.ResponseData? FriendRequestsData { get; set; }

    public InvitationsData? MultiplayerInvitesData { get; set; }

    public CloudSaveAnswer? GameStateData { get; set; }
}

public sealed class GameLoginRequest : LoginUser.Request<GameLoginRequestData, GameLoginData, GameLoginValidator>;

/// <summary>The game's sign-in: no question, and the same player each time.</summary>
public sealed class LoginFlow(
    GameLoginRequest loginRequest,
    DeleteUser.Request deleteUser,
    IEnumerable<ISignInHandler> signInHandlers,
    InternetTime internetTime,
    LoginSettings settings,
    Preferences preferences,
    Log log
) : LoginFlow<GameLoginRequestData, GameLoginData>(loginRequest, deleteUser, signInHandlers, internetTime, settings, preferences, log)
{
    private readonly Preferences _preferences = preferences;

    public ISignInHandler? GetProvider(ProviderType provider) => GetSignInHandler($"{provider}");

    /// <summary>The very first time the system's game services are asked who plays; later the account is there already.</summary>
    protected override async Task<LoginUser.LoginData> LoginImpl(CancellationToken cancellationToken)
    {
        if (FirstSignIn && GetProvider(ProviderType.GameServices) is { } handler)
        {
            var data = await LoginWithHandler(handler, cancellationToken);
            if (!data.HasFailed)
                return data;
        }

        return await base.LoginImpl(cancellationToken);
    }

    protected override async Task<LoginUser.LoginData> LoginRequest(string userId, CancellationToken cancellationToken)
    {
        var data = await Request.Call(new GameLoginRequestData { UserId = userId, ClientVersion = DeviceInfo.Version }, cancellationToken);
        if (data.UserData is { } user && new PlayerData(user).Nickname is { Length: > 0 } nickname)
            _preferences.Set(LoginConstants.PlayerNickname, nickname);
        return data;
    }
}
