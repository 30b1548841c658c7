using System.Net;
using Microsoft.AspNetCore.HttpOverrides;
using Movaria.Server.Calls;
using Movaria.Server.Cluster;
using Movaria.Server.Rooms;
using Movaria.Server.Storage;
using Movaria.Services;
using Movaria.Services.Storage;

namespace Movaria.Server;

/// <summary>The same services as in the game's process, for players on several machines, and rooms for them to meet in.</summary>
public static class ServerSetup
{
    private const int MostWaiting = 200;

    public static void AddMovaria(this WebApplicationBuilder builder)
    {
        ServerSettings settings = ServerSettings.From(builder.Configuration);
        builder.Logging.AddFilter("Microsoft.AspNetCore", LogLevel.Warning);
        builder.WebHost.ConfigureKestrel(kestrel => kestrel.AddServerHeader = false);
        builder.Services.Configure<HostOptions>(host => host.ShutdownTimeout = TimeSpan.FromSeconds(10));
        builder.Services.AddSingleton(settings);
        builder.Services.AddSingleton<Database>(services =>
            settings.Database is { } connection
                ? new PostgresDatabase(connection, services.GetRequiredService<ILogger<PostgresDatabase>>())
                : new SqliteDatabase(settings.Data == ":memory:" ? null : settings.Data)
        );
        builder.Services.AddSingleton(services =>
        {
            var log = services.GetRequiredService<ILogger<Backend>>();
            return new Backend(
                services.GetRequiredService<Database>(),
                settings.Name,
                journal: line => log.LogInformation("{Line}", line),
                accountsPerDay: settings.AccountsPerDay
            );
        });
        builder.Services.AddSingleton<Failures>();
        builder.Services.AddSingleton<GameConfiguration>();
        builder.Services.AddSingleton<Streams>();
        builder.Services.AddSingleton<ServerRooms>();
        if (settings.Database is null)
            builder.Services.AddSingleton<IRoomDirectory, LocalRooms>();
        else
            builder.AddCluster(settings);
        // Calls wait for the database on pool threads, and its answers need one, too. When all wait, a new one comes only once in half a second.
        ThreadPool.SetMinThreads(MostWaiting, MostWaiting);
        builder.Services.AddHostedService<Tidying>();
        builder.Services.AddRateLimiter(limiter => RateLimits.Configure(limiter, settings));
        if (settings.Proxy is { } proxy)
        {
            builder.Services.Configure<ForwardedHeadersOptions>(options =>
            {
                options.ForwardedHeaders = ForwardedHeaders.XForwardedFor | ForwardedHeaders.XForwardedProto;
                options.KnownIPNetworks.Clear();
                options.KnownProxies.Clear();
                options.KnownProxies.Add(proxy);
            });
        }
    }

    public static void UseMovaria(this WebApplication server)
    {
        if (server.Services.GetRequiredService<ServerSettings>().Proxy is not null)
            server.UseForwardedHeaders();
        server.Use(server.Services.GetRequiredService<Failures>().Answer);
        server.MapGet("/health", (Backend backend) =>
        {
            backend.TrySaving();
            return "ok";
        });
        server.Use(RequireHttps);
        server.UseRateLimiter();
        ServiceCalls.Map(server);
        GameConfiguration.Map(server);
        RoomCalls.Map(server);
    }

    /// <summary>Tokens and progress never travel in the open.</summary>
    private static Task RequireHttps(HttpContext context, RequestDelegate next)
    {
        // Headers that are still here come from a proxy that the server wasn't told of, so all callers behind it would count
        // as one machine. A known proxy adds the caller's address to whatever the caller has sent himself, so only a
        // protocol that is left over is suspicious there.
        string[] unread = context.RequestServices.GetRequiredService<ServerSettings>().Proxy is null
            ? ["Forwarded", "X-Forwarded-For", "X-Forwarded-Proto"]
            : ["X-Forwarded-Proto"];
        if (unread.Any(context.Request.Headers.ContainsKey))
            throw new CallFailed(CallError.Unavailable, "there is a proxy on the way whose address isn't in the setting Proxy");
        bool isSafe = context.Request.IsHttps || context.Connection.RemoteIpAddress is not { } caller || IPAddress.IsLoopback(caller);
        return isSafe || context.Request.Path == "/health" ? next(context) : throw new CallFailed(CallError.FailedPrecondition, "use https");
    }
}
