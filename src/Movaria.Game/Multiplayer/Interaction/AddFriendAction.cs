using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Interaction;

internal sealed class AddFriendAction() : PlayerAction(PlayerActionPlace.AddFriend, Symbol.AccountPlus)
{
    public override string TextKey(NetworkPlayer player) => "FRIENDS_ASK";

    /// <summary>Only of who can be asked, and isn't a friend yet. Without a server nobody knows the accounts of others.</summary>
    public override bool IsOffered(NetworkPlayer player) =>
        Game.Get<CloudChoice>().IsRemote
        && Game.Get<FriendsModuleRefs>() is { IsFriendsListReady: true } friends
        && player.UserId is { Length: > 0 } id
        && !friends.IsPlayerAFriend(id)
        && !friends.HasPlayerBeenInvited(id);

    public override void Press(NetworkPlayer player, string source) => Ask(player.UserId).Forget();

    private static async Task Ask(string userId)
    {
        bool isSent = await Game.Get<FriendsModuleRefs>().SendFriendRequest(userId);
        if (isSent)
            Game.Get<SessionEvents>().FriendRequestSent();
        LevelManager.Instance.UI.Alive?.Notification.Show(Game.Get<Strings>().Get(isSent ? "FRIENDS_ASKED" : "ONLINE_FAILED"), isSent);
    }
}
