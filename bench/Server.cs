using System.Diagnostics;
using System.Text.Json.Nodes;
using Movaria.Services;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;

namespace Movaria.Bench;

/// <summary>A thousand signed-in players, on one node and on two. The second needs PostgreSQL, named by a variable.</summary>
internal sealed class Server : WorstCase
{
    private const int Players = 1000,
        AtOnce = 64,
        Seconds = 10;

    public override void Run(Meter meter)
    {
        Measure(meter, "one-node", ["--Data=:memory:"]).Wait();
        if (Environment.GetEnvironmentVariable("MOVARIA_POSTGRES") is { Length: > 0 } database)
            Measure(meter, "two-nodes", [$"--Database={database}"], [$"--Database={database}"]).Wait();
    }

    private static async Task Measure(Meter meter, string name, params string[][] settings)
    {
        var nodes = new List<ServerProcess>();
        foreach (string[] own in settings)
            nodes.Add(
                await ServerProcess.Start([
                    .. own,
                    "--CallsPerSecond=1000000",
                    "--SignInsPerMinute=1000000",
                    $"--NodePort={ServerProcess.FindPort()}",
                ])
            );
        meter.Print($"{name}-idle-memory", nodes.Max(node => node.Memory) / 1e6, "MB");

        HttpCloud[] players = [.. Enumerable.Range(0, Players).Select(i => new HttpCloud(nodes[i % nodes.Count].Address))];
        await Parallel.ForEachAsync(players, new ParallelOptions { MaxDegreeOfParallelism = AtOnce }, async (player, cancel) =>
        {
            using var key = new Installation();
            await player.SignIn(key, cancel);
            player.Watch($"friend_requests/{player.UserId}/timeupdated", _ => { });
        });

        // Their streams open a moment later.
        await Task.Delay(TimeSpan.FromSeconds(3));

        // As in the game, only ten times as often: everybody calls once a second.
        var waits = new List<double>[Players];
        await Task.WhenAll(players.Select((player, i) => CallSteadily(player, i, waits[i] = [])));
        double[] all = [.. waits.SelectMany(wait => wait).Order()];
        meter.Print($"{name}-median", all[all.Length / 2], "ms");
        meter.Print($"{name}-99-of-100", all[all.Length * 99 / 100], "ms");

        // As much as goes.
        int calls = 0;
        var time = Stopwatch.StartNew();
        await Task.WhenAll(
            Enumerable
                .Range(0, AtOnce)
                .Select(async worker =>
                {
                    for (int i = worker; time.Elapsed.TotalSeconds < Seconds; i += AtOnce)
                    {
                        await Call(players[i % Players], i / AtOnce);
                        Interlocked.Increment(ref calls);
                    }
                })
        );
        meter.Print($"{name}-calls", calls / time.Elapsed.TotalSeconds, "calls/s");
        meter.Print($"{name}-memory", nodes.Max(node => node.Memory) / 1e6, "MB");
        Array.ForEach(players, player => player.Dispose());
        nodes.ForEach(node => node.Dispose());
    }

    private static async Task CallSteadily(HttpCloud player, int number, List<double> waits)
    {
        await Task.Delay(number * 1000 / Players);
        using var second = new PeriodicTimer(TimeSpan.FromSeconds(1));
        for (int i = 0; i < Seconds; i++)
        {
            long start = Stopwatch.GetTimestamp();
            await Call(player, number + i);
            waits.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            await second.WaitForNextTickAsync();
        }
    }

    /// <summary>Mostly signs of life, now and then a list, seldom a save.</summary>
    private static Task Call(HttpCloud player, int number) =>
        (number % 10) switch
        {
            0 => player.Ask<JsonObject>("gameState-setGameState", new { player.UserId, data = new { economyInfo = new string('x', 20_000) } }),
            < 3 => player.Ask<JsonObject>("friends-getFriendsList", new { player.UserId }),
            _ => player.Write($"users/{player.UserId}/onlinetime", 1),
        };
}
