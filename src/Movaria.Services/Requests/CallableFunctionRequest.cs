/*
 * Sends one typed request to a named function of the back end and turns what comes of it into a
 * typed response. Initialize has to hand over the Cloud first; Call then goes through Ask, which
 * checks the body, asks the cloud, raises OnResponseReceived and has CodeFor and Explain translate
 * a failure. A concrete request mostly supplies type arguments and the function's name, and may
 * override Explain.
 */
using Movaria.Services.Clients;

namespace Movaria.Services.Requests;

/// <summary>
/// TRequestData is contravariant, so a request for a base type also serves where one for a derived
/// type is wanted. TResponseData can't be covariant, because Task&lt;T&gt; is invariant.
/// </summary>
public interface IRequest<in TRequestData, TResponseData>
{
    Task<TResponseData> Call(TRequestData? requestData, CancellationToken cancellationToken = default);
}

/// <summary>What all requests have in common, whatever they ask for.</summary>
public interface ICloudRequest
{
    /// <summary>Says whom to ask, before the first call.</summary>
    void Initialize(Cloud cloud);
}

/// <summary>
/// Calls one function of the back end. Whatever happens, the answer is a response that tells it; only a body that isn't
/// valid and a cancelled token throw.
/// </summary>
public abstract class CallableFunctionRequest<TRequestData, TResponseData, TRequestDataValidator>(string functionName = "")
    : IRequest<TRequestData, TResponseData>,
        ICloudRequest
    where TRequestData : class
    where TResponseData : ResponseData, new()
    where TRequestDataValidator : IRequestDataValidator<TRequestData>, new()
{
    private readonly TRequestDataValidator _validator = new();
    private Cloud? _cloud;

    /// <summary>An answer has arrived.</summary>
    public event Action<TResponseData>? OnResponseReceived;

    protected virtual string FunctionName => functionName;

    public void Initialize(Cloud cloud) => _cloud = cloud;

    public async Task<TResponseData> Call(TRequestData? requestData, CancellationToken cancellationToken = default)
    {
        TResponseData response = await Ask(requestData, cancellationToken);
        // Ask folds even a cancellation into a response, so the token is looked at again here. If
        // it was cancelled while the answer came in, this throws, although OnResponseReceived may
        // have been raised already.
        cancellationToken.ThrowIfCancellationRequested();
        return response;
    }

    /// <summary>The text of a response for which no answer came.</summary>
    protected virtual string Explain(CallFailed failure) =>
        CodeFor(failure.Error) == ResponseErrorCode.Other ? $"{failure.Error}: {failure.Message}" : failure.Message;

    private async Task<TResponseData> Ask(TRequestData? requestData, CancellationToken cancellationToken)
    {
        if (requestData is null)
            return Failed(ResponseErrorCode.InvalidArgument, "requestData is null");
        if (string.IsNullOrEmpty(FunctionName))
            return Failed(ResponseErrorCode.InvalidArgument, "Function name is null or empty");
        // Stands before the try, so that what the validator throws reaches the caller and isn't
        // turned into a response.
        Check(requestData);
        try
        {
            // The exception is caught below: a call before Initialize gives a response with the
            // code Exception, and nothing is reported, as there is no cloud yet.
            Cloud cloud = _cloud ?? throw new InvalidOperationException($"{FunctionName} was called before the online services began");
            TResponseData response = await cloud.Ask<TResponseData>(FunctionName, requestData, cancellationToken);
            // Set before the event, so that handlers see the final code. An exception from a
            // handler ends in the catch blocks below and gives a failed response, though the
            // answer came.
            response.ErrorCode = ResponseErrorCode.None;
            OnResponseReceived?.Invoke(response);
            return response;
        }
        catch (CallFailed e)
        {
            return Failed(CodeFor(e.Error), Explain(e));
        }
        catch (Exception e)
        {
            // After a cancellation by the caller nothing is reported; the response made below is
            // then dropped, since Call throws.
            if (!cancellationToken.IsCancellationRequested)
                _cloud?.Report(e);
            return Failed(ResponseErrorCode.Exception, e.Message);
        }
    }

    private void Check(TRequestData requestData)
    {
        try
        {
            _validator.Validate(requestData);
        }
        catch (Exception e)
        {
            _cloud?.Report(e);
            throw;
        }
    }

    private static TResponseData Failed(ResponseErrorCode code, string error) => new() { ErrorCode = code, Error = error };

    /// <summary>
    /// Errors without a counterpart become Other, for which Explain puts the error's name before
    /// the message, so that it isn't lost.
    /// </summary>
    private static ResponseErrorCode CodeFor(CallError error) =>
        error switch
        {
            CallError.Cancelled => ResponseErrorCode.Cancelled,
            CallError.InvalidArgument => ResponseErrorCode.InvalidArgument,
            CallError.DeadlineExceeded => ResponseErrorCode.Timeout,
            CallError.NotFound => ResponseErrorCode.FunctionNotFound,
            CallError.PermissionDenied => ResponseErrorCode.PermissionDenied,
            CallError.Aborted => ResponseErrorCode.Aborted,
            CallError.Unavailable => ResponseErrorCode.UnAvailable,
            CallError.DataLoss => ResponseErrorCode.DataLoss,
            CallError.Unauthenticated => ResponseErrorCode.UnAuthenticated,
            _ => ResponseErrorCode.Other,
        };
}
