using System.Security.Cryptography;
using Movaria.Services.Requests;
using Movaria.Services.Storage;

namespace Movaria.Services.Functions;

/// <summary>Links that invite whoever opens them. Each is good once for each receiver, and never for its maker.</summary>
internal static class GameInvites
{
    private const string FriendRequest = "friend_request";

    private sealed record Link(string Member, string Type, string? Data, long Sent);

    public static void AddTo(FunctionTable table)
    {
        table.Add<CreateGameInvite.RequestData, CreateGameInvite.RequestDataValidator>("friends-createGameInvite", Create);
        table.Add<UpdateGameInvite.RequestData, UpdateGameInvite.RequestDataValidator>("friends-updateGameInvite", Update);
        table.Add<CheckGameInvite.RequestData, CheckGameInvite.RequestDataValidator>("friends-checkGameInvite", Check);
    }

    private static object Create(CallContext call, CreateGameInvite.RequestData invite)
    {
        call.RequireMe(invite.UserId);
        CallContext.RequireShort(invite.InviteType!);
        string id = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));
        call.Data.Execute(
            "insert into links values (@id, @User, @InviteType, @data, null, @Now)",
            new
            {
                id,
                call.User,
                invite.InviteType,
                data = invite.Data is null ? null : Json.Write(invite.Data, Limits.GameInvite, "the invitation"),
                call.Now,
            }
        );
        call.Data.Execute(
            "delete from links where id in (select id from links where member = @User order by sent desc, id limit 1000 offset @kept)",
            new { call.User, kept = Limits.GameInvites }
        );
        return new { InviteId = id, DeepLink = "" };
    }

    private static object Update(CallContext call, UpdateGameInvite.RequestData link)
    {
        call.RequireMe(link.UserId);
        if (link.DeepLink!.Length > Limits.GameInvite)
            throw new CallFailed(CallError.ResourceExhausted, $"the link takes more than {Limits.GameInvite} bytes");
        int updated = call.Data.Execute(
            "update links set link = @DeepLink where id = @InviteId and member = @User",
            new
            {
                link.DeepLink,
                link.InviteId,
                call.User,
            }
        );
        return new { Updated = updated > 0 };
    }

    private static object Check(CallContext call, CheckGameInvite.RequestData link)
    {
        call.RequireMe(link.UserId);
        var found = call.Data.QuerySingleOrDefault<Link>("select member, type, data, sent from links where id = @InviteId", new { link.InviteId });
        bool isGood =
            found is not null
            && found.Member != call.User
            && call.Data.Execute("insert into redeemed values (@InviteId, @User) on conflict do nothing", new { link.InviteId, call.User }) > 0;
        if (!isGood)
            return new { Accepted = false };
        // Who sends such a link asks everybody who opens it: there is a request to accept now.
        if (found!.Type == FriendRequest && !Friends.Are(call, found.Member))
            Friends.Ask(call, found.Member, call.User, isByLink: true);
        return new
        {
            Accepted = true,
            InviteType = found.Type,
            Data = Json.Parse(found.Data),
            Timesent = found.Sent,
            UserData = People.Get(call, found.Member).ToUserData(),
        };
    }
}
