using System.Text.Json.Nodes;

namespace Movaria.Services.Clients;

/// <summary>The services in the game's own process: always there, also without any network.</summary>
/// <param name="backend">Opened by the first call, away from the main thread. It belongs to whoever made it.</param>
/// <param name="inBackground">How the game does what may take its time: the picture must not wait for the disk.</param>
public sealed class LocalCloud(Lazy<Backend> backend, Func<Func<object?>, Task<object?>>? inBackground = null, Action<Exception>? report = null)
    : Cloud(report)
{
    private readonly Func<Func<object?>, Task<object?>> _inBackground = inBackground ?? Task.Run;

    protected override string Server => Backend.ThisMachine;

    protected override async Task<TAnswer> Send<TAnswer>(string function, object request, string? token, CancellationToken cancel) =>
        (TAnswer)(await _inBackground(() => Json.Read<TAnswer>(backend.Value.Call(function, token, Json.ToBytes(request)))))!;

    protected override Task SendValue(string path, JsonNode? value, string? token, CancellationToken cancel) =>
        _inBackground(() =>
        {
            backend.Value.Write(path, token, value);
            return null;
        });

    protected override IDisposable Listen(string path, Action<JsonNode?> changed)
    {
        var watch = new Watch();
        _ = Begin();
        return watch;

        async Task Begin()
        {
            try
            {
                await WithToken(
                    (token, cancel) =>
                        _inBackground(() =>
                        {
                            if (!watch.HasEnded)
                                watch.Hold(backend.Value.Watch(path, token, changed, ended: () => _ = Begin()));
                            return null;
                        }),
                    CancellationToken.None
                );
            }
            catch (Exception e)
            {
                Report(e);
            }
        }
    }
}
