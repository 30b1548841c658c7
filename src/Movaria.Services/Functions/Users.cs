using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Movaria.Services.Live;
using Movaria.Services.Requests;
using Movaria.Services.Storage;

namespace Movaria.Services.Functions;

/// <summary>The signed-in user's account, and looking up others.</summary>
internal static class Users
{
    private const int MostFound = 50;

    /// <summary>Letters, marks and symbols that show nothing: joiners, fillers of Korean and Khmer, variants, the empty Braille sign.</summary>
    private static readonly (int First, int Last)[] Blanks =
    [
        (0x34F, 0x34F),
        (0x115F, 0x1160),
        (0x17B4, 0x17B5),
        (0x180B, 0x180F),
        (0x2800, 0x2800),
        (0x3164, 0x3164),
        (0xFE00, 0xFE0F),
        (0xFFA0, 0xFFA0),
        (0xE0000, 0xE0FFF),
    ];

    public static void AddTo(FunctionTable table)
    {
        table.Add<UserRequestData, UserRequestDataValidator>("login-loginUser", Login, isLong: true);
        table.Add<ChangeUserInfo.RequestData, ChangeUserInfo.RequestDataValidator>("login-changeUserInfo", Change);
        table.Add<UserRequestData, UserRequestDataValidator>("login-deleteUser", Delete);
        table.Add<UserRequestData, UserRequestDataValidator>("login-migrateUserData", Migrate);
        table.Add<UserRequestData, UserRequestDataValidator>("users-getUserById", (call, request) =>
            new { UserData = People.Find(call, request.UserId)?.ToUserData() }
        );
        table.Add<GetUserByNickname.RequestData, GetUserByNickname.RequestDataValidator>(
            "users-getUserByNickname",
            Search,
            isLong: true,
            onlyReads: true
        );
    }

    /// <summary>All that the game shows right after a sign-in comes with it.</summary>
    private static object Login(CallContext call, UserRequestData me)
    {
        call.RequireMe(me.UserId);
        return new
        {
            UserData = People.Get(call, call.User).ToUserData(),
            FriendsListData = Friends.List(call, me),
            FriendRequestsData = Friends.ListRequests(call, me),
            MultiplayerInvitesData = MultiplayerInvites.List(call, me),
            GameStateData = Progress.Read(call, me),
        };
    }

    private static object Change(CallContext call, ChangeUserInfo.RequestData change)
    {
        call.RequireMe(change.UserId);
        JsonObject data = People.Get(call, call.User).ToUserData();
        foreach ((string key, JsonNode? value) in change.Data!)
            data[key] = value?.DeepClone();

        if (!data.All(entry => Person.IsFlat(entry.Value)))
            throw new CallFailed(CallError.InvalidArgument, "a profile has no lists and objects in it");
        if (data["nickname"]?.GetValueKind() != JsonValueKind.String || data["avatarid"]?.GetValueKind() is not (null or JsonValueKind.Number))
            throw new CallFailed(CallError.InvalidArgument, "a nickname is a text, an avatar a number");
        if (NicknameFrom(Json.Read<string>(data["nickname"])) is not { } nickname)
            return new { Changed = false, Error = "a nickname has 1 to 20 characters" };

        foreach (string own in (string[])["userId", "nickname", "onlinetime"])
            data.Remove(own);
        call.Data.Execute(
            """
            update users set nickname = @nickname, search = @search, data = @data, since = case when search = @search then since else @Now end
            where id = @User
            """,
            new
            {
                nickname,
                search = nickname.ToLowerInvariant(),
                data = Json.Write(data, Limits.Profile, "the profile"),
                call.Now,
                call.User,
            }
        );
        return new { Changed = true, Nickname = nickname };
    }

    /// <summary>What others see of a name; null if that is nothing, or too long.</summary>
    public static string? NicknameFrom(string typed)
    {
        string nickname = string.Concat(typed.EnumerateRunes().Where(IsVisible)).Trim();
        // Many Korean and Japanese names have two letters, and some have one.
        return nickname.Length is 0 or > 20 ? null : nickname;
    }

    /// <summary>Letters of other kinds would turn or break the text around them, or make two names look the same.</summary>
    private static bool IsVisible(Rune letter) =>
        Rune.GetUnicodeCategory(letter)
            is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator)
        && !Blanks.Any(blank => letter.Value >= blank.First && letter.Value <= blank.Last);

    private static object Delete(CallContext call, UserRequestData me)
    {
        call.RequireMe(me.UserId);
        foreach (
            (string list, string others) in ((string, string)[])
                [
                    ("friends", "select friend from friends where member = @User"),
                    ("friend_requests", "select target from requests where sender = @User"),
                    ("multiplayer_invites", "select target from invitations where sender = @User"),
                ]
        )
        {
            foreach (string other in call.Data.Query<string>($"{others} order by 1", new { call.User }))
                call.Stamp(Paths.Changed(list, other), other);
        }

        call.Data.Execute("delete from users where id = @User", new { call.User });
        call.End("", call.User);
        call.Note($"{call.User} has deleted the account");
        return new { Deleted = true };
    }

    /// <summary>The numbered steps of the tables bring everybody's data along, so all that is left is to say so.</summary>
    private static object Migrate(CallContext call, UserRequestData me)
    {
        call.RequireMe(me.UserId);
        return new { Migrated = true };
    }

    private static object Search(CallContext call, GetUserByNickname.RequestData request)
    {
        string wanted = request.Nickname!.ToLowerInvariant().Replace("\\", "\\\\").Replace("%", "\\%").Replace("_", "\\_");
        // Of players with the same name, the one who has had it longest comes first.
        List<Person> found = call.Data.Query<Person>(
            $"""
            select {Person.Columns}, 0 from people join (
                select id, search, since from users where search like @pattern escape '\' order by length(search), search, since limit @limit
            ) as found on found.id = people.id order by length(search), search, since
            """,
            new { pattern = request.PartialMatch ? $"%{wanted}%" : wanted, limit = Math.Clamp(request.LimitToFirst, 1, MostFound) }
        );
        return new { UsersData = found.Select(person => person.ToUserData()) };
    }
}
