using System.Text.Json.Nodes;
using Movaria.Services.Storage;

namespace Movaria.Services.Functions;

/// <summary>The copy of a player's progress, as one document.</summary>
internal static class Progress
{
    private const int Longest = 3_000_000;

    private sealed record Me(string UserId);

    /// <param name="Revision">The one that this document continues. A newer one is then never overwritten unseen.</param>
    private sealed record Save(string UserId, JsonObject? Data, long? Revision);

    public static void AddTo(FunctionTable table)
    {
        table.Add<Me>("gameState-getGameState", (call, me) =>
        {
            call.RequireMe(me.UserId);
            (JsonObject? data, long revision) = Read(call);
            return new { GameState = data, Revision = revision };
        });
        table.Add<Save>("gameState-setGameState", (call, save) => Write(call, save, "set", (_, data) => data));
        table.Add<Save>("gameState-updateGameState", (call, save) => Write(call, save, "updated", (old, changes) =>
            {
                old ??= [];
                foreach ((string key, JsonNode? value) in changes)
                    old[key] = value?.DeepClone();
                return old;
            }));
    }

    private static object Write(CallContext call, Save save, string done, Func<JsonObject?, JsonObject, JsonObject> join)
    {
        call.RequireMe(save.UserId);
        if (save.Data is not { Count: > 0 })
            throw new CallFailed(CallError.InvalidArgument, "Data param is null or empty");
        (JsonObject? old, long revision) = Read(call);
        if (save.Revision is { } known && known != revision)
            return new JsonObject
            {
                [done] = false,
                ["revision"] = revision,
                ["error"] = "another device has saved since",
            };

        string data = join(old, save.Data).ToJsonString();
        if (data.Length > Longest)
            throw new CallFailed(CallError.ResourceExhausted, "the document is too long");
        call.Data.Execute(
            "insert or replace into saves values (@User, @data, @revision)",
            new
            {
                call.User,
                data,
                revision = ++revision,
            }
        );
        return new JsonObject { [done] = true, ["revision"] = revision };
    }

    private static (JsonObject? Data, long Revision) Read(CallContext call)
    {
        (string? data, long revision) = call.Data.QuerySingleOrDefault<(string?, long)>(
            "select data, revision from saves where user = @User",
            new { call.User }
        );
        return ((JsonObject?)Json.Parse(data), revision);
    }
}
