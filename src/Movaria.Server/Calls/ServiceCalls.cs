using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http.Features;
using Movaria.Services;

namespace Movaria.Server.Calls;

/// <summary>The back end's functions and values, over HTTP.</summary>
internal static class ServiceCalls
{
    /// <summary>Where streams are opened.</summary>
    public const string Live = "/live";

    public static void Map(WebApplication server)
    {
        var backend = server.Services.GetRequiredService<Backend>();
        var streams = server.Services.GetRequiredService<Streams>();
        // Whatever players send, the processors have time for short calls, and memory isn't used up.
        var turns = new SemaphoreSlim(server.Services.GetRequiredService<ServerSettings>().LongCalls);
        server.MapPost("/call/{function}", async (string function, HttpContext context) =>
        {
            int longest = backend.LongestBody(function);
            // Callers who aren't signed in can't make the server read millions of bytes.
            if (longest > Limits.Body)
                backend.FindCaller(Token(context));
            ReadOnlyMemory<byte> body = await ReadBody(context, longest);
            bool isLong = backend.IsLong(function);
            if (isLong)
                await turns.WaitAsync(context.RequestAborted);
            try
            {
                return Results.Bytes(backend.Call(function, Token(context), body, RateLimits.Network(context)), "application/json");
            }
            finally
            {
                if (isLong)
                    turns.Release();
            }
        });
        server.MapPost("/write", async (HttpContext context) =>
        {
            Change wanted = Json.Read<Change>(await ReadBody(context, Limits.Body));
            backend.Write(wanted.Path ?? "", Token(context), wanted.Value);
        });
        server.MapPost(Live, async (HttpContext context) =>
        {
            string[] paths = Json.Read<string[]>(await ReadBody(context, Limits.Watched * 80));
            return streams.Open(paths, Token(context), context.RequestAborted);
        });
    }

    public static string? Token(HttpContext context)
    {
        const string start = "Bearer ";
        string header = context.Request.Headers.Authorization.ToString();
        return header.StartsWith(start, StringComparison.Ordinal) ? header[start.Length..] : null;
    }

    /// <summary>Reads no more than allowed, and nothing that only half arrives.</summary>
    public static async Task<ReadOnlyMemory<byte>> ReadBody(HttpContext context, int longest)
    {
        context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = longest;
        var body = new MemoryStream((int)Math.Min(context.Request.ContentLength ?? 0, longest));
        await context.Request.Body.CopyToAsync(body);
        return body.GetBuffer().AsMemory(0, (int)body.Length);
    }

    private sealed record Change(string? Path, JsonNode? Value);
}
