using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movaria.Game.Saving.Storage;

/// <summary>A record as bytes: <c>{ "Version": 1, "EconomyData": { … } }</c>.</summary>
internal static class RecordFormat
{
    /// <summary>Raise it when an older game would spoil a record by writing it. It then leaves all of them alone.</summary>
    public const int Version = 1;

    public static readonly IReadOnlyList<Type> Types =
    [
        .. Feature.FindAll<IPersistentData>(typeof(RecordFormat).Assembly).Select(record => record.GetType()),
    ];

    public static IPersistentData CreateDefault(Type type) => (IPersistentData)Activator.CreateInstance(type)!;

    public static byte[] Write(IPersistentData record) =>
        Json.Write(new Dictionary<string, object> { [nameof(Version)] = Version, [record.GetType().Name] = record });

    /// <summary>Throws if the bytes are damaged. Of a newer version it answers what it understands.</summary>
    public static Decoded Read(Type type, byte[] bytes)
    {
        var file = Json.Read<JsonObject>(bytes);
        bool isNewer = file[nameof(Version)]?.GetValue<int>() > Version;
        try
        {
            var members = file[type.Name] ?? throw new JsonException($"The file holds no {type.Name}.");
            DropNulls(members);
            return new Decoded((IPersistentData)Json.Read(members, type), isNewer);
        }
        catch (JsonException) when (isNewer)
        {
            return new Decoded(CreateDefault(type), isNewer);
        }
    }

    /// <summary>What is null counts as missing and keeps its default, so nobody has to ask whether a list is there.</summary>
    public static void DropNulls(JsonNode node)
    {
        if (node is JsonArray list)
        {
            list.RemoveAll(item => item is null);
            foreach (var item in list)
                DropNulls(item!);
        }
        else if (node is JsonObject members)
        {
            foreach (var (name, value) in members.ToArray())
            {
                if (value is null)
                    members.Remove(name);
                else
                    DropNulls(value);
            }
        }
    }

    public sealed record Decoded(IPersistentData Record, bool IsFromNewerVersion);
}
