using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movaria.Services.Clients;

/// <summary>The services on a server.</summary>
public sealed class HttpCloud : Cloud
{
    /// <summary>Stands in the news in place of a path that isn't for the player.</summary>
    public const string Refused = "refused";

    public const string EmptyAnswer = "the answer is empty";

    private const int LongBody = 100_000;

    /// <summary>Bytes; a save with all that comes with a sign-in is shorter. A server that sends more means harm.</summary>
    private const int LongestAnswer = 8_000_000;

    private readonly HttpClient _http;
    private readonly CancellationTokenSource _end = new();
    private readonly HttpNews _news;

    /// <summary>
    /// Messages are told once and kept nowhere, so they have a stream of their own: that of the values is opened anew whenever a
    /// screen watches something else, and would miss them meanwhile.
    /// </summary>
    private readonly HttpNews _messages;

    /// <param name="server">With HTTPS, except on this machine.</param>
    public HttpCloud(Uri server, Action<Exception>? report = null)
        : base(report)
    {
        if (!CanUse(server))
            throw new ArgumentException($"{server} isn't safe: only https addresses are", nameof(server));
        Server = server.IsLoopback ? Backend.ThisMachine : server.IdnHost.ToLowerInvariant();
        _http = new HttpClient { BaseAddress = server, Timeout = Timeout.InfiniteTimeSpan };
        _news = new HttpNews(OpenNews, report, _end.Token);
        _messages = new HttpNews(OpenNews, report, _end.Token);
    }

    /// <summary>Only servers on this machine can do without encryption.</summary>
    public static bool CanUse(Uri server) => server.Scheme == Uri.UriSchemeHttps || (server.Scheme == Uri.UriSchemeHttp && server.IsLoopback);

    /// <summary>The longest that a call may take.</summary>
    public TimeSpan Patience { get; init; } = TimeSpan.FromSeconds(10);

    protected override string Server { get; }

    public override void Dispose()
    {
        _end.Cancel();
        _http.Dispose();
    }

    protected override Task<TAnswer> Send<TAnswer>(string function, object request, string? token, CancellationToken cancel) =>
        Task.Run(
            async () =>
            {
                using HttpResponseMessage answer = await Post($"call/{Uri.EscapeDataString(function)}", request, token, cancel);
                await answer.Content.LoadIntoBufferAsync(LongestAnswer, cancel);
                TAnswer? read =
                    answer.Content.Headers.ContentLength == 0 ? null : await answer.Content.ReadFromJsonAsync<TAnswer>(Json.Options, cancel);
                return read ?? throw new JsonException(EmptyAnswer);
            },
            cancel
        );

    protected override Task SendValue(string path, JsonNode? value, string? token, CancellationToken cancel) =>
        Task.Run(async () => (await Post("write", new { path, value }, token, cancel)).Dispose(), cancel);

    protected override IDisposable Listen(string path, Action<JsonNode?> changed) =>
        (HttpNews.IsMessage(path) ? _messages : _news).Listen(path, changed);

    protected override async Task<T> Within<T>(Func<CancellationToken, Task<T>> work, CancellationToken cancel)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancel, _end.Token);
        limit.CancelAfter(Patience);
        try
        {
            return await work(limit.Token);
        }
        catch (Exception e) when (e is HttpRequestException or IOException)
        {
            throw new CallFailed(CallError.Unavailable, e.Message);
        }
        catch (JsonException e)
        {
            throw new CallFailed(CallError.DataLoss, e.Message);
        }
        catch (OperationCanceledException) when (!cancel.IsCancellationRequested)
        {
            throw new CallFailed(CallError.DeadlineExceeded, "the server doesn't answer");
        }
    }

    /// <summary>Only the beginning has a time limit: the news themselves go on for as long as somebody listens.</summary>
    private Task<HttpResponseMessage> OpenNews(string[] paths, CancellationToken cancel) =>
        WithToken((token, limit) => Post("live", paths, token, limit), cancel);

    /// <summary>Returns as soon as the answer begins.</summary>
    private async Task<HttpResponseMessage> Post(string address, object body, string? token, CancellationToken cancel)
    {
        byte[] text = Json.ToBytes(body);
        using var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = new ByteArrayContent(text) };
        request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        // The server may say no before all of it is on its way, and is then understood.
        request.Headers.ExpectContinue = text.Length > LongBody;
        if (token is not null)
            request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", token);
        HttpResponseMessage answer = await _http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, cancel);
        if (answer.IsSuccessStatusCode)
            return answer;
        using (answer)
            throw await ReadFailure(answer, cancel);
    }

    private static async Task<CallFailed> ReadFailure(HttpResponseMessage answer, CancellationToken cancel)
    {
        await answer.Content.LoadIntoBufferAsync(LongBody, cancel);
        // A proxy on the way has words of its own.
        JsonNode? problem =
            answer.Content.Headers.ContentType?.MediaType == "application/json" ? await answer.Content.ReadFromJsonAsync<JsonNode>(cancel) : null;
        return new CallFailed(
            (CallError)(problem?["code"]?.GetValue<int>() ?? (int)CallError.Unavailable),
            problem?["error"]?.ToString() ?? $"HTTP {(int)answer.StatusCode}: {answer.ReasonPhrase}"
        );
    }
}
