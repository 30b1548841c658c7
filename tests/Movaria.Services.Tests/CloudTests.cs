using System.Diagnostics;
using System.Text.Json.Nodes;
using Movaria.Services.Clients;

namespace Movaria.Services.Tests;

public class CloudTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Two_players_become_friends_and_invite_each_other(bool isServer)
    {
        await using var place = new Place(isServer);
        Cloud anna = await place.Enter("Anna"),
            ben = await place.Enter("Ben");
        var news = new List<long>();
        using IDisposable watch = ben.Watch($"friend_requests/{ben.UserId}/timeupdated", value => news.Add(value!.GetValue<long>()));
        await Task.Delay(isServer ? 300 : 0);

        JsonNode found = (await anna.Call("users-getUserByNickname", Body("""{"nickname":"be","partialMatch":true,"limitToFirst":15}""")))!;
        Assert.Equal(ben.UserId, found["usersData"]![0]!["userId"]!.ToString());
        var pair = new { senderUserId = anna.UserId, targetUserId = ben.UserId };
        Assert.True((await anna.Ask<JsonObject>("friends-sendFriendRequest", pair))["sent"]!.GetValue<bool>());
        await Until(() => news.Count == 1);
        JsonObject requests = await ben.Ask<JsonObject>("friends-getFriendRequests", new { ben.UserId });
        Assert.Equal(
            ("Anna", news[0]),
            (requests["friendRequests"]![0]!["userData"]!["nickname"]!.ToString(), requests["timeupdated"]!.GetValue<long>())
        );

        await Refused(CallError.PermissionDenied, anna.Ask<JsonObject>("friends-sendMultiplayerInvite", pair));
        Assert.True((await ben.Ask<JsonObject>("friends-acceptFriendRequest", pair))["accepted"]!.GetValue<bool>());
        await anna.Ask<JsonObject>(
            "friends-sendMultiplayerInvite",
            new
            {
                pair.senderUserId,
                pair.targetUserId,
                sessionName = "harbour",
                password = "secret",
            }
        );
        JsonObject invitations = await ben.Ask<JsonObject>("friends-getMultiplayerInvites", new { ben.UserId });
        Assert.Equal("secret", invitations["multiplayerInvites"]![0]!["password"]!.ToString());

        // Nobody acts for another, whatever he writes into his request.
        await Refused(CallError.PermissionDenied, anna.Ask<JsonObject>("friends-getMultiplayerInvites", new { ben.UserId }));
        await Refused(CallError.PermissionDenied, anna.Write($"users/{ben.UserId}/onlinetime", 5));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Progress_is_never_overwritten_unseen(bool isServer)
    {
        await using var place = new Place(isServer);
        Cloud home = await place.Enter("Anna");
        await home.Ask<JsonObject>("auth-link", new { name = "anna", password = "long enough" });
        using Cloud away = isServer ? new HttpCloud(place.Address!) : home;
        await Refused(CallError.Unauthenticated, away.SignIn("anna", "wrong"));
        await away.SignIn("Anna", "long enough");
        Assert.Equal(home.UserId, away.UserId);

        Assert.True(await Save(home, """{"money":1}""", 0));
        Assert.True(await Save(away, """{"money":2}""", 1));
        Assert.False(await Save(home, """{"money":3}""", 1));
        JsonObject state = await home.Ask<JsonObject>("gameState-getGameState", new { home.UserId });
        Assert.Equal((2, 2), (state["gameState"]!["money"]!.GetValue<int>(), state["revision"]!.GetValue<int>()));

        static async Task<bool> Save(Cloud cloud, string data, int revision) =>
            (
                await cloud.Ask<JsonObject>(
                    "gameState-setGameState",
                    new
                    {
                        cloud.UserId,
                        data = Body(data),
                        revision,
                    }
                )
            )["set"]!.GetValue<bool>();
    }

    [Fact]
    public async Task Watched_values_come_back_after_the_connection_was_lost()
    {
        await using var place = new Place(isServer: true);
        Cloud anna = await place.Enter("Anna"),
            ben = await place.Enter("Ben");
        var seen = new List<string?>();
        await ben.Write($"multiplayer/{ben.UserId}", new JsonObject { ["onlinetime"] = 1, ["room"] = "harbour" });
        using IDisposable first = anna.Watch($"multiplayer/{ben.UserId}/onlinetime", value => seen.Add(value?.ToString()));
        await Until(() => seen.Count == 1);
        // Watching something else opens the connection anew.
        using IDisposable second = anna.Watch($"users/{ben.UserId}/onlinetime", _ => { });
        await ben.Write($"multiplayer/{ben.UserId}/onlinetime", 2);
        await Until(() => seen.Count == 2);
        await ben.Write($"multiplayer/{ben.UserId}", null);
        await Until(() => seen.Count == 3);
        Assert.Equal(["1", "2", null], seen);
    }

    [Fact]
    public void Whoever_watches_ends_with_the_newest_value()
    {
        using var backend = new Backend();
        JsonNode me = backend.Call("auth-guest", null, new JsonObject { ["deviceKey"] = new string('k', 40) })!;
        (string path, string token) = ($"users/{me["userId"]}/onlinetime", me["token"]!.ToString());
        for (int round = 0; round < 100; round++)
        {
            int[] seen = new int[4];
            Parallel.For(0, 8, i =>
            {
                if (i < 4)
                    backend.Watch(path, token, (_, value) => seen[i] = value!.GetValue<int>());
                else
                    backend.Write(path, token, round * 10 + i);
            });
            int last = -1;
            using IDisposable watch = backend.Watch(path, token, (_, value) => last = value!.GetValue<int>());
            Assert.All(seen, value => Assert.Equal(last, value));
        }
    }

    private static JsonNode Body(string json) => JsonNode.Parse(json)!;

    private static async Task Refused(CallError error, Task call) => Assert.Equal(error, (await Assert.ThrowsAsync<CallFailed>(() => call)).Error);

    private static async Task Until(Func<bool> done)
    {
        for (var time = Stopwatch.StartNew(); !done(); await Task.Delay(5))
            Assert.True(time.Elapsed.TotalSeconds < 10, "nothing happened for ten seconds");
    }
}
