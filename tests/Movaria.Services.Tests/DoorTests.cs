using System.Collections.Concurrent;
using System.Net;
using System.Net.Http.Json;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;

namespace Movaria.Services.Tests;

/// <summary>Who gets through to the server at all.</summary>
public class DoorTests
{
    [Fact]
    public async Task Calls_from_elsewhere_need_https_and_only_the_named_proxy_vouches_for_it()
    {
        await using var open = new Place(Where.Server);
        await using var behindAnother = new Place(Where.Server, "--Proxy=198.51.100.1");
        await using var behindProxy = new Place(Where.Server, "--Proxy=127.0.0.1");
        // Nobody told these of their proxy, so they can't know who is behind it.
        Assert.Equal(HttpStatusCode.ServiceUnavailable, await Call(open, "203.0.113.5", "https"));
        Assert.Equal(HttpStatusCode.ServiceUnavailable, await Call(behindAnother, "203.0.113.5", "https"));
        Assert.Equal(HttpStatusCode.Forbidden, await Call(behindProxy, "203.0.113.5", "http"));
        Assert.Equal(HttpStatusCode.OK, await Call(behindProxy, "203.0.113.5", "https"));
        Assert.Throws<ArgumentException>(() => new HttpCloud(new Uri("http://play.example.org")));
    }

    [Fact]
    public async Task Nobody_uses_up_the_server_for_the_others()
    {
        await using var place = new Place(Where.Server, "--Proxy=127.0.0.1", "--CallsPerSecond=2", "--SignInsPerMinute=5");
        // The whole network of an IPv6 address counts as one.
        HttpStatusCode[] answers = [.. await Task.WhenAll(Enumerable.Range(1, 30).Select(i => Call(place, $"2001:db8::{i}", "https")))];
        Assert.Contains(HttpStatusCode.TooManyRequests, answers);
        Assert.Equal(HttpStatusCode.OK, await Call(place, "2001:db8:1::1", "https"));

        Cloud anna = place.Open();
        using var key = new Installation();
        await anna.SignIn(key);
        for (int i = 0; i < 5; i++)
            await Assert.ThrowsAsync<CallFailed>(() => anna.SignIn("anna", $"guess number {i}"));
        CallFailed refused = await Assert.ThrowsAsync<CallFailed>(() => anna.SignIn("anna", "the next guess"));
        Assert.Equal(CallError.ResourceExhausted, refused.Error);
    }

    [Fact]
    public async Task Each_player_has_his_share_and_no_more()
    {
        await using var place = new Place(Where.Server);
        Cloud anna = await place.Enter("Anna");
        await Save(Limits.Save - 100);
        await IsRefused(Save(Limits.Save + 100));
        await IsRefused(anna.Ask<object>("users-getUserByNickname", new { nickname = new string('x', Limits.Body) }));

        for (int i = 0; i <= Limits.OpenRequests; i++)
        {
            Cloud other = place.Open();
            await other.SignIn(new Installation());
            Task asking = anna.Ask<object>("friends-sendFriendRequest", new { senderUserId = anna.UserId, targetUserId = other.UserId });
            await (i < Limits.OpenRequests ? asking : IsRefused(asking));
        }

        int heard = 0;
        using var key = new Installation();
        var refusals = new ConcurrentQueue<Exception>();
        HttpCloud[] machines = [.. Enumerable.Range(0, Limits.Streams + 1).Select(_ => new HttpCloud(place.Address!, refusals.Enqueue))];
        foreach (HttpCloud machine in machines)
        {
            await machine.SignIn(key);
            machine.Watch($"users/{anna.UserId}/onlinetime", _ => Interlocked.Increment(ref heard));
        }
        await anna.Write($"users/{anna.UserId}/onlinetime", 1);
        await Place.Until(() => heard == Limits.Streams && !refusals.IsEmpty);
        Assert.All(refusals, refusal => Assert.Equal(CallError.ResourceExhausted, Assert.IsType<CallFailed>(refusal).Error));
        Array.ForEach(machines, machine => machine.Dispose());

        Task Save(int length) =>
            anna.Ask<object>("gameState-setGameState", new { anna.UserId, data = new { economyInfo = new string('x', length - 50) } });

        static async Task IsRefused(Task call) => Assert.Equal(CallError.ResourceExhausted, (await Assert.ThrowsAsync<CallFailed>(() => call)).Error);
    }

    [Fact]
    public void Passwords_are_tried_ten_times_and_then_not_for_a_while()
    {
        using var backend = new Backend(new Storage.SqliteDatabase());
        CallError[] errors = [.. Enumerable.Range(0, 12).Select(i => Assert.Throws<CallFailed>(() => Try("anna", i)).Error)];
        Assert.Equal([.. Enumerable.Repeat(CallError.Unauthenticated, 10), CallError.ResourceExhausted, CallError.ResourceExhausted], errors);
        // Another name isn't held up by it.
        Assert.Equal(CallError.Unauthenticated, Assert.Throws<CallFailed>(() => Try("ben", 0)).Error);

        void Try(string name, int i) => backend.Ask("auth-signIn", null, new { name, password = $"guess number {i}" });
    }

    private static async Task<HttpStatusCode> Call(Place place, string from, string scheme)
    {
        using var http = new HttpClient { BaseAddress = place.Address };
        using var request = new HttpRequestMessage(HttpMethod.Post, "call/time-getTime") { Content = JsonContent.Create(new { }) };
        request.Headers.Add("X-Forwarded-For", from);
        request.Headers.Add("X-Forwarded-Proto", scheme);
        using HttpResponseMessage answer = await http.SendAsync(request);
        return answer.StatusCode;
    }
}
