using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer;

/// <summary>The analytics events of sessions. Outside of one nothing is sent.</summary>
internal sealed class SessionEvents(NetworkSessionManager sessions, FriendsModuleRefs me)
{
    /// <summary>For <see cref="SocialInteraction"/>.</summary>
    public const string CHAT = "chat",
        EMOJI = "emoji",
        DANCE = "dance",
        VOICE = "voice";

    public void PlayerEnteredRoom()
    {
        if (sessions.Runner is not { } session)
            return;
        Send(
            "player_entered_room",
            ("room_type", session.IsPrivate ? "private" : "public"),
            ("join_type", session.Players.Count == 1 ? "created" : "joined"),
            ("nr_of_players_on_join", session.Players.Count - 1),
            ("join_source", LevelManager.Instance.GameStateConfiguration.Multiplayer.JoinSource)
        );
    }

    public void PlayerQuitRoom() => Send("player_quit_room", ("nr_of_players_on_quit", sessions.Runner?.Players.Count ?? 0));

    public void SocialInteraction(string type) => Send("social_interaction", ("interaction_type", type));

    public void FriendRequestSent() => Send("friend_request_sent");

    /// <param name="own">What only this event tells, beside the player, the room and its place.</param>
    public void Send(string name, params (string Name, object? Value)[] own)
    {
        if (sessions.Runner is null)
            return;
        var level = LevelManager.Instance.GameStateConfiguration;
        AnalyticsEvents.LogSessionEvent(
            name,
            (sessions.RoomName, me.LocalUserId),
            (level.Multiplayer.Region ?? "", level.MapName, level.Multiplayer.LanguageName ?? ""),
            own
        );
    }
}
