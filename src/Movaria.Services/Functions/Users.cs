using System.Text.Json.Nodes;
using Movaria.Services.Storage;

namespace Movaria.Services.Functions;

/// <summary>Looking up users, as everyone may see them.</summary>
internal static class Users
{
    private sealed record ById(string UserId);

    private sealed record ByNickname(string Nickname, bool PartialMatch, int LimitToFirst);

    private sealed record FriendInfo(string UserId, string FriendUserId);

    private sealed record Row(string Id, string Nickname, string Data);

    public static void AddTo(FunctionTable table)
    {
        table.Add<ById>("users-getUserById", (call, request) => new { UserData = Get(call, request.UserId) });
        table.Add<ByNickname>("users-getUserByNickname", Search);
        table.Add<FriendInfo>("multiplayer-getFriendInfo", GetFriendInfo);
    }

    public static JsonObject? Get(CallContext call, string id) =>
        call.Data.QuerySingleOrDefault<Row>("select * from users where id = @id", new { id }) is { } row ? ToJson(call, row) : null;

    private static object Search(CallContext call, ByNickname request)
    {
        if (string.IsNullOrWhiteSpace(request.Nickname))
            throw new CallFailed(CallError.InvalidArgument, "Nickname param is empty");
        string pattern = request.Nickname.Replace("\\", "\\\\").Replace("%", "\\%").Replace("_", "\\_");
        var rows = call.Data.Query<Row>(
            "select * from users where nickname like @pattern escape '\\' order by length(nickname), nickname limit @limit",
            new { pattern = request.PartialMatch ? $"%{pattern}%" : pattern, limit = Math.Clamp(request.LimitToFirst, 1, 50) }
        );
        return new { UsersData = rows.Select(row => ToJson(call, row)).ToArray() };
    }

    private static object GetFriendInfo(CallContext call, FriendInfo request)
    {
        call.RequireMe(request.UserId);
        Friends.RequireFriend(call, request.FriendUserId);
        var record = new JsonObject();
        string start = $"multiplayer/{request.FriendUserId}/";
        foreach (
            (string path, string value) in call.Data.Query<(string, string)>(
                "select path, value from nodes where path glob @start || '*'",
                new { start }
            )
        )
            record[path[start.Length..]] = Json.Parse(value);
        return new { MultiplayerData = record };
    }

    private static JsonObject ToJson(CallContext call, Row row)
    {
        var data = (JsonObject)Json.Parse(row.Data)!;
        data["userId"] = row.Id;
        data["nickname"] = row.Nickname;
        data["onlinetime"] = call.Read($"users/{row.Id}/onlinetime") ?? 0;
        return data;
    }
}
