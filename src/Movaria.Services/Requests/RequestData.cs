using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Nodes;

namespace Movaria.Services.Requests;

/// <summary>Looks at a body: the client before it sends anything, and the back end when it arrives.</summary>
public interface IRequestDataValidator<in TRequestData>
{
    void Validate(TRequestData requestData);
}

public abstract class RequestDataValidator<TRequestData> : IRequestDataValidator<TRequestData>
{
    public abstract void Validate(TRequestData requestData);

    [DoesNotReturn]
    protected static void ThrowException(string message) => throw new CallFailed(CallError.InvalidArgument, $"ThrowException.Validate : {message}");

    protected static void Require([NotNull] string? value, string name)
    {
        if (string.IsNullOrEmpty(value))
            ThrowException($"{name} param is empty");
    }
}

public record UserRequestData
{
    public string? UserId { get; init; }
}

public class UserRequestDataValidator<TRequestData> : RequestDataValidator<TRequestData>
    where TRequestData : UserRequestData
{
    public override void Validate(TRequestData requestData) => Require(requestData.UserId, "UserId");
}

public sealed class UserRequestDataValidator : UserRequestDataValidator<UserRequestData>;

/// <summary>Members to set in one of the user's documents; the others stay.</summary>
public record UserChangeRequestData : UserRequestData
{
    public JsonObject? Data { get; init; }
}

public class UserChangeRequestDataValidator<TRequestData> : UserRequestDataValidator<TRequestData>
    where TRequestData : UserChangeRequestData
{
    public override void Validate(TRequestData requestData)
    {
        base.Validate(requestData);
        if (requestData.Data is not { Count: > 0 })
            ThrowException("Data param is null or empty");
    }
}

/// <summary>
/// Who asked whom. In answers the *other* user is the sender, and whoever answers is the target.
/// </summary>
public record SenderTargetRequestData
{
    public string? SenderUserId { get; init; }

    public string? TargetUserId { get; init; }
}

public class SenderTargetRequestDataValidator<TRequestData> : RequestDataValidator<TRequestData>
    where TRequestData : SenderTargetRequestData
{
    public override void Validate(TRequestData requestData)
    {
        Require(requestData.TargetUserId, "TargetUserId");
        Require(requestData.SenderUserId, "SenderUserId");
    }
}

public sealed class SenderTargetRequestDataValidator : SenderTargetRequestDataValidator<SenderTargetRequestData>;
