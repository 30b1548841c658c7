using System.Net;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json.Nodes;
using Movaria.Server;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;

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
    [InlineData("sessions of one player", "--CallsPerSecond=2")]
    [InlineData("accounts of one network", "--AccountsPerDay=3")]
    public async Task Limits_hold_whoever_comes_as_many(string attack, string limit)
    {
        await using var place = new Place(Where.Server, "--Proxy=127.0.0.1", limit);
        using var key = new Installation();
        var errors = new List<CallError>();
        for (int i = 0; i < 30; i++)
        {
            bool isOnePlayer = attack == "sessions of one player";
            using var http = new HttpClient { BaseAddress = place.Address };
            http.DefaultRequestHeaders.Add("X-Forwarded-Proto", "https");
            http.DefaultRequestHeaders.Add("X-Forwarded-For", isOnePlayer ? $"203.0.113.{i}" : "203.0.113.1");
            errors.Add(await Enter(http, isOnePlayer ? key : new Installation()));
        }

        Assert.Equal(CallError.None, errors[0]);
        Assert.Contains(CallError.ResourceExhausted, errors);
        Assert.DoesNotContain(errors, error => error is not (CallError.None or CallError.ResourceExhausted));
        // Everybody else gets in.
        Cloud ben = await place.Enter("Ben");
        await ben.CompareClocks();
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
    public void A_setting_that_cannot_work_is_named_at_the_start(string setting)
    {
        Exception e = Assert.ThrowsAny<Exception>(() => Place.Start(null, setting));
        Assert.Contains(setting[2..setting.IndexOf('=')], Assert.IsType<BadSettingException>(e).Message);
    }

    private static async Task<CallError> Enter(HttpClient http, Installation installation)
    {
        JsonNode question = await Ask("auth-challenge", "{}");
        if (question["code"] is { } refused)
            return (CallError)refused.GetValue<int>();
        string challenge = question["challenge"]!.ToString();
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
        JsonNode time = await Ask("time-getTime", "{}");
        return time["code"] is { } code ? (CallError)code.GetValue<int>() : CallError.None;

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
