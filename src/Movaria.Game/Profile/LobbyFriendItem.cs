using Movaria.Game.Online.Friends;

namespace Movaria.Game.Profile;

/// <summary>A friend who can be asked into the session that is about to begin, once.</summary>
public sealed class LobbyFriendItem : Panel
{
    public LobbyFriendItem(FriendData friend, SessionInvites invites, Messenger messenger, Strings strings)
        : base(PanelLook.Solid)
    {
        (Tint, Height, Padding) = (Palette.Paper.WithAlpha(12), 64, new Edges(20, 8));
        string id = friend.UserData?.UserId ?? "";
        var invite = new Button(strings.Get("SESSION_ASK"), icon: Symbol.AccountPlus).Named($"Invite {id}");
        invite.OnClick(Invite);
        Add(new Row(Space.M) { new Label(friend.Nickname, TypeScale.Subheading).Shrinking().Grows(), invite }.Packs(Align.Center));

        void Invite()
        {
            invites.AddInviteInQueue(id);
            messenger.Publish(Topics.Multiplayer.FRIEND_INVITED_TO_SESSION, id);
            invite.Text = strings.Get("SESSION_ASKED");
            invite.Disabled();
        }
    }
}
