using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Net.ServerSentEvents;
using System.Text.Json.Nodes;

namespace Movaria.Services.Clients;

/// <summary>The services on a server.</summary>
public sealed class HttpCloud : Cloud
{
    /// <summary>The server gives a sign of life every 20 seconds; without any the connection is dead.</summary>
    private static readonly TimeSpan Silence = TimeSpan.FromSeconds(50);

    private readonly HttpClient _http;
    private readonly CancellationTokenSource _end = new();
    private readonly Lock _lock = new();
    private readonly Dictionary<string, List<Watcher>> _watchers = [];
    private CancellationTokenSource _renew = new();
    private Task? _live;

    public HttpCloud(Uri server)
    {
        _http = new HttpClient { BaseAddress = server, Timeout = Timeout.InfiniteTimeSpan };
    }

    /// <summary>The longest that a call may take.</summary>
    public TimeSpan Patience { get; init; } = TimeSpan.FromSeconds(10);

    public override async Task<JsonNode?> Call(string function, JsonNode? body, CancellationToken cancel = default)
    {
        using HttpResponseMessage answer = await Send($"call/{Uri.EscapeDataString(function)}", body, cancel);
        return await answer.Content.ReadFromJsonAsync<JsonNode>(cancel);
    }

    public override async Task Write(string path, JsonNode? value, CancellationToken cancel = default) =>
        (await Send("write", new JsonObject { ["path"] = path, ["value"] = value?.DeepClone() }, cancel)).Dispose();

    public override void Dispose()
    {
        _end.Cancel();
        _http.Dispose();
    }

    protected override IDisposable Listen(string path, Action<JsonNode?> changed)
    {
        var watcher = new Watcher(changed);
        lock (_lock)
        {
            if (!_watchers.TryGetValue(path, out List<Watcher>? list))
                _watchers[path] = list = [];
            list.Add(watcher);
            _live ??= Task.Run(ReadLive);
            _renew.Cancel();
        }

        return new Live.Subscription(() =>
        {
            lock (_lock)
            {
                if (_watchers.TryGetValue(path, out List<Watcher>? list) && list.Remove(watcher) && list.Count == 0)
                    _watchers.Remove(path);
            }
        });
    }

    private async Task<HttpResponseMessage> Send(string address, JsonNode? body, CancellationToken cancel)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancel, _end.Token);
        limit.CancelAfter(Patience);
        try
        {
            HttpResponseMessage answer = await _http.SendAsync(Request(address, body), limit.Token);
            if (answer.IsSuccessStatusCode)
                return answer;
            using (answer)
            {
                JsonNode? problem =
                    answer.Content.Headers.ContentType?.MediaType == "application/json"
                        ? await answer.Content.ReadFromJsonAsync<JsonNode>(limit.Token)
                        : null;
                throw new CallFailed(
                    (CallError)(problem?["code"]?.GetValue<int>() ?? (int)CallError.Unavailable),
                    problem?["error"]?.ToString() ?? answer.StatusCode.ToString()
                );
            }
        }
        catch (HttpRequestException e)
        {
            throw new CallFailed(CallError.Unavailable, e.Message);
        }
        catch (OperationCanceledException) when (!cancel.IsCancellationRequested)
        {
            throw new CallFailed(CallError.Unavailable, "the server doesn't answer");
        }
    }

    private HttpRequestMessage Request(string address, JsonNode? body)
    {
        var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = JsonContent.Create(body ?? new JsonObject()) };
        if (Token is not null)
            request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", Token);
        return request;
    }

    /// <summary>
    /// One long answer brings the news of all watched values. When the list changes or the connection breaks it is asked
    /// for again; it always begins with the present values.
    /// </summary>
    private async Task ReadLive()
    {
        double pause = 0.05;
        while (!_end.IsCancellationRequested)
        {
            // Screens watch several values at once: wait for all of them.
            await Task.Delay(TimeSpan.FromSeconds(pause));
            string[] paths;
            CancellationTokenSource limit;
            lock (_lock)
            {
                paths = [.. _watchers.Keys];
                _renew.Dispose();
                _renew = limit = CancellationTokenSource.CreateLinkedTokenSource(_end.Token);
            }

            CancellationToken renew = limit.Token;

            try
            {
                using HttpResponseMessage answer = await _http.SendAsync(
                    Request("live", Json.ToNode(paths)),
                    HttpCompletionOption.ResponseHeadersRead,
                    renew
                );
                answer.EnsureSuccessStatusCode();
                pause = 0.05;
                await using Stream stream = await answer.Content.ReadAsStreamAsync(renew);
                limit.CancelAfter(Silence);
                await foreach (SseItem<string> item in SseParser.Create(stream).EnumerateAsync(renew))
                {
                    limit.CancelAfter(Silence);
                    Tell(item.EventType, JsonNode.Parse(item.Data));
                }
            }
            catch (Exception)
            {
                // Whatever it was, the next connection tells everything again.
                if (!renew.IsCancellationRequested)
                    pause = Math.Min(30, pause * 2 + 0.5);
            }
        }
    }

    private void Tell(string path, JsonNode? value)
    {
        Watcher[] watchers;
        lock (_lock)
            watchers = _watchers.TryGetValue(path, out List<Watcher>? list) ? [.. list] : [];
        foreach (Watcher watcher in watchers)
            watcher.Tell(value);
    }

    private sealed class Watcher(Action<JsonNode?> changed)
    {
        private string? _last;

        /// <summary>A new connection repeats what is already known.</summary>
        public void Tell(JsonNode? value)
        {
            string text = value?.ToJsonString() ?? "";
            if (text == _last)
                return;
            _last = text;
            changed(value);
        }
    }
}
