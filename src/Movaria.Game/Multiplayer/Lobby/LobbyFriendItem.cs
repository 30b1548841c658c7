using Movaria.Game.Online.Friends;

namespace Movaria.Game.Multiplayer.Lobby;

/// <summary>A friend who can be asked into the session that is about to begin, once.</summary>
internal sealed class LobbyFriendItem : Element
{
    private readonly Button _invite;
    private readonly Strings _strings;

    public LobbyFriendItem(FriendData friend, SessionInvites invites, Messenger messenger, Strings strings)
    {
        string id = friend.UserData?.UserId ?? "";
        _strings = strings;
        _invite = new Button(strings.Get("SESSION_ASK"), icon: Symbol.AccountPlus).Named($"Invite {id}").OnClick(Invite);
        Height = 44;
        Add(new Row(Space.S) { new Label(friend.Nickname, TypeScale.Subheading).Shrinking().Grows(), _invite }.Packs(Align.Center));
        if (invites.IsWaiting(id))
            ShowInvited();

        void Invite()
        {
            invites.AddInviteInQueue(id);
            ShowInvited();
            messenger.Publish(Topics.Multiplayer.FRIEND_INVITED_TO_SESSION, id);
        }
    }

    private void ShowInvited()
    {
        _invite.Text = _strings.Get("SESSION_ASKED");
        _invite.Disabled();
    }
}
