using Movaria.Game.Online.Friends;
using Movaria.Services.Requests;

namespace Movaria.Sample.Login;

/// <summary>The sample's sign-in: what it tells, and all that its panels show right afterwards.</summary>
public static class LoginUser
{
    public sealed record RequestData : UserRequestData
    {
        public string ClientVersion { get; init; } = "";

        public Dictionary<string, string>? ShopOverride { get; init; }

        public string? NewUserInventoryOverride { get; init; }

        public Dictionary<string, string>? CalendarOverride { get; init; }

        public bool EconomySystemEnabled { get; init; }
    }

    public sealed class RequestDataValidator : UserRequestDataValidator<RequestData>
    {
        public override void Validate(RequestData requestData)
        {
            base.Validate(requestData);
            Require(requestData.ClientVersion, "ClientVersion");
        }
    }

    public sealed class Request : Services.Requests.LoginUser.Request<RequestData, LoginData, RequestDataValidator>;

    public sealed class LoginData : Services.Requests.LoginUser.LoginData
    {
        public FriendsListData? FriendsListData { get; set; }

        public GetFriendRequests.ResponseData? FriendRequestsData { get; set; }

        public InvitationsData? MultiplayerInvitesData { get; set; }

        public GameStates.GetGameState.ResponseData? GameStateData { get; set; }
    }
}
