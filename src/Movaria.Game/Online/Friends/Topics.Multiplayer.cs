namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Playing with others.</summary>
    public static partial class Multiplayer
    {
        /// <summary>An invitation link was made.</summary>
        public static readonly Topic FRIEND_INVITATION_SENT = new("multiplayerfriendInvitationSent");

        /// <summary>The friend with this user id is to be asked into the session.</summary>
        public static readonly Topic<string> FRIEND_INVITED_TO_SESSION = new("multiplayerFriendInvitedToSession");
    }
}
