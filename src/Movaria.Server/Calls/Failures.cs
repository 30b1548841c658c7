using Movaria.Services;

namespace Movaria.Server.Calls;

/// <summary>Turns exceptions into error responses for the caller, and into log entries for the operator.</summary>
internal static class Failures
{
    public static async Task Answer(HttpContext context, RequestDelegate next)
    {
        try
        {
            await next(context);
        }
        catch (Exception e) when (!context.Response.HasStarted)
        {
            CallFailed failure = Explain(context, e);
            context.Response.StatusCode = StatusFor(failure.Error);
            await context.Response.WriteAsJsonAsync(new { code = (int)failure.Error, error = failure.Message });
        }
    }

    private static CallFailed Explain(HttpContext context, Exception e)
    {
        switch (e)
        {
            case CallFailed failure:
                return failure;
            case BadHttpRequestException { StatusCode: StatusCodes.Status413PayloadTooLarge }:
                return new CallFailed(CallError.ResourceExhausted, "the body is too long");
            case BadHttpRequestException:
                return new CallFailed(CallError.InvalidArgument, "the request can't be read");
            case OperationCanceledException when context.RequestAborted.IsCancellationRequested:
                return new CallFailed(CallError.Cancelled, "the caller is gone");
            default:
                context.RequestServices.GetRequiredService<ILogger<CallFailed>>().LogError(e, "{Path} has failed", context.Request.Path);
                return new CallFailed(CallError.Internal, "the server has a problem");
        }
    }

    private static int StatusFor(CallError error) =>
        error switch
        {
            CallError.InvalidArgument => StatusCodes.Status400BadRequest,
            CallError.Unauthenticated => StatusCodes.Status401Unauthorized,
            CallError.PermissionDenied or CallError.FailedPrecondition => StatusCodes.Status403Forbidden,
            CallError.NotFound => StatusCodes.Status404NotFound,
            CallError.ResourceExhausted => StatusCodes.Status429TooManyRequests,
            CallError.Unavailable => StatusCodes.Status503ServiceUnavailable,
            _ => StatusCodes.Status500InternalServerError,
        };
}
