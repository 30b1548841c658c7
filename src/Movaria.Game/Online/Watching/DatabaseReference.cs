using System.Text.Json.Nodes;
using Movaria.Services.Clients;

namespace Movaria.Game.Online.Watching;

/// <summary>A value of the back end that can be watched.</summary>
public class DatabaseQuery(Cloud cloud, string path, int limit = int.MaxValue)
{
    protected Cloud Cloud => cloud;

    public string Path => path;

    /// <summary>Tells the present value, if there is one, and then every change; null when it is deleted.</summary>
    public IDisposable Watch(Action<JsonNode?> changed) => cloud.Watch(path, value => changed(Last(value)));

    private JsonNode? Last(JsonNode? value)
    {
        if (value is not JsonObject children || children.Count <= limit)
            return value;
        return new JsonObject(children.TakeLast(limit).Select(child => KeyValuePair.Create(child.Key, child.Value?.DeepClone())));
    }
}

public sealed class DatabaseReference(Cloud cloud, string path) : DatabaseQuery(cloud, path)
{
    public DatabaseReference Child(string child) => new(Cloud, Path == "" ? child : $"{Path}/{child}");

    public DatabaseQuery LimitToLast(int limit) => new(Cloud, Path, limit);

    public Task SetValue(JsonNode? value) => Cloud.Write(Path, value);

    public Task RemoveValue() => Cloud.Write(Path, null);
}
