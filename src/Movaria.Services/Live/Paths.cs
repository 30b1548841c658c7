using System.Text.Json;
using System.Text.Json.Nodes;
using Movaria.Services.Accounts;
using Movaria.Services.Functions;
using Movaria.Services.Storage;

namespace Movaria.Services.Live;

/// <summary>The values that clients may watch and set. There are no others.</summary>
internal static class Paths
{
    private const int LongestText = 200;

    private sealed record Presence(long Onlinetime, string? Roomname);

    /// <summary>When somebody gave his last sign of life.</summary>
    public static string Online(string user) => $"users/{user}/onlinetime";

    /// <summary>The same for a shared session; 0 after he has left it.</summary>
    public static string Playing(string user) => $"multiplayer/{user}/onlinetime";

    public static string Room(string user) => $"multiplayer/{user}/roomname";

    /// <summary>When a list has changed last: "friends", "friend_requests" or "multiplayer_invites".</summary>
    public static string Changed(string list, string user) => $"{list}/{user}/timeupdated";

    /// <summary>Messages pass here and are not kept.</summary>
    public static string Push(string user) => $"push/{user}/message";

    public static void RequireWatchable(CallContext call, string path)
    {
        string[] parts = path.Split('/');
        string user = parts.Length == 3 && UserId.IsValid(parts[1]) ? parts[1] : "";
        bool isAllowed =
            path == Online(user)
            || path == Playing(user) && (user == call.User || Friends.Are(call, user))
            || user == call.User
                && (
                    path == Push(user)
                    || path == Changed("friends", user)
                    || path == Changed("friend_requests", user)
                    || path == Changed("multiplayer_invites", user)
                );
        if (!isAllowed || user == "")
            throw new CallFailed(CallError.PermissionDenied, "not yours to watch");
    }

    public static void Write(CallContext call, string path, JsonNode? value)
    {
        string me = call.User;
        if (path == Online(me) || path == Playing(me))
        {
            WriteTime(call, path, Number(value));
        }
        else if (path == $"multiplayer/{me}")
        {
            // What the player writes of his room's password stays unread: only an invitation carries it.
            Presence? presence = value is null ? null : Json.Read<Presence>(value);
            call.Write(Room(me), me, presence?.Roomname is { } room ? Text(room) : null);
            if (presence is null)
                call.Write(Playing(me), me, null);
            else
                WriteTime(call, Playing(me), presence.Onlinetime);
        }
        else if (path == $"push_notifications/tokens/{me}")
        {
            call.Write(path, me, Text(value));
        }
        else
        {
            throw new CallFailed(CallError.PermissionDenied, "not yours to change");
        }
    }

    /// <summary>The clocks of players differ, so the back end writes its own time. 0 is a good-bye.</summary>
    private static void WriteTime(CallContext call, string path, long time) => call.Write(path, call.User, time == 0 ? 0 : call.Now);

    /// <summary>For when the clock was put back: players who were online before would be shown as online until it reaches that time again.</summary>
    public static void ForgetFuture(CallContext call) =>
        call.Data.Execute(
            "update nodes set value = '0' where case when path like '%/onlinetime' then cast(value as bigint) > @Latest else false end",
            new { call.Latest }
        );

    private static long Number(JsonNode? value) =>
        value?.GetValueKind() == JsonValueKind.Number
            ? Json.Read<long>(value)
            : throw new CallFailed(CallError.InvalidArgument, "this value is a whole number");

    private static JsonNode Text(JsonNode? value) =>
        value?.GetValueKind() == JsonValueKind.String && Json.Write(value).Length <= LongestText
            ? value
            : throw new CallFailed(CallError.InvalidArgument, $"this value is a text of {LongestText} characters at most");
}
