using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Watching;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Friends;

/// <summary>
/// Tells when one of the signed-in user's lists has changed. The lists themselves are asked for by who shows them. The
/// listeners stay the same when somebody else signs in.
/// </summary>
public sealed class FriendsModule(ILoginModule loginModule) : ModuleLoginHandler(loginModule)
{
    /// <summary>Null before the first sign-in, as are the others.</summary>
    public DataListener? FriendsListUpdated { get; private set; }

    public DataListener? FriendRequestsUpdated { get; private set; }

    public DataListener? MultiplayerInvitesUpdated { get; private set; }

    public override async Task Initialize(SocialModule socialModule)
    {
        await base.Initialize(socialModule);
        SetupLoginListeners();
        SetInitialized();
    }

    protected override Task SetUserData(UserData? userData)
    {
        if (userData is null || SocialModule is not { } root)
            return Task.CompletedTask;
        FriendsListUpdated = root.UpdateDataListener(FriendsListUpdated, $"friends/{userData.UserId}/timeupdated");
        FriendRequestsUpdated = root.UpdateDataListener(FriendRequestsUpdated, $"friend_requests/{userData.UserId}/timeupdated");
        MultiplayerInvitesUpdated = root.UpdateDataListener(MultiplayerInvitesUpdated, $"multiplayer_invites/{userData.UserId}/timeupdated");
        return Task.CompletedTask;
    }

    protected override Task ResetLoginData()
    {
        FriendsListUpdated?.ResetListeners();
        FriendRequestsUpdated?.ResetListeners();
        MultiplayerInvitesUpdated?.ResetListeners();
        return Task.CompletedTask;
    }
}
