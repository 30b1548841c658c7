using System.Diagnostics;
using System.Text.Json.Nodes;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;

namespace Movaria.Services.Tests;

public class SurvivalTests
{
    private const int Players = 8;

    [Theory]
    [InlineData(Where.Server)]
    [InlineData(Where.Cluster)]
    public async Task What_was_confirmed_survives_a_killed_server(Where where)
    {
        using TestDatabase? postgres = where == Where.Cluster ? new TestDatabase() : null;
        string folder = Directory.CreateTempSubdirectory("movaria").FullName;
        string[] cluster = postgres is null ? [] : [$"--Database={postgres.Connection}", $"--NodePort={ServerProcess.FindPort()}"];
        using ServerProcess server = await ServerProcess.Start([
            $"--Data={folder}/data.db",
            "--CallsPerSecond=100000",
            "--SignInsPerMinute=100000",
            .. cluster,
        ]);
        Installation[] keys = [.. Enumerable.Range(0, Players).Select(_ => new Installation())];
        int[] saved = new int[Players];
        string?[] links = new string?[Players];
        for (int round = 1; round <= 3; round++)
        {
            Task[] load = [.. Enumerable.Range(0, Players).Select(player => Task.Run(() => Play(player)))];
            int[] before = [.. saved];
            await Place.Until(() => saved.Zip(before).All(count => count.First >= count.Second + 3) && !links.Contains(null));
            server.Kill();
            await Task.WhenAll(load);
            await server.Restart();

            for (int i = 0; i < Players; i++)
            {
                using var cloud = new HttpCloud(server.Address);
                await cloud.SignIn(keys[i]);
                JsonObject login = await cloud.Ask<JsonObject>("login-loginUser", new { cloud.UserId });
                Assert.True(login["gameStateData"]!["gameState"]!["count"]!.GetValue<int>() >= saved[i]);
                // The link is the last one that was confirmed: it can still be changed.
                JsonObject updated = await cloud.Ask<JsonObject>(
                    "friends-updateGameInvite",
                    new
                    {
                        cloud.UserId,
                        inviteId = links[i],
                        deepLink = "x",
                    }
                );
                Assert.True(updated["updated"]!.GetValue<bool>());
            }
        }

        // It also ends in good order, whoever is listening, and has written no secret.
        using var listener = new HttpCloud(server.Address);
        await listener.SignIn(keys[0]);
        bool hears = false;
        using IDisposable watch = listener.Watch($"users/{listener.UserId}/onlinetime", _ => hears = true);
        await listener.Write($"users/{listener.UserId}/onlinetime", 1);
        await Place.Until(() => hears);
        Assert.Equal(0, await server.Stop());
        Assert.DoesNotContain("Bearer", server.Output);
        Assert.DoesNotContain("Username=", server.Output);
        Directory.Delete(folder, recursive: true);
        Array.ForEach(keys, key => key.Dispose());

        async Task Play(int player)
        {
            using var cloud = new HttpCloud(server.Address);
            try
            {
                await cloud.SignIn(keys[player]);
                while (true)
                {
                    int count = saved[player] + 1;
                    await cloud.Ask<JsonObject>("gameState-setGameState", new { cloud.UserId, data = new { count, more = new string('x', 5000) } });
                    saved[player] = count;
                    links[player] = (await cloud.Ask<JsonObject>("friends-createGameInvite", new { cloud.UserId, inviteType = "x" }))[
                        "inviteId"
                    ]!.ToString();
                }
            }
            catch (CallFailed e) when (e.Error == CallError.Unavailable)
            {
                // The server is gone.
            }
        }
    }

    [Fact]
    public async Task A_node_whose_database_is_gone_for_good_ends_when_it_is_told_to()
    {
        ServerProcess server;
        using (var database = new TestDatabase())
            server = await ServerProcess.Start($"--Database={database.Connection}", $"--NodePort={ServerProcess.FindPort()}");
        using (server)
        {
            var time = Stopwatch.StartNew();
            await server.Stop();
            Assert.True(time.Elapsed.TotalSeconds < 15, $"it took {time.Elapsed.TotalSeconds:0} s");
        }
    }
}
