using System.Text.Json.Nodes;
using Movaria.Services.Live;
using Movaria.Services.Storage;

namespace Movaria.Services.Functions;

/// <summary>A user as others may see him. The query asks for <see cref="Columns"/>, and last for a time if it has one.</summary>
internal sealed record Person(string Id, string Nickname, string Data, string? Online, string? Playing, string? Room, long Time)
{
    public const string Columns = "people.id, people.nickname, people.data, online, playing, people.room";

    public JsonObject ToUserData()
    {
        // Whoever reads it may take "userID" for "userId".
        var data = new JsonObject(new JsonNodeOptions { PropertyNameCaseInsensitive = true })
        {
            ["userId"] = Id,
            ["nickname"] = Nickname,
            ["onlinetime"] = Json.Parse(Online) ?? 0,
        };
        // Earlier servers took values of any depth, and a list with such a person in it could be too deep to send.
        foreach ((string key, JsonNode? value) in ((JsonObject)Json.Parse(Data)!).Where(entry => IsFlat(entry.Value)))
            data.TryAdd(key, value?.DeepClone());
        return data;
    }

    /// <summary>All that a user may say of himself: a text, a number, yes, no or nothing.</summary>
    public static bool IsFlat(JsonNode? value) => value is null or JsonValue;

    /// <summary>For friends only.</summary>
    public JsonObject ToMultiplayerData() =>
        new()
        {
            ["onlinetime"] = Json.Parse(Playing) ?? 0,
            ["roomname"] = Json.Parse(Room) ?? "",
            ["roompass"] = "",
        };
}

internal static class People
{
    public static Person? Find(CallContext call, string? id) =>
        call.Data.QuerySingleOrDefault<Person>($"select {Person.Columns}, 0 from people where id = @id", new { id });

    /// <summary>Somebody who was there a moment ago. If he has deleted his account meanwhile, the call begins anew and finds that out.</summary>
    public static Person Get(CallContext call, string? id) => Find(call, id) ?? throw new CallFailed(CallError.Aborted, "that user has just gone");

    /// <summary>The entries of one of the user's lists, and when it has changed last.</summary>
    public static JsonObject List(CallContext call, string name, string changed, string query, Action<Person, JsonObject> add)
    {
        var entries = new JsonArray();
        foreach (Person person in call.Data.Query<Person>($"select {Person.Columns}, {query}", new { call.User }))
        {
            var entry = new JsonObject { ["userData"] = person.ToUserData() };
            add(person, entry);
            entries.Add(entry);
        }

        return new JsonObject { [name] = entries, ["timeupdated"] = call.Read(Paths.Changed(changed, call.User)).Version };
    }
}
