using Movaria.Game.Online.Friends;
using Movaria.Game.Online.Saves;
using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Accounts;

/// <summary>What the game tells when it signs in.</summary>
public sealed record GameLoginRequestData : UserRequestData
{
    public string ClientVersion { get; init; } = "";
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

    protected override async Task<LoginUser.LoginData> LoginRequest(string userId, CancellationToken cancellationToken)
    {
        var data = await Request.Call(new GameLoginRequestData { UserId = userId, ClientVersion = DeviceInfo.Version }, cancellationToken);
        if (data.UserData is { } user && new PlayerData(user).Nickname is { Length: > 0 } nickname)
            _preferences.Set(LoginConstants.PlayerNickname, nickname);
        return data;
    }
}
