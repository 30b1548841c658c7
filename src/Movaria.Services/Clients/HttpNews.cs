using System.Net.ServerSentEvents;
using System.Text.Json.Nodes;

namespace Movaria.Services.Clients;

/// <summary>
/// Receives the changes of all watched values over one streaming response. When their list changes or the connection
/// breaks, it is requested again; it always begins with the present values.
/// </summary>
internal sealed class HttpNews(Func<string[], CancellationToken, Task<HttpResponseMessage>> open, Action<Exception>? report, CancellationToken end)
{
    /// <summary>The server gives a sign of life every 20 seconds; without any the connection is dead.</summary>
    private static readonly TimeSpan Silence = TimeSpan.FromSeconds(50);

    private const double ShortestPause = 0.05;
    private const double LongestPause = 10;

    private readonly Lock _lock = new();
    private readonly Dictionary<string, List<Listener>> _listeners = [];
    private CancellationTokenSource _renew = new();
    private Task? _reading;

    public static bool IsMessage(string path) => path.StartsWith("push/", StringComparison.Ordinal);

    public IDisposable Listen(string path, Action<JsonNode?> changed)
    {
        var listener = new Listener(this, path, changed);
        lock (_lock)
        {
            bool isNew = !_listeners.TryGetValue(path, out List<Listener>? list);
            if (isNew)
                _listeners[path] = list = [];
            list!.Add(listener);
            _reading ??= Task.Run(Read, CancellationToken.None);
            // A message has no present value that a second listener would have to be told.
            if (isNew || !IsMessage(path))
                _renew.Cancel();
        }

        return listener;
    }

    private void Remove(string path, Listener listener)
    {
        lock (_lock)
        {
            if (_listeners.TryGetValue(path, out List<Listener>? list) && list.Remove(listener) && list.Count == 0)
                _listeners.Remove(path);
        }
    }

    private async Task Read()
    {
        double pause = ShortestPause;
        while (!end.IsCancellationRequested)
        {
            // Screens watch several values at once: wait for all of them.
            await Task.Delay(TimeSpan.FromSeconds(pause), CancellationToken.None);
            CancellationTokenSource limit = Renew(out string[] paths);
            try
            {
                if (paths.Length == 0)
                {
                    await Task.Delay(Timeout.Infinite, limit.Token);
                    continue;
                }

                limit.CancelAfter(Silence);
                using HttpResponseMessage answer = await open(paths, limit.Token);
                pause = ShortestPause;
                await using Stream stream = await answer.Content.ReadAsStreamAsync(limit.Token);
                await foreach (SseItem<string> item in SseParser.Create(stream).EnumerateAsync(limit.Token))
                {
                    limit.CancelAfter(Silence);
                    Tell(item.EventType, JsonNode.Parse(item.Data));
                }
            }
            catch (Exception e)
            {
                // Whatever it was, the next connection tells everything again.
                if (limit.IsCancellationRequested)
                    continue;
                if (pause == ShortestPause)
                    report?.Invoke(e);
                pause = Math.Min(LongestPause, pause * 2 + 0.5);
            }
        }
    }

    private CancellationTokenSource Renew(out string[] paths)
    {
        lock (_lock)
        {
            paths = [.. _listeners.Keys];
            _renew.Dispose();
            return _renew = CancellationTokenSource.CreateLinkedTokenSource(end);
        }
    }

    private void Tell(string path, JsonNode? value)
    {
        if (path == HttpCloud.Refused)
        {
            lock (_lock)
                _listeners.Remove(value?.ToString() ?? "");
            report?.Invoke(new CallFailed(CallError.PermissionDenied, $"{value} isn't for this player"));
            return;
        }

        Listener[] listeners;
        lock (_lock)
            listeners = _listeners.TryGetValue(path, out List<Listener>? list) ? [.. list] : [];
        foreach (Listener listener in listeners)
            listener.Tell(value);
    }

    private sealed class Listener(HttpNews home, string path, Action<JsonNode?> changed) : IDisposable
    {
        private string? _last;

        /// <summary>A new connection repeats the values that are already known, but no messages.</summary>
        public void Tell(JsonNode? value)
        {
            string text = value?.ToJsonString() ?? "";
            if (text == _last && !IsMessage(path))
                return;
            _last = text;
            changed(value);
        }

        public void Dispose() => home.Remove(path, this);
    }
}
