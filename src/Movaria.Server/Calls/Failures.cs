using System.Diagnostics;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Connections;
using Movaria.Services;

namespace Movaria.Server.Calls;

/// <summary>Turns exceptions into error responses for the caller, and calls into log entries for the operator.</summary>
internal sealed class Failures(Backend backend, ILogger<Failures> log)
{
    /// <summary>The same trouble is logged once a minute, so that nobody can fill the log by calling again and again.</summary>
    private readonly PartitionedRateLimiter<string> _told = PartitionedRateLimiter.Create<string, string>(trouble =>
        RateLimitPartition.GetFixedWindowLimiter(trouble, _ => new FixedWindowRateLimiterOptions
        {
            PermitLimit = 1,
            Window = TimeSpan.FromMinutes(1),
        })
    );

    public async Task Answer(HttpContext context, RequestDelegate next)
    {
        long start = Stopwatch.GetTimestamp();
        string answer = "done";
        try
        {
            await next(context);
        }
        catch (Exception e) when (!context.Response.HasStarted)
        {
            CallFailed failure = Explain(context, e);
            answer = failure.Message;
            Tell(context, failure);
            await Send(context, failure);
        }

        if (log.IsEnabled(LogLevel.Debug))
            log.LogDebug("{Call}: {Answer}, {Time:0} ms", Describe(context), answer, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
    }

    private static CallFailed Explain(HttpContext context, Exception e) =>
        e switch
        {
            CallFailed failure => failure,
            BadHttpRequestException { StatusCode: StatusCodes.Status413PayloadTooLarge } => new CallFailed(
                CallError.ResourceExhausted,
                "the body is too long"
            ),
            // The second is what the web server throws if a chunk of the body claims an impossible length.
            BadHttpRequestException or IOException { InnerException: OverflowException } => new CallFailed(
                CallError.InvalidArgument,
                "the request can't be read"
            ),
            ConnectionResetException => Gone(),
            OperationCanceledException when context.RequestAborted.IsCancellationRequested => Gone(),
            _ => new CallFailed(CallError.Internal, "the server has a problem", e),
        };

    private static Task Send(HttpContext context, CallFailed failure)
    {
        if (failure.Error == CallError.Cancelled)
        {
            // The caller has gone. Without this the web server would look for the rest of the body, and log an error because
            // there is none.
            context.Abort();
            return Task.CompletedTask;
        }

        context.Response.StatusCode = StatusFor(failure.Error);
        return context.Response.WriteAsJsonAsync(new { code = (int)failure.Error, error = failure.Message });
    }

    private static CallFailed Gone() => new(CallError.Cancelled, "the caller is gone");

    private void Tell(HttpContext context, CallFailed failure)
    {
        (LogLevel level, string trouble) = failure.Error switch
        {
            CallError.Internal => (LogLevel.Error, $"{context.Request.Path} {failure.InnerException?.GetType()}"),
            CallError.Unavailable => (LogLevel.Error, failure.Message),
            CallError.ResourceExhausted => (LogLevel.Warning, $"{failure.Message} {RateLimits.Network(context)}"),
            _ => (LogLevel.None, ""),
        };
        if (level == LogLevel.None || !_told.AttemptAcquire(trouble).IsAcquired)
            return;
        // What went wrong elsewhere, such as a full disk, is said in one line; only our own faults need to be traced.
        Exception? fault = failure.Error == CallError.Internal ? failure.InnerException : null;
        log.Log(
            level,
            fault,
            "{Call}: {Reason}",
            Describe(context),
            $"{failure.Message} {(fault is null ? failure.InnerException?.Message : "")}".Trim()
        );
    }

    private string Describe(HttpContext context) =>
        $"{context.Request.Path} by {backend.FindOwner(ServiceCalls.Token(context)) ?? "somebody"} from {RateLimits.Network(context)}";

    private static int StatusFor(CallError error) =>
        error switch
        {
            CallError.InvalidArgument => StatusCodes.Status400BadRequest,
            CallError.Unauthenticated => StatusCodes.Status401Unauthorized,
            CallError.PermissionDenied or CallError.FailedPrecondition => StatusCodes.Status403Forbidden,
            CallError.NotFound => StatusCodes.Status404NotFound,
            CallError.AlreadyExists or CallError.Aborted => StatusCodes.Status409Conflict,
            CallError.ResourceExhausted => StatusCodes.Status429TooManyRequests,
            CallError.Unavailable => StatusCodes.Status503ServiceUnavailable,
            _ => StatusCodes.Status500InternalServerError,
        };
}
