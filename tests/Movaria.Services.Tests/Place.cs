using System.Diagnostics;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using Movaria.Server;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;
using Movaria.Services.Storage;

namespace Movaria.Services.Tests;

public enum Where
{
    /// <summary>In the game's own process.</summary>
    Game,

    /// <summary>On a server with SQLite.</summary>
    Server,

    /// <summary>On a server with PostgreSQL.</summary>
    Cluster,
}

/// <summary>The services, wherever they are, and players who use them.</summary>
internal sealed class Place : IAsyncDisposable
{
    private readonly SqliteDatabase? _local;
    private readonly Lazy<Backend>? _backend;
    private readonly WebApplication? _server;
    private readonly TestDatabase? _postgres;
    private readonly List<Cloud> _clouds = [];

    public Place(Where where, params string[] settings)
    {
        if (where == Where.Game)
        {
            _local = new SqliteDatabase();
            _backend = new Lazy<Backend>(new Backend(_local));
            return;
        }

        _postgres = where == Where.Cluster ? new TestDatabase() : null;
        _server = Start(_postgres?.Connection, settings);
        Address = AddressOf(_server);
    }

    public Uri? Address { get; }

    public Database Data => _local ?? _server!.Services.GetRequiredService<Database>();

    public Backend Backend => _backend?.Value ?? _server!.Services.GetRequiredService<Backend>();

    public static WebApplication Start(string? postgres, params string[] settings)
    {
        string[] usual =
        [
            "--Data=:memory:",
            "--urls=http://127.0.0.1:0",
            "--OnlyThisMachine=true",
            "--CallsPerSecond=10000",
            "--SignInsPerMinute=10000",
            "--AccountsPerDay=10000",
            .. postgres is null ? (string[])[] : [$"--Database={postgres}"],
        ];
        WebApplicationBuilder builder = WebApplication.CreateBuilder([.. usual, .. settings]);
        builder.Logging.ClearProviders();
        builder.AddMovaria();
        WebApplication server = builder.Build();
        server.UseMovaria();
        server.Start();
        return server;
    }

    public static Uri AddressOf(WebApplication server) =>
        new(server.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First());

    /// <summary>A player on an installation of his own.</summary>
    public async Task<Cloud> Enter(string name)
    {
        Cloud cloud = Open();
        await cloud.SignIn(new Installation());
        JsonObject changed = await cloud.Ask<JsonObject>("login-changeUserInfo", new { cloud.UserId, data = new { nickname = name, avatarid = 3 } });
        Assert.True(changed["changed"]!.GetValue<bool>());
        return cloud;
    }

    public Cloud Open()
    {
        Cloud cloud = Address is null ? new LocalCloud(_backend!) : new HttpCloud(Address) { Patience = TimeSpan.FromMinutes(1) };
        _clouds.Add(cloud);
        return cloud;
    }

    public static async Task Until(Func<bool> done)
    {
        for (var time = Stopwatch.StartNew(); !done(); await Task.Delay(5))
            Assert.True(time.Elapsed.TotalSeconds < 60, "nothing happened for a minute");
    }

    public async ValueTask DisposeAsync()
    {
        _clouds.ForEach(cloud => cloud.Dispose());
        _backend?.Value.Dispose();
        if (_server is not null)
            await _server.DisposeAsync();
        _postgres?.Dispose();
    }
}

internal static class BackendWords
{
    /// <summary>A call as it arrives at the back end, without a client.</summary>
    public static JsonNode? Ask(this Backend backend, string function, string? token, object body, string from = "") =>
        JsonNode.Parse(backend.Call(function, token, Json.ToBytes(body), from));
}
