using System.Text.Json.Nodes;
using Movaria.Services.Requests;
using Movaria.Services.Storage;

namespace Movaria.Services.Functions;

/// <summary>The copy of a player's progress, as one document that the back end doesn't look into.</summary>
internal static class Progress
{
    /// <summary>The save itself, some signs that are longer on their way, and who sends it.</summary>
    private const int LongestBody = Limits.Save * 5 / 4;

    public static void AddTo(FunctionTable table)
    {
        table.Add<UserRequestData, UserRequestDataValidator>("gameState-getGameState", Read);
        table.Add<SetGameState.RequestData<JsonObject>, SetGameState.RequestDataValidator<SetGameState.RequestData<JsonObject>, JsonObject>>(
            "gameState-setGameState",
            (call, save) =>
            {
                call.RequireMe(save.UserId);
                Write(call, save.Data!);
                return new { Set = true };
            },
            LongestBody
        );
        table.Add<UpdateGameState.RequestData, UpdateGameState.RequestDataValidator>("gameState-updateGameState", Update, LongestBody);
    }

    public static object Read(CallContext call, UserRequestData me)
    {
        call.RequireMe(me.UserId);
        return new { GameState = Find(call) };
    }

    private static object Update(CallContext call, UpdateGameState.RequestData changes)
    {
        call.RequireMe(changes.UserId);
        JsonObject state = Find(call) ?? [];
        foreach ((string key, JsonNode? value) in changes.Data!)
            state[key] = value?.DeepClone();
        Write(call, state);
        return new { Updated = true };
    }

    private static void Write(CallContext call, JsonObject state) =>
        call.Data.Execute(
            "insert into saves values (@User, @data) on conflict (member) do update set data = excluded.data",
            new { call.User, data = Json.Write(state, Limits.Save, "the save") }
        );

    private static JsonObject? Find(CallContext call) =>
        (JsonObject?)Json.Parse(call.Data.QuerySingleOrDefault<string>("select data from saves where member = @User", new { call.User }));
}
