using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movaria.Cars.Design;

/// <summary>
/// Reads designs. A file states only what differs from its "base": a list such as ["coupe", "velarro"], merged in
/// that order. Bodies give the proportions, makes the face, so a new model takes a few lines.
/// </summary>
public static class DesignFile
{
    private static readonly JsonSerializerOptions Options = new() { PropertyNameCaseInsensitive = true };
    private static readonly JsonDocumentOptions Lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>All cars on sale, cheapest first. The folder holds Bodies, Makes and Cars.</summary>
    public static IReadOnlyList<CarDesign> ReadAll(string folder)
    {
        var parts = new[] { "bodies", "makes", "models" }
            .SelectMany(kind => Directory.EnumerateFiles(Path.Combine(folder, kind), "*.json"))
            .ToDictionary(f => Path.GetFileNameWithoutExtension(f));
        return
        [
            .. Directory.EnumerateFiles(Path.Combine(folder, "models"), "*.json").Select(path => Read(path, parts)).OrderBy(car => car.Data.Price),
        ];
    }

    private static CarDesign Read(string path, Dictionary<string, string> parts)
    {
        var json = Load(path, parts, 0);
        // A kit names only the parts it brings; the others stay as the car has them.
        foreach (var kit in json["kits"]?.AsArray() ?? [])
        {
            var complete = json["parts"]!.DeepClone().AsObject();
            Merge(complete, kit!["parts"]!.AsObject());
            kit["parts"] = complete;
        }

        var car = json.Deserialize<CarDesign>(Options) ?? throw new InvalidDataException($"{path} holds no design.");
        return car with { Id = Path.GetFileNameWithoutExtension(path) };
    }

    private static JsonObject Load(string path, Dictionary<string, string> parts, int depth)
    {
        if (depth > 8)
        {
            throw new InvalidDataException($"{path} is based on itself.");
        }

        var own = JsonNode.Parse(File.ReadAllText(path), documentOptions: Lenient)!.AsObject();
        var merged = new JsonObject();
        foreach (
            var name in own["base"] switch
            {
                JsonArray several => several.ToArray(),
                { } one => [one],
                _ => [],
            }
        )
        {
            Merge(merged, Load(parts[name!.GetValue<string>()], parts, depth + 1));
        }

        own.Remove("base");
        Merge(merged, own);
        return merged;
    }

    private static void Merge(JsonObject target, JsonObject changes)
    {
        foreach (var (key, value) in changes)
        {
            if (value is JsonObject inner && target[key] is JsonObject known)
            {
                Merge(known, inner);
            }
            else
            {
                target[key] = value?.DeepClone();
            }
        }
    }
}
