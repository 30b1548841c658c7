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

/// <summary>What has become of a call. That nobody has answered is no "no": a player would throw away what is still good.</summary>
public enum Reply
{
    /// <summary>The back end can't be reached or refuses the call as such. The same may work in a moment.</summary>
    None,
    No,
    Yes,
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

    [JsonIgnore]
    public Reply Reply =>
        ErrorCode != ResponseErrorCode.None ? Reply.None
        : HasFailed ? Reply.No
        : Reply.Yes;

    public override string? ToString() => string.IsNullOrEmpty(Error) ? base.ToString() : $"ResponseData {ErrorCode} {Error}";
}

public class ResponseData<T> : ResponseData;

public class SentResponseData : ResponseData
{
    public bool Sent { get; set; }

    public override bool HasFailed => base.HasFailed || !Sent;
}
