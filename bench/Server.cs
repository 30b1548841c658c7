/*
 * Measures how server processes bear a thousand players, first one node with its data in memory,
 * then two nodes on a shared database if the variable names one. Measure starts the nodes, signs
 * the players in and has each call once a second, while friend requests run beside them. Only when
 * both are done do 64 workers call as fast as they can, so that the steady waits are not spoilt by
 * the full load.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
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

    /// <summary>
    /// One array of settings for each node, so their number decides how many processes are started.
    /// </summary>
    private static async Task Measure(Meter meter, string name, params string[][] settings)
    {
        var nodes = new List<ServerProcess>();
        foreach (string[] own in settings)
            nodes.Add(
                await ServerProcess.Start([
                    .. own,
                    "--CallsPerSecond=1000000",
                    "--SignInsPerMinute=1000000",
                    "--AccountsPerDay=1000000",
                    $"--NodePort={ServerProcess.FindPort()}",
                ])
            );
        // The memory of the largest node, not the sum.
        meter.Print($"{name}-idle-memory", nodes.Max(node => node.Memory) / 1e6, "MB");

        // Players take turns among the nodes: with two, even numbers are on the first and odd ones
        // on the second.
        HttpCloud[] players = [.. Enumerable.Range(0, Players).Select(i => new HttpCloud(nodes[i % nodes.Count].Address))];
        TaskCompletionSource[] wasAsked = [.. players.Select(_ => new TaskCompletionSource())];
        await Parallel.ForAsync(0, Players, new ParallelOptions { MaxDegreeOfParallelism = AtOnce }, async (i, cancel) =>
        {
            using var key = new Installation();
            await players[i].SignIn(key, cancel: cancel);
            // The watch may report more than once, and a second SetResult would throw;
            // TrySetResult lets only the first count.
            players[i].Watch($"friend_requests/{players[i].UserId}/timeupdated", _ => wasAsked[i].TrySetResult());
        });

        // Their streams open a moment later.
        await Task.Delay(TimeSpan.FromSeconds(3));

        // As in the game, only ten times as often: everybody calls once a second.
        var waits = new List<double>[Players];
        // Not awaited yet, so that the requests run during the steady calls. The result is fetched
        // below, before the full load begins.
        Task<double> slowestRequest = AskForFriendship(players, wasAsked);
        // Each player fills a list of his own, so no lock is needed.
        await Task.WhenAll(players.Select((player, i) => CallSteadily(player, i, waits[i] = [])));
        double[] all = [.. waits.SelectMany(wait => wait).Order()];
        // Of 1000 * 10 = 10,000 sorted waits, these are numbers 5000 and 9900.
        meter.Print($"{name}-median", all[all.Length / 2], "ms");
        meter.Print($"{name}-99-of-100", all[all.Length * 99 / 100], "ms");

        meter.Print($"{name}-friend-request-at-worst", await slowestRequest, "ms");

        meter.Print($"{name}-calls", await CallAsFastAsPossible(players, Call), "calls/s");
        meter.Print($"{name}-presence", await CallAsFastAsPossible(players, WritePresence), "writes/s");
        meter.Print($"{name}-memory", nodes.Max(node => node.Memory) / 1e6, "MB");
        Array.ForEach(players, player => player.Dispose());
        nodes.ForEach(node => node.Dispose());
    }

    /// <summary>Five players a second ask the next one, who is on the other node if there are two. The result is the longest time until it showed.</summary>
    private static async Task<double> AskForFriendship(HttpCloud[] players, TaskCompletionSource[] wasAsked)
    {
        double longest = 0;
        // Fifty pairs, (0, 1) to (98, 99). Nobody is asked twice, which matters because each
        // completion source works only once.
        for (int i = 0; i < Seconds * 10; i += 2)
        {
            long start = Stopwatch.GetTimestamp();
            await players[i]
                .Ask<JsonObject>("friends-sendFriendRequest", new { senderUserId = players[i].UserId, targetUserId = players[i + 1].UserId });
            // The clock covers the request, the news of it and the fetching of the list. If no
            // news come in 30 seconds, a TimeoutException ends the measurement.
            await wasAsked[i + 1].Task.WaitAsync(TimeSpan.FromSeconds(30));
            await players[i + 1].Ask<JsonObject>("friends-getFriendRequests", new { players[i + 1].UserId });
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            await Task.Delay(200);
        }

        return longest;
    }

    /// <summary>The number of calls a second.</summary>
    private static async Task<double> CallAsFastAsPossible(HttpCloud[] players, Func<HttpCloud, int, Task> call)
    {
        int calls = 0;
        var time = Stopwatch.StartNew();
        await Task.WhenAll(
            Enumerable
                .Range(0, AtOnce)
                .Select(async worker =>
                {
                    // Worker 3 takes players 3, 67, 131 and so on, wrapping round at 1000. The
                    // call gets the worker's own round, i / 64, as its number.
                    for (int i = worker; time.Elapsed.TotalSeconds < Seconds; i += AtOnce)
                    {
                        await call(players[i % Players], i / AtOnce);
                        // The workers share the counter and may go on in different threads.
                        Interlocked.Increment(ref calls);
                    }
                })
        );
        // Calls begun in time are finished and counted even after the ten seconds, so the real
        // time is the divisor.
        return calls / time.Elapsed.TotalSeconds;
    }

    /// <summary>What a game tells when its player drives with others.</summary>
    private static Task WritePresence(HttpCloud player, int number) =>
        player.Write($"multiplayer/{player.UserId}", new JsonObject { ["onlinetime"] = 1, ["roomname"] = $"city {number}" });

    private static async Task CallSteadily(HttpCloud player, int number, List<double> waits)
    {
        // Spreads the starts over one second: player 500 waits 500 ms.
        await Task.Delay(number * 1000 / Players);
        using var second = new PeriodicTimer(TimeSpan.FromSeconds(1));
        for (int i = 0; i < Seconds; i++)
        {
            long start = Stopwatch.GetTimestamp();
            // Ten numbers in a row take a player through one save, two lists and seven signs of
            // life, and at any moment different players are at different ones.
            await Call(player, number + i);
            waits.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            // After a call longer than a second, the tick that fell due is waiting already and the
            // next call starts at once.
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
