using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using Movaria.Server;
using Movaria.Services.Clients;

namespace Movaria.Services.Tests;

/// <summary>The services in this process or behind a real server on this machine.</summary>
internal sealed class Place : IAsyncDisposable
{
    private readonly Backend? _backend;
    private readonly WebApplication? _server;
    private readonly List<Cloud> _clouds = [];

    public Place(bool isServer)
    {
        if (!isServer)
        {
            _backend = new Backend();
            return;
        }

        WebApplicationBuilder builder = WebApplication.CreateBuilder([
            "--Data=:memory:",
            "--urls=http://127.0.0.1:0",
            "--OnlyThisMachine=true",
            "--GameVersion=1",
        ]);
        builder.Logging.ClearProviders();
        builder.AddMovaria();
        _server = builder.Build();
        _server.UseMovaria();
        _server.Start();
        Address = new Uri(_server.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First());
    }

    public Uri? Address { get; }

    public async Task<Cloud> Enter(string name)
    {
        Cloud cloud = Address is null ? new LocalCloud(_backend!) : new HttpCloud(Address);
        _clouds.Add(cloud);
        await cloud.SignInAsGuest(name.PadRight(32, '#'));
        await cloud.Call(
            "login-changeUserInfo",
            new System.Text.Json.Nodes.JsonObject
            {
                ["userId"] = cloud.UserId,
                ["data"] = new System.Text.Json.Nodes.JsonObject { ["nickname"] = name, ["avatarid"] = 3 },
            }
        );
        return cloud;
    }

    public async ValueTask DisposeAsync()
    {
        _clouds.ForEach(cloud => cloud.Dispose());
        _backend?.Dispose();
        if (_server is not null)
            await _server.DisposeAsync();
    }
}
