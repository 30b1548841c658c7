using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Movaria.Services.Storage;

namespace Movaria.Services.Functions;

/// <summary>Invitations into a room, invitation links, and messages that pop up at a friend's.</summary>
internal static class Invitations
{
    private const long LifeMilliseconds = 30 * 60 * 1000;

    private sealed record Me(string UserId);

    private sealed record Pair(string SenderUserId, string TargetUserId);

    private sealed record NewLink(string UserId, string InviteType, JsonObject? Data);

    private sealed record LinkOf(string UserId, string InviteId, string? DeepLink);

    private sealed record StoredLink(string User, string Type, string? Data, long Sent);

    public static void AddTo(FunctionTable table)
    {
        table.Add<JsonObject>("friends-sendMultiplayerInvite", Send);
        table.Add<Me>("friends-getMultiplayerInvites", Get);
        table.Add<Pair>("friends-acceptMultiplayerInvite", (call, pair) => Answer(call, pair, "accepted"));
        table.Add<Pair>("friends-denyMultiplayerInvite", (call, pair) => Answer(call, pair, "denied"));
        table.Add<Me>("friends-deleteSentMultiplayerInvites", Withdraw);
        table.Add<NewLink>("friends-createGameInvite", CreateLink);
        table.Add<LinkOf>("friends-updateGameInvite", (call, link) => new
            {
                Updated = call.Data.Execute(
                    "update links set link = @DeepLink where id = @InviteId and user = @User",
                    new
                    {
                        link.DeepLink,
                        link.InviteId,
                        call.User,
                    }
                ) > 0,
            });
        table.Add<LinkOf>("friends-checkGameInvite", CheckLink);
        table.Add<JsonObject>("pushNotifications-sendPushNotification", Push);
    }

    /// <summary>The room's name and password travel in the invitation, and reach nobody but the invited friend.</summary>
    private static object Send(CallContext call, JsonObject invitation)
    {
        Pair pair = Json.Read<Pair>(invitation);
        call.RequireMe(pair.SenderUserId);
        Friends.RequireFriend(call, pair.TargetUserId);
        string room = invitation.ToJsonString();
        if (room.Length > 2000)
            throw new CallFailed(CallError.InvalidArgument, "the invitation is too long");
        call.Data.Execute(
            "insert or replace into invitations values (@SenderUserId, @TargetUserId, @Now, @room)",
            new
            {
                pair.SenderUserId,
                pair.TargetUserId,
                call.Now,
                room,
            }
        );
        call.Stamp("multiplayer_invites", pair.TargetUserId);
        return new { Sent = true };
    }

    private static object Get(CallContext call, Me me)
    {
        call.RequireMe(me.UserId);
        var entries = new JsonArray();
        foreach (
            (string sender, long sent, string room) in call.Data.Query<(string, long, string)>(
                "select sender, sent, room from invitations where target = @User and sent > @oldest order by sent",
                new { call.User, oldest = call.Now - LifeMilliseconds }
            )
        )
        {
            var entry = (JsonObject)Json.Parse(room)!;
            entry["userData"] = Users.Get(call, sender);
            entry["timesent"] = sent;
            entries.Add(entry);
        }

        return new { MultiplayerInvites = entries, Timeupdated = call.Read($"multiplayer_invites/{call.User}/timeupdated") ?? 0 };
    }

    private static object Answer(CallContext call, Pair pair, string answer)
    {
        call.RequireMe(pair.TargetUserId);
        int found = call.Data.Execute("delete from invitations where sender = @SenderUserId and target = @TargetUserId", pair);
        return new JsonObject { [answer] = found > 0, ["timeupdated"] = call.Stamp("multiplayer_invites", call.User) };
    }

    private static object Withdraw(CallContext call, Me me)
    {
        call.RequireMe(me.UserId);
        foreach (
            string target in call.Data.Query<string>("delete from invitations where sender = @User returning target", new { call.User }).ToArray()
        )
            call.Stamp("multiplayer_invites", target);
        return new { Deleted = true };
    }

    private static object CreateLink(CallContext call, NewLink link)
    {
        call.RequireMe(link.UserId);
        string id = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));
        call.Data.Execute(
            "insert into links values (@id, @User, @InviteType, @data, null, @Now)",
            new
            {
                id,
                call.User,
                link.InviteType,
                data = link.Data?.ToJsonString(),
                call.Now,
            }
        );
        return new { InviteId = id, DeepLink = "" };
    }

    private static object CheckLink(CallContext call, LinkOf link)
    {
        call.RequireMe(link.UserId);
        var stored = call.Data.QuerySingleOrDefault<StoredLink>("select user, type, data, sent from links where id = @InviteId", link);
        if (stored is null || stored.User == call.User)
            return new { Accepted = false };
        return new
        {
            Accepted = true,
            InviteType = stored.Type,
            Data = Json.Parse(stored.Data),
            Timesent = stored.Sent,
            UserData = Users.Get(call, stored.User),
        };
    }

    private static object Push(CallContext call, JsonObject message)
    {
        Pair pair = Json.Read<Pair>(message);
        call.RequireMe(pair.SenderUserId);
        Friends.RequireFriend(call, pair.TargetUserId);
        if (message.ToJsonString().Length > 2000)
            throw new CallFailed(CallError.InvalidArgument, "the message is too long");
        var copy = (JsonObject)message.DeepClone();
        copy["timesent"] = call.Now;
        call.Write($"push/{pair.TargetUserId}/message", copy);
        return new { Sent = true };
    }
}
