using System.Diagnostics;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;
using Movaria.Services.Requests;

namespace Movaria.Services.Tests;

/// <summary>How long a game waits for a server.</summary>
public class PatienceTests
{
    [Fact]
    public async Task A_call_that_renews_its_session_has_one_time_limit_for_everything()
    {
        // Each answer alone comes in time: the refusal, the question and the new session. Together they don't.
        var patience = TimeSpan.FromSeconds(5); // enough for the first sign-in on a busy machine
        TimeSpan delay = TimeSpan.Zero;
        await using WebApplication server = Start(async function =>
        {
            await Task.Delay(delay);
            return function switch
            {
                "auth-challenge" => Results.Json(new { challenge = "x" }),
                "auth-enter" => Results.Json(new { userId = "anna", token = "old" }),
                _ => Results.Json(new { code = CallError.Unauthenticated, error = "the session is over" }, statusCode: 401),
            };
        });
        using var cloud = new HttpCloud(Place.AddressOf(server)) { Patience = patience };
        using var key = new Installation();
        await cloud.SignIn(key);
        delay = patience * 0.75;

        var time = Stopwatch.StartNew();
        CallFailed failure = await Assert.ThrowsAsync<CallFailed>(() => cloud.Ask<object>("friends-getFriendsList", new { }));
        Assert.Equal(CallError.DeadlineExceeded, failure.Error);
        Assert.InRange(time.Elapsed, patience * 0.9, patience * 2);
    }

    [Theory]
    [InlineData("", "Moderation response body was empty")]
    [InlineData("null", "Moderation response body was empty")]
    [InlineData("[]", "Failed to parse moderation response: ")]
    public async Task An_answer_that_says_nothing_is_no_verdict(string answer, string error)
    {
        await using WebApplication server = Start(function => Task.FromResult(Results.Text(answer, "application/json")));
        using var cloud = new HttpCloud(Place.AddressOf(server)) { Patience = TimeSpan.FromMinutes(1) };
        var request = new LiveryModerationCheck.Request();
        request.Initialize(cloud);

        LiveryModerationCheck.ResponseData response = await request.Call(
            new()
            {
                UserId = "anna",
                Mode = "photo",
                LiveryFingerprint = "a",
                RequestId = "b",
                ImageBase64 = "c",
            }
        );
        Assert.Equal(ResponseErrorCode.DataLoss, response.ErrorCode);
        Assert.StartsWith(error, response.Error);
    }

    private static WebApplication Start(Func<string, Task<IResult>> answer)
    {
        WebApplicationBuilder builder = WebApplication.CreateBuilder(["--urls=http://127.0.0.1:0"]);
        builder.Logging.ClearProviders();
        WebApplication server = builder.Build();
        server.MapPost("call/{function}", answer);
        server.Start();
        return server;
    }
}
