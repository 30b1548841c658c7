using System.Text;
using System.Text.Json.Serialization;
using Movaria.Services.Requests;
using Movaria.Services.Storage;

namespace Movaria.Services.Functions;

/// <summary>
/// The copy of a player's progress, as one document that the back end doesn't look into. It may have millions of bytes, so
/// all but storing it happens while nobody waits.
/// </summary>
internal static class Progress
{
    /// <summary>The save itself, some signs that are longer on their way, and who sends it.</summary>
    private const int LongestBody = Limits.Save * 5 / 4;

    private sealed record Save : UserRequestData
    {
        public Dictionary<string, JsonText?>? Data { get; init; }

        /// <summary>What it changes; none if it replaces whatever there is.</summary>
        [JsonIgnore]
        public Stored? Before { get; init; }

        [JsonIgnore]
        public string Text { get; init; } = "";
    }

    private sealed record Stored(string? Data, long Version);

    private sealed class SaveValidator : UserRequestDataValidator<Save>
    {
        public override void Validate(Save save)
        {
            base.Validate(save);
            if (save.Data is null)
                ThrowException("Data param is empty");
        }
    }

    public static void AddTo(FunctionTable table)
    {
        table.Add<UserRequestData, UserRequestDataValidator>("gameState-getGameState", Read, isLong: true, onlyReads: true);
        table.Add<Save, SaveValidator>("gameState-setGameState", Set, prepare: WithText, longest: LongestBody);
        table.Add<Save, SaveValidator>("gameState-updateGameState", Update, WithBefore, WithText, LongestBody);
    }

    public static object Read(CallContext call, UserRequestData me)
    {
        call.RequireMe(me.UserId);
        return new { GameState = Find(call)?.Data is { } text ? new JsonText(text) : null };
    }

    private static object Set(CallContext call, Save save)
    {
        call.RequireMe(save.UserId);
        Store(call, save, version: null);
        return new { Set = true };
    }

    private static object Update(CallContext call, Save save) =>
        Store(call, save, save.Before!.Version) ? new { Updated = true } : throw new CallFailed(CallError.Aborted, "the save has changed meanwhile");

    /// <param name="version">If given, only this one is replaced.</param>
    private static bool Store(CallContext call, Save save, long? version) =>
        call.Data.Execute(
            """
            insert into saves values (@User, @Text, 1) on conflict (member) do update set data = excluded.data, version = saves.version + 1
            where saves.version = @version or @version < 0
            """,
            new
            {
                call.User,
                save.Text,
                version = version ?? -1,
            }
        ) == 1;

    private static Save WithBefore(CallContext call, Save save)
    {
        call.RequireMe(save.UserId);
        return save with { Before = Find(call) ?? new Stored(null, 0) };
    }

    private static Save WithText(Save save)
    {
        Dictionary<string, JsonText?> state = save.Before?.Data is { } before
            ? Json.Read<Dictionary<string, JsonText?>>(Encoding.UTF8.GetBytes(before))
            : [];
        foreach ((string key, JsonText? value) in save.Data!)
            state[key] = value;
        byte[] text = Json.ToBytes(state);
        return text.Length <= Limits.Save
            ? save with
            {
                Text = Encoding.UTF8.GetString(text),
            }
            : throw new CallFailed(CallError.ResourceExhausted, $"the save takes more than {Limits.Save} bytes");
    }

    private static Stored? Find(CallContext call) =>
        call.Data.QuerySingleOrDefault<Stored>("select data, version from saves where member = @User", new { call.User });
}
