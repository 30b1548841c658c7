namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Playing with others.</summary>
    public static partial class Multiplayer
    {
        /// <summary>An invitation link was made.</summary>
        public static readonly Topic FRIEND_INVITATION_SENT = new("multiplayerfriendInvitationSent");

        /// <summary>The player has joined a session and stands in its city.</summary>
        public static readonly Topic LOCAL_PLAYER_SPAWNED = new("multiplayerLocalPlayerSpawned");

        /// <summary>The player dances; the place of the dance on the wheel, as text.</summary>
        public static readonly Topic<string> DANCE = new("multiplayerDance");

        /// <summary>The player shows an emote; its place on the wheel, as text.</summary>
        public static readonly Topic<string> SHOW_EMOTE = new("multiplayerShowEmote");

        /// <summary>The friend with this user id is to be asked into the session.</summary>
        public static readonly Topic<string> FRIEND_INVITED_TO_SESSION = new("multiplayerFriendInvitedToSession");
    }
}
