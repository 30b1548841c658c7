using System.Net.ServerSentEvents;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using System.Threading.RateLimiting;
using Movaria.Services;

namespace Movaria.Server;

/// <summary>The same services as in the game's process, for players on several machines, and rooms for them to meet in.</summary>
public static class ServerSetup
{
    private const int MostWatched = 500;

    public static void AddMovaria(this WebApplicationBuilder builder)
    {
        IConfiguration settings = builder.Configuration;
        builder.WebHost.ConfigureKestrel(kestrel => kestrel.Limits.MaxRequestBodySize = 6_000_000);
        builder.Services.AddSingleton(
            new BackendOptions
            {
                File = settings["Data"] ?? "movaria.db",
                Configuration = () => File.Exists("config.json") ? (JsonObject)JsonNode.Parse(File.ReadAllText("config.json"))! : [],
            }
        );
        builder.Services.AddSingleton<Backend>();
        builder.Services.AddSingleton<ServerRooms>();
        builder.Services.AddRateLimiter(limits =>
        {
            limits.RejectionStatusCode = StatusCodes.Status429TooManyRequests;
            limits.GlobalLimiter = PartitionedRateLimiter.Create<HttpContext, string>(context =>
            {
                // Passwords can be tried only slowly.
                bool isSignIn = context.Request.Path.Value?.StartsWith("/call/auth-", StringComparison.OrdinalIgnoreCase) == true;
                return RateLimitPartition.GetTokenBucketLimiter(
                    $"{isSignIn} {context.Connection.RemoteIpAddress}",
                    _ => new TokenBucketRateLimiterOptions
                    {
                        TokenLimit = isSignIn ? 20 : 300,
                        TokensPerPeriod = isSignIn ? 1 : 50,
                        ReplenishmentPeriod = TimeSpan.FromSeconds(isSignIn ? 3 : 1),
                    }
                );
            });
        });
    }

    public static void UseMovaria(this WebApplication server)
    {
        var backend = server.Services.GetRequiredService<Backend>();
        server.Services.GetRequiredService<ServerRooms>().Open(backend);
        server.UseRateLimiter();
        server.Use(AnswerFailures);
        server.MapPost("/call/{function}", (string function, JsonNode? body, HttpContext context) =>
            Results.Json(backend.Call(function, Token(context), body))
        );
        server.MapPost("/write", (JsonObject change, HttpContext context) =>
            backend.Write(change["path"]?.ToString() ?? "", Token(context), change["value"])
        );
        server.MapPost("/live", (string[] paths, HttpContext context, CancellationToken gone) =>
            TypedResults.ServerSentEvents(Watch(backend, paths, Token(context), gone))
        );
    }

    private static string? Token(HttpContext context) =>
        context.Request.Headers.Authorization.ToString() is { Length: > 7 } header ? header["Bearer ".Length..] : null;

    private static async Task AnswerFailures(HttpContext context, RequestDelegate next)
    {
        try
        {
            await next(context);
        }
        catch (CallFailed e) when (!context.Response.HasStarted)
        {
            context.Response.StatusCode = e.Error switch
            {
                CallError.InvalidArgument => 400,
                CallError.Unauthenticated => 401,
                CallError.PermissionDenied => 403,
                CallError.NotFound => 404,
                CallError.ResourceExhausted => 413,
                _ => 500,
            };
            await context.Response.WriteAsJsonAsync(new { code = (int)e.Error, error = e.Message });
        }
    }

    private static async IAsyncEnumerable<SseItem<string>> Watch(
        Backend backend,
        string[] paths,
        string? token,
        [EnumeratorCancellation] CancellationToken gone
    )
    {
        // Of a value that changes faster than the player's connection can tell, the oldest news may go.
        var news = Channel.CreateBounded<SseItem<string>>(
            new BoundedChannelOptions(MostWatched * 2) { FullMode = BoundedChannelFullMode.DropOldest }
        );
        using var signOfLife = new Timer(
            _ => news.Writer.TryWrite(new SseItem<string>("null", "alive")),
            null,
            TimeSpan.FromSeconds(20),
            TimeSpan.FromSeconds(20)
        );
        var watches = new List<IDisposable>();
        try
        {
            foreach (string path in paths.Take(MostWatched))
                watches.Add(
                    backend.Watch(path, token, (changed, value) =>
                        news.Writer.TryWrite(new SseItem<string>(value?.ToJsonString() ?? "null", changed))
                    )
                );
            await foreach (SseItem<string> item in news.Reader.ReadAllAsync(gone))
                yield return item;
        }
        finally
        {
            watches.ForEach(watch => watch.Dispose());
        }
    }
}
