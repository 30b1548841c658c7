using Movaria.Game.States;
using Movaria.Session.Rooms;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>What the player is told in the garage when he couldn't join.</summary>
internal static class JoinRefused
{
    public static LoadException For(JoinFailure failure, string details = "") =>
        new($"Failed to Start: {failure} {details}".TrimEnd()) { TextKey = TextOf(failure) };

    private static string TextOf(JoinFailure failure) =>
        failure switch
        {
            JoinFailure.RoomFull => "SESSION_FULL",
            JoinFailure.NoSuchRoom => "SESSION_GONE",
            JoinFailure.WrongPassword => "SESSION_WRONG_PASSWORD",
            JoinFailure.OtherVersion => "SESSION_OTHER_VERSION",
            _ => "SESSION_NO_ANSWER",
        };
}
