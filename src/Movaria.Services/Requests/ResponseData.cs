using System.Text.Json.Serialization;

namespace Movaria.Services.Requests;

public enum ResponseErrorCode
{
    None = 0,
    Timeout = 1,
    InvalidArgument = 2,
    FunctionNotFound = 3,
    UnAuthenticated = 4,
    PermissionDenied = 5,
    Cancelled = 6,
    Aborted = 7,
    UnAvailable = 8,
    DataLoss = 9,
    Exception = 10,
    NotImplemented = 11,
    Other = 12,
}

public class ResponseData
{
    /// <summary>Empty when the call has succeeded.</summary>
    public string? Error { get; set; }

    /// <summary>Tells failures on the way and of the back end; what the function itself says is only in <see cref="Error"/>.</summary>
    [JsonIgnore]
    public ResponseErrorCode ErrorCode { get; set; }

    [JsonIgnore]
    public virtual bool HasFailed => !string.IsNullOrEmpty(Error);

    public override string? ToString() => string.IsNullOrEmpty(Error) ? base.ToString() : $"ResponseData {ErrorCode} {Error}";
}

public class ResponseData<T> : ResponseData;

public class SentResponseData : ResponseData
{
    public bool Sent { get; set; }

    public override bool HasFailed => base.HasFailed || !Sent;
}
