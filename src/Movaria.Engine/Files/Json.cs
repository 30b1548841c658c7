using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Movaria.Engine.Files;

/// <summary>
/// The one way the game reads and writes JSON: members by name, missing ones keep their defaults, unknown ones
/// are ignored, enumerations are numbers. A member with <c>[Range]</c> gets no number outside it. Type names are
/// never read from a file.
/// </summary>
public static class Json
{
    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        // One broken number must not keep a whole save from being written.
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        WriteIndented = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { NumberRanges.Apply } },
    };

    public static T Read<T>(ReadOnlySpan<byte> json) =>
        JsonSerializer.Deserialize<T>(json, Options) ?? throw new JsonException($"The file holds no {typeof(T).Name}.");

    public static object Read(JsonNode json, Type type) =>
        json.Deserialize(type, Options) ?? throw new JsonException($"The file holds no {type.Name}.");

    public static byte[] Write<T>(T value) => JsonSerializer.SerializeToUtf8Bytes(value, Options);
}
