using System.Net;
using System.Net.Sockets;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.RateLimiting;
using Movaria.Services;

namespace Movaria.Server.Calls;

/// <summary>
/// How often one network may call, and how much it may have going at once. Households and schools share one, so a player
/// has a share of it, with all his sessions together.
/// </summary>
internal static class RateLimits
{
    /// <summary>After a pause, the calls of so many seconds may come at once.</summary>
    private const int Burst = 6;

    private const int PlayerShare = 2;

    /// <summary>Long calls are so much rarer than others: a save or two when the game starts and ends.</summary>
    private const int LongShare = 10;

    /// <summary>A new stream reads hundreds of values. Games open one when a screen comes that watches others.</summary>
    private const int StreamsPerSecond = 2,
        StreamsAtOnce = 30;

    /// <summary>
    /// Streams that a network may have open, and long calls that may wait, for each call that it may make in a second. A
    /// player has two streams.
    /// </summary>
    private const int OpenPerCall = 4;

    /// <summary>Long calls that a player may have waiting while another one of his is being worked on.</summary>
    private const int Waiting = 50;

    public static void Configure(RateLimiterOptions limiter, ServerSettings settings)
    {
        int calls = settings.CallsPerSecond;
        limiter.OnRejected = (_, _) => throw new CallFailed(CallError.ResourceExhausted, "too many calls");
        limiter.GlobalLimiter = PartitionedRateLimiter.CreateChained(
            // These two come first because calls can wait for them. After waiting, a call passes the whole chain again, and
            // limits before these would count it twice.
            Each(call => IsLong(call) ? Player(call) : null, AtOnce(1, Waiting)),
            Each(call => IsLong(call) ? Network(call) : null, AtOnce(Math.Max(1, calls / LongShare), calls * OpenPerCall)),
            // The player's own limits come before those of his network, so what they refuse isn't counted for the others
            // there.
            Each(Player, PerSecond(calls / PlayerShare)),
            Each(call => IsLong(call) ? Player(call) : null, PerSecond(calls / LongShare / PlayerShare)),
            Each(call => IsStream(call) ? Player(call) : null, Often(StreamsPerSecond, TimeSpan.FromSeconds(1), StreamsAtOnce)),
            Each(call => IsStream(call) ? Player(call) : null, AtOnce(Limits.Streams, waiting: 0)),
            Each(call => IsSignIn(call) ? Network(call) : null, Often(settings.SignInsPerMinute, TimeSpan.FromMinutes(1), settings.SignInsPerMinute)),
            Each(call => IsSignIn(call) ? null : Network(call), PerSecond(calls)),
            Each(call => IsLong(call) ? Network(call) : null, PerSecond(calls / LongShare)),
            Each(call => IsStream(call) ? Network(call) : null, PerSecond(calls / LongShare)),
            Each(call => IsStream(call) ? Network(call) : null, AtOnce(calls * OpenPerCall, waiting: 0))
        );
    }

    /// <summary>
    /// An IPv4 address, or the /56 of an IPv6 address: each IPv6 connection has at least 2⁶⁴ addresses, and often several
    /// networks of that size.
    /// </summary>
    public static string Network(HttpContext context)
    {
        IPAddress address = context.Connection.RemoteIpAddress ?? IPAddress.None;
        if (address.IsIPv4MappedToIPv6)
            address = address.MapToIPv4();
        if (address.AddressFamily != AddressFamily.InterNetworkV6)
            return $"{address}";
        byte[] bytes = address.GetAddressBytes();
        bytes.AsSpan(7).Clear();
        return $"{new IPAddress(bytes)}/56";
    }

    /// <summary>A player in one network: somebody elsewhere who has found an old token of his must not use up his calls.</summary>
    private static string? Player(HttpContext context) =>
        context.RequestServices.GetRequiredService<Backend>().FindOwner(ServiceCalls.Token(context)) is { } user
            ? $"{user} {Network(context)}"
            : null;

    /// <param name="Name">Null for all calls that a limit doesn't count.</param>
    private readonly record struct Who(string? Name);

    private static PartitionedRateLimiter<HttpContext> Each(Func<HttpContext, string?> who, Func<Who, RateLimitPartition<Who>> limit) =>
        PartitionedRateLimiter.Create<HttpContext, Who>(context =>
        {
            var key = new Who(who(context));
            return key.Name is null ? RateLimitPartition.GetNoLimiter(key) : limit(key);
        });

    private static Func<Who, RateLimitPartition<Who>> PerSecond(int calls) =>
        Often(Math.Max(1, calls), TimeSpan.FromSeconds(1), Math.Max(1, calls) * Burst);

    private static Func<Who, RateLimitPartition<Who>> Often(int calls, TimeSpan period, int most) =>
        who => RateLimitPartition.GetTokenBucketLimiter(who, _ => new TokenBucketRateLimiterOptions
            {
                TokenLimit = most,
                TokensPerPeriod = calls,
                ReplenishmentPeriod = period,
            });

    private static Func<Who, RateLimitPartition<Who>> AtOnce(int calls, int waiting) =>
        who => RateLimitPartition.GetConcurrencyLimiter(who, _ => new ConcurrencyLimiterOptions { PermitLimit = calls, QueueLimit = waiting });

    /// <summary>The calls that cost the server most, and those with which somebody could guess passwords.</summary>
    private static bool IsSignIn(HttpContext context) => Function(context) is "auth-enter" or "auth-signIn" or "auth-link" or "auth-unlink";

    private static bool IsLong(HttpContext context) =>
        Function(context) is { } function && context.RequestServices.GetRequiredService<Backend>().IsLong(function);

    /// <summary>Asks for the route, because a path can be written in several ways.</summary>
    private static bool IsStream(HttpContext context) => context.GetEndpoint() is RouteEndpoint { RoutePattern.RawText: ServiceCalls.Live };

    private static string? Function(HttpContext context) => context.GetRouteValue("function") as string;
}
