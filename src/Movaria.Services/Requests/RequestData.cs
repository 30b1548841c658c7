using System.Diagnostics.CodeAnalysis;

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

/// <summary>For bodies that need no check.</summary>
public sealed class AnyRequestData<TRequestData> : RequestDataValidator<TRequestData>
{
    public override void Validate(TRequestData requestData) { }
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
