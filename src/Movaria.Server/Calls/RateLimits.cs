using System.Net;
using System.Net.Sockets;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.RateLimiting;
using Movaria.Services;

namespace Movaria.Server.Calls;

/// <summary>How often one address, and one session, may call.</summary>
internal static class RateLimits
{
    /// <summary>So many seconds' worth can be called at once, after a pause.</summary>
    private const int Burst = 6;

    /// <summary>Households and schools share an address; one player has less.</summary>
    private const int SessionShare = 2;

    /// <summary>A new stream reads hundreds of values. Games open one when a screen comes that watches others.</summary>
    private const int StreamsPerSecond = 2,
        StreamsAtOnce = 30;

    public static void Configure(RateLimiterOptions limiter, ServerSettings settings)
    {
        limiter.OnRejected = (_, _) => throw new CallFailed(CallError.ResourceExhausted, "too many calls");
        limiter.GlobalLimiter = PartitionedRateLimiter.CreateChained(
            PartitionedRateLimiter.Create<HttpContext, string>(context =>
                IsSignIn(context)
                    ? Bucket($"sign-in {Network(context)}", settings.SignInsPerMinute, TimeSpan.FromMinutes(1), settings.SignInsPerMinute)
                    : Bucket(Network(context), settings.CallsPerSecond, TimeSpan.FromSeconds(1), settings.CallsPerSecond * Burst)
            ),
            PartitionedRateLimiter.Create<HttpContext, string>(context =>
                ServiceCalls.Token(context) is { } token
                    ? Bucket(
                        token,
                        Math.Max(1, settings.CallsPerSecond / SessionShare),
                        TimeSpan.FromSeconds(1),
                        Math.Max(1, settings.CallsPerSecond * Burst / SessionShare)
                    )
                    : RateLimitPartition.GetNoLimiter("")
            ),
            PartitionedRateLimiter.Create<HttpContext, string>(context =>
                context.Request.Path == "/live"
                    ? Bucket($"{ServiceCalls.Token(context)}", StreamsPerSecond, TimeSpan.FromSeconds(1), StreamsAtOnce)
                    : RateLimitPartition.GetNoLimiter("")
            )
        );
    }

    /// <summary>Whoever has one IPv6 address has 2⁶⁴ of them.</summary>
    private static string Network(HttpContext context)
    {
        IPAddress address = context.Connection.RemoteIpAddress ?? IPAddress.None;
        if (address.IsIPv4MappedToIPv6)
            address = address.MapToIPv4();
        return address.AddressFamily == AddressFamily.InterNetworkV6 ? Convert.ToHexString(address.GetAddressBytes().AsSpan(0, 8)) : $"{address}";
    }

    /// <summary>What costs the server most, and what a guesser of passwords needs.</summary>
    private static bool IsSignIn(HttpContext context) =>
        context.Request.Path.Value is { } path
        && path.StartsWith("/call/auth-", StringComparison.OrdinalIgnoreCase)
        && !path.EndsWith("challenge", StringComparison.OrdinalIgnoreCase);

    private static RateLimitPartition<string> Bucket(string who, int tokens, TimeSpan period, int most) =>
        RateLimitPartition.GetTokenBucketLimiter(who, _ => new TokenBucketRateLimiterOptions
        {
            TokenLimit = most,
            TokensPerPeriod = tokens,
            ReplenishmentPeriod = period,
        });
}
