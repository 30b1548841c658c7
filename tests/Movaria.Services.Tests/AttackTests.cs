using System.Data.Common;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Text;
using System.Text.Json.Nodes;
using Movaria.Server;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;
using Movaria.Services.Live;
using Movaria.Services.Storage;

namespace Movaria.Services.Tests;

/// <summary>What one player, or one network, does to use up the server for all others.</summary>
public class AttackTests
{
    [Fact]
    public async Task A_request_without_a_session_slows_nobody()
    {
        await using var place = new Place(Where.Server);
        using var http = new HttpClient { BaseAddress = place.Address };
        // The very first one after the start.
        Assert.Equal(HttpStatusCode.Unauthorized, await Post(http, "live", "[]"));
        HttpStatusCode[] answers = [.. await Task.WhenAll(Enumerable.Range(0, 100).Select(_ => Post(http, "call/time-getTime", "{}")))];
        Assert.Equal([HttpStatusCode.OK], answers.Distinct());
    }

    [Theory]
    [InlineData("FFFFFFFFFF")]
    [InlineData("7FFFFFFFF")]
    [InlineData("FFFFFFFFFFFFFFFFFFFFFFFFFFFFFFFF")]
    [InlineData("x")]
    public async Task A_piece_of_impossible_length_is_refused(string length)
    {
        await using var place = new Place(Where.Server);
        using var line = new TcpClient();
        await line.ConnectAsync(place.Address!.Host, place.Address.Port);
        await using NetworkStream stream = line.GetStream();
        string request = $"POST /call/time-getTime HTTP/1.1\r\nHost: x\r\nConnection: close\r\nTransfer-Encoding: chunked\r\n\r\n{length}\r\n{{}}";
        await stream.WriteAsync(Encoding.ASCII.GetBytes(request));
        using var reader = new StreamReader(stream);
        Assert.Equal("HTTP/1.1 400 Bad Request", await reader.ReadLineAsync());
    }

    [Fact]
    public async Task One_player_with_many_sessions_leaves_calls_for_his_household()
    {
        await using var place = new Place(Where.Server, "--Proxy=127.0.0.1", "--CallsPerSecond=20");
        using var mallory = new Installation();
        for (int session = 0; session < 3; session++)
        {
            using HttpClient http = Visit(place);
            Assert.Equal(CallError.None, await Enter(http, mallory));
            await Task.WhenAll(Enumerable.Range(0, 60).Select(_ => Post(http, "call/time-getTime", "{}")));
        }

        using HttpClient other = Visit(place);
        using var ben = new Installation();
        Assert.Equal(CallError.None, await Enter(other, ben));
        for (int i = 0; i < 10; i++)
            Assert.Equal(HttpStatusCode.OK, await Post(other, "call/time-getTime", "{}"));
    }

    [Fact]
    public async Task A_school_can_save_all_at_once()
    {
        await using var place = new Place(Where.Server, "--CallsPerSecond=50");
        Cloud[] pupils = await Task.WhenAll(Enumerable.Range(1, 30).Select(i => place.Enter($"Pupil {i}")));
        var data = new { more = new string('x', 300_000) };
        await Task.WhenAll(pupils.Select(pupil => pupil.Ask<JsonObject>("gameState-setGameState", new { pupil.UserId, data })));
    }

    /// <summary>Whoever writes the address in another way gets no more of them.</summary>
    [Theory]
    [InlineData("live")]
    [InlineData("LIVE/")]
    public async Task A_player_has_a_few_streams(string address)
    {
        await using var place = new Place(Where.Server);
        using var http = new HttpClient { BaseAddress = place.Address };
        using var mallory = new Installation();
        Assert.Equal(CallError.None, await Enter(http, mallory));
        var streams = new List<HttpResponseMessage>();
        for (int i = 0; i < Limits.Streams + 2; i++)
        {
            var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = new StringContent("[]") };
            streams.Add(await http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead));
        }

        Assert.Equal(Limits.Streams, streams.Count(stream => stream.IsSuccessStatusCode));
        streams.ForEach(stream => stream.Dispose());
    }

    /// <summary>However many values she watches besides.</summary>
    [Fact]
    public async Task Messages_that_nobody_reads_hardly_pile_up()
    {
        const int sent = 1500;
        await using var place = new Place(Where.Server);
        Cloud anna = await place.Enter("Anna");
        using var http = new HttpClient { BaseAddress = place.Address };
        using var key = new Installation();
        Assert.Equal(CallError.None, await Enter(http, key));
        Cloud mallory = place.Open();
        await mallory.SignIn(key);
        await FriendTests.Befriend(anna, mallory);

        using var line = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 1000 };
        await line.ConnectAsync(place.Address!.Host, place.Address.Port);
        string[] watched = [$"push/{mallory.UserId}/message", .. Enumerable.Range(1, Limits.Watched - 1).Select(i => $"{i}")];
        string body = Encoding.UTF8.GetString(Json.ToBytes(watched));
        await line.SendAsync(
            Encoding.ASCII.GetBytes(
                $"POST /live HTTP/1.1\r\nHost: x\r\nAuthorization: {http.DefaultRequestHeaders.Authorization}\r\nContent-Length: {body.Length}\r\n\r\n{body}"
            )
        );
        await line.ReceiveAsync(new byte[1]);
        for (int i = 1; i <= sent; i++)
        {
            var message = new
            {
                senderUserId = anna.UserId,
                targetUserId = mallory.UserId,
                pushType = $"number {i}",
                pushData = new { text = new string('<', 900) },
            };
            await anna.Ask<JsonObject>("pushNotifications-sendPushNotification", message);
        }

        using var reader = new StreamReader(new NetworkStream(line));
        int read = 0;
        for (string text = ""; !text.Contains($"number {sent}\""); text = (await reader.ReadLineAsync())!)
            read += text.Contains("pushType") ? 1 : 0;
        Assert.InRange(read, 1, sent / 2);
    }

    [Fact]
    public async Task One_network_opens_a_few_accounts_a_day()
    {
        await using var place = new Place(Where.Server, "--Proxy=127.0.0.1", "--AccountsPerDay=3");
        Installation[] keys = [.. Enumerable.Range(0, 4).Select(_ => new Installation())];
        using HttpClient http = Visit(place);
        var answers = new List<CallError>();
        foreach (Installation key in keys)
            answers.Add(await Enter(http, key));
        Assert.Equal([CallError.None, CallError.None, CallError.None, CallError.ResourceExhausted], answers);
        // Who has one gets in, and so does everybody elsewhere.
        Assert.Equal(CallError.None, await Enter(http, keys[0]));
        await place.Enter("Ben");
        Array.ForEach(keys, key => key.Dispose());
    }

    [Fact]
    public async Task Saves_that_take_much_memory_come_one_after_the_other()
    {
        const string heap = "DOTNET_GCHeapHardLimit";
        Environment.SetEnvironmentVariable(heap, "0x40000000");
        using ServerProcess server = await ServerProcess.Start("--Data=:memory:", "--CallsPerSecond=100000", "--SignInsPerMinute=100000");
        Environment.SetEnvironmentVariable(heap, null);

        // Hardly any bytes, but a million objects to whoever reads them.
        string save = $"{{\"more\":[{string.Join(',', Enumerable.Repeat("{}", 950_000))}]}}";
        await Task.WhenAll(
            Enumerable
                .Range(0, 12)
                .Select(async _ =>
                {
                    using var cloud = new HttpCloud(server.Address) { Patience = TimeSpan.FromMinutes(1) };
                    using var key = new Installation();
                    await cloud.SignIn(key);
                    await cloud.Ask<JsonObject>("gameState-setGameState", new { cloud.UserId, data = JsonNode.Parse(save) });
                })
        );
    }

    [Fact]
    public async Task Nobody_waits_while_a_long_save_is_read()
    {
        using var backend = new Backend(new Scales(out Func<long> heaviest));
        using var cloud = new LocalCloud(new Lazy<Backend>(backend));
        using var key = new Installation();
        await cloud.SignIn(key);
        var more = JsonNode.Parse($"[{string.Join(',', Enumerable.Repeat("{}", 900_000))}]");
        await cloud.Ask<JsonObject>("gameState-setGameState", new { cloud.UserId, data = new { count = 1, more } });
        await cloud.Ask<JsonObject>("gameState-updateGameState", new { cloud.UserId, data = new { count = 2 } });
        // The text is copied some times, but nobody makes a million objects of it while the others wait.
        Assert.InRange(heaviest(), 1_000_000, 15_000_000);
    }

    [Fact]
    public async Task Long_searches_and_saves_keep_nobody_waiting()
    {
        string folder = Directory.CreateTempSubdirectory("movaria").FullName;
        await using (var place = new Place(Where.Server, $"--Data={folder}/data.db"))
        {
            Cloud anna = await place.Enter("Anna");
            using var isOver = new ManualResetEventSlim();
            Task writing = Task.Run(() => place.Data.Work((_, _) => isOver.Wait(TimeSpan.FromSeconds(30))));
            JsonObject found = await anna.Ask<JsonObject>(
                "users-getUserByNickname",
                new
                {
                    nickname = "nn",
                    partialMatch = true,
                    limitToFirst = 5,
                }
            );
            Assert.Single(found["usersData"]!.AsArray());
            Assert.Null((await anna.Ask<JsonObject>("gameState-getGameState", new { anna.UserId }))["gameState"]);
            isOver.Set();
            await writing;
        }

        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task A_full_disk_shows_and_goes_by()
    {
        await using var place = new Place(Where.Server);
        using var http = new HttpClient { BaseAddress = place.Address };
        Cloud anna = await place.Enter("Anna");
        Assert.Equal(HttpStatusCode.OK, (await http.GetAsync("health")).StatusCode);
        Execute("pragma max_page_count = 1");
        // The last page may still have room for some.
        CallFailed? failure = null;
        for (int i = 0; i < 200 && failure is null; i++)
            failure = await Record.ExceptionAsync(() => place.Enter($"Ben {i}")) as CallFailed;
        Assert.Equal(CallError.Unavailable, failure?.Error);
        for (int i = 0; i < 200 && (await http.GetAsync("health")).IsSuccessStatusCode; i++) { }
        Assert.Equal(HttpStatusCode.ServiceUnavailable, (await http.GetAsync("health")).StatusCode);

        Execute("pragma max_page_count = 100000");
        Assert.Equal(HttpStatusCode.OK, (await http.GetAsync("health")).StatusCode);
        await anna.Ask<JsonObject>("gameState-setGameState", new { anna.UserId, data = new { count = 1 } });

        void Execute(string statement) =>
            place.Data.Work(
                (data, _) =>
                {
                    using var command = data.CreateCommand();
                    command.CommandText = statement;
                    return command.ExecuteNonQuery();
                }
            );
    }

    [Theory]
    [InlineData("--CallsPerSecond=0")]
    [InlineData("--SignInsPerMinute=many")]
    [InlineData("--RoomPort=70000")]
    [InlineData("--Proxy=play.example.org")]
    [InlineData("--Database=localhost")]
    [InlineData("--Database=Host=localhost;Port=many")]
    [InlineData("--Database=Username=movaria")]
    public void A_setting_that_cannot_work_is_named_at_the_start(string setting)
    {
        Exception e = Assert.ThrowsAny<Exception>(() => Place.Start(null, setting));
        Assert.Contains(setting[2..setting.IndexOf('=')], Assert.IsType<BadSettingException>(e).Message);
    }

    /// <summary>Weighs each piece of work, for which all others wait: in bytes that it leaves behind.</summary>
    private sealed class Scales : Database
    {
        private readonly SqliteDatabase _data = new();
        private long _heaviest;

        public Scales(out Func<long> heaviest) => heaviest = () => _heaviest;

        public override T Work<T>(Func<DbConnection, List<News>, T> work, bool isLasting = true) =>
            _data.Work(
                (data, news) =>
                {
                    long before = GC.GetAllocatedBytesForCurrentThread();
                    T result = work(data, news);
                    _heaviest = Math.Max(_heaviest, GC.GetAllocatedBytesForCurrentThread() - before);
                    return result;
                }
            );

        public override void Dispose() => _data.Dispose();

        protected override void Lock(DbConnection data, string[] users) { }
    }

    /// <summary>From a household behind one address.</summary>
    private static HttpClient Visit(Place place)
    {
        var http = new HttpClient { BaseAddress = place.Address };
        http.DefaultRequestHeaders.Add("X-Forwarded-Proto", "https");
        http.DefaultRequestHeaders.Add("X-Forwarded-For", "203.0.113.1");
        return http;
    }

    private static async Task<CallError> Enter(HttpClient http, Installation installation)
    {
        http.DefaultRequestHeaders.Authorization = null;
        string challenge = (await Ask("auth-challenge", "{}"))["challenge"]!.ToString();
        var proof = new
        {
            installation.PublicKey,
            challenge,
            signature = installation.Sign(Backend.ThisMachine, challenge),
        };
        JsonNode session = await Ask("auth-enter", Encoding.UTF8.GetString(Json.ToBytes(proof)));
        if (session["code"] is { } failed)
            return (CallError)failed.GetValue<int>();
        http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", session["token"]!.ToString());
        return CallError.None;

        async Task<JsonNode> Ask(string function, string body)
        {
            using HttpResponseMessage answer = await http.PostAsync($"call/{function}", new StringContent(body));
            return JsonNode.Parse(await answer.Content.ReadAsStringAsync())!;
        }
    }

    private static async Task<HttpStatusCode> Post(HttpClient http, string address, string body)
    {
        using HttpResponseMessage answer = await http.PostAsync(address, new StringContent(body));
        return answer.StatusCode;
    }
}
