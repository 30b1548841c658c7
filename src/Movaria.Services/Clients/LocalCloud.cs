using System.Text.Json.Nodes;

namespace Movaria.Services.Clients;

/// <summary>The services in the game's own process: always there, also without any network.</summary>
public sealed class LocalCloud(Backend backend) : Cloud
{
    public override Task<JsonNode?> Call(string function, JsonNode? body, CancellationToken cancel = default) =>
        // Writing to the disk may take its time; the picture must not wait for it.
        Task.Run(() => backend.Call(function, Token, body), cancel);

    public override Task Write(string path, JsonNode? value, CancellationToken cancel = default) =>
        Task.Run(() => backend.Write(path, Token, value), cancel);

    protected override IDisposable Listen(string path, Action<JsonNode?> changed) => backend.Watch(path, Token, (_, value) => changed(value));
}
