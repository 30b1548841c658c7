using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.States;
using Movaria.Services.Requests;

namespace Movaria.Game.Multiplayer.Interaction;

internal sealed class AddFriendAction() : PlayerAction(PlayerActionPlace.AddFriend, Symbol.AccountPlus)
{
    /// <summary>Their user ids, until the server has answered.</summary>
    private readonly HashSet<string> _beingAsked = [];

    public override bool KeepsListOpen => true;

    public override string TextKey(NetworkPlayer player) => "FRIENDS_ASK";

    /// <summary>Only of who can be asked, and isn't a friend yet. Without a server nobody knows the accounts of others.</summary>
    public override bool IsOffered(NetworkPlayer player) =>
        Game.Get<CloudChoice>().IsRemote
        && Game.Get<FriendsModuleRefs>() is { IsFriendsListReady: true } friends
        && player.UserId is { Length: > 0 } id
        && !friends.IsPlayerAFriend(id)
        && !friends.HasPlayerBeenInvited(id);

    /// <summary>Once is enough; after a failure he can be asked again.</summary>
    public override bool IsAvailable(NetworkPlayer player) =>
        !_beingAsked.Contains(player.UserId) && !Game.Get<FriendsModuleRefs>().HasPlayerBeenInvited(player.UserId);

    public override void Press(NetworkPlayer player, string source) => Ask(player.UserId).Forget();

    private async Task Ask(string userId)
    {
        _beingAsked.Add(userId);
        Reply reply;
        try
        {
            reply = await Game.Get<FriendsModuleRefs>().SendFriendRequest(userId);
        }
        finally
        {
            _beingAsked.Remove(userId);
        }

        if (reply == Reply.Yes)
            Game.Get<SessionEvents>().FriendRequestSent();
        LevelManager.Instance.UI.Alive?.Notification.Show(
            Game.Get<Strings>().Get(reply.Say(yes: "FRIENDS_ASKED", no: "FRIENDS_NOT_ASKED")),
            reply == Reply.Yes
        );
    }
}
