using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http.Features;
using Movaria.Services;

namespace Movaria.Server.Calls;

/// <summary>The back end's functions and values, over HTTP.</summary>
internal static class ServiceCalls
{
    public static void Map(WebApplication server)
    {
        var backend = server.Services.GetRequiredService<Backend>();
        var streams = server.Services.GetRequiredService<Streams>();
        server.MapPost("/call/{function}", async (string function, HttpContext context) =>
        {
            int longest = backend.LongestBody(function);
            // Nobody makes the server read millions of bytes without saying who he is.
            if (longest > Limits.Body)
                backend.FindCaller(Token(context));
            JsonNode? body = await ReadBody(context, longest);
            return Results.Json(backend.Call(function, Token(context), body), Json.Options);
        });
        server.MapPost("/write", async (HttpContext context) =>
        {
            JsonNode? change = await ReadBody(context, Limits.Body);
            Change wanted = Json.Read<Change>(change);
            backend.Write(wanted.Path ?? "", Token(context), wanted.Value);
        });
        server.MapPost("/live", async (HttpContext context) =>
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
    public static async Task<JsonNode?> ReadBody(HttpContext context, int longest)
    {
        context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = longest;
        try
        {
            return await JsonNode.ParseAsync(
                context.Request.Body,
                documentOptions: new JsonDocumentOptions { MaxDepth = Json.Options.MaxDepth, AllowDuplicateProperties = false },
                cancellationToken: context.RequestAborted
            );
        }
        catch (JsonException)
        {
            throw new CallFailed(CallError.InvalidArgument, "the body is no JSON");
        }
    }

    private sealed record Change(string? Path, JsonNode? Value);
}
