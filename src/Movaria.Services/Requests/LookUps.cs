/*
 * Finds players by id or nickname, fetches what is known of a friend's shared session, and sends a
 * push notification from one user to another. The three look-ups leave HasFailed to the base, so
 * an answer without the wanted data isn't a failure by itself. GetFriendInfo and
 * SendPushNotification take type parameters for a game's own members; the other two are fixed.
 */
namespace Movaria.Services.Requests;

public static class GetUserById
{
    /// <summary>
    /// Unlike LoginUser.LoginData, this doesn't count a missing UserData as failed, so UserData has
    /// to be checked for null even when HasFailed is false.
    /// </summary>
    public class ResponseData : Requests.ResponseData
    {
        public UserData? UserData { get; set; }
    }

    public class Request() : CallableFunctionRequest<UserRequestData, ResponseData, UserRequestDataValidator>("users-getUserById");
}

public static class GetUserByNickname
{
    public record RequestData
    {
        public string? Nickname { get; init; }

        public bool PartialMatch { get; init; }

        public int LimitToFirst { get; init; }
    }

    public sealed class RequestDataValidator : RequestDataValidator<RequestData>
    {
        /// <summary>
        /// Nickname is the whole check. PartialMatch and LimitToFirst go out as they are: left
        /// unset, they are false and 0.
        /// </summary>
        public override void Validate(RequestData requestData) => Require(requestData.Nickname, "Nickname");
    }

    public class ResponseData : Requests.ResponseData
    {
        public UserData[]? UsersData { get; set; }
    }

    public class Request() : CallableFunctionRequest<RequestData, ResponseData, RequestDataValidator>("users-getUserByNickname");
}

/// <summary>What friends may know of a player's shared session. The game adds keys of its own.</summary>
public class MultiplayerData
{
    /// <summary>Milliseconds since 1970; 0 after he has left.</summary>
    public long Onlinetime { get; set; }
}

public static class GetFriendInfo
{
    public record RequestData : UserRequestData
    {
        public string? FriendUserId { get; init; }
    }

    public sealed class RequestDataValidator : UserRequestDataValidator<RequestData>
    {
        public override void Validate(RequestData requestData)
        {
            base.Validate(requestData);
            Require(requestData.FriendUserId, "FriendUserId");
        }
    }

    /// <summary>
    /// The constraint makes sure that Onlinetime can be read whatever type the game puts in.
    /// MultiplayerData itself may be null after a call that got through.
    /// </summary>
    public class ResponseData<TMultiplayerData> : Requests.ResponseData<TMultiplayerData>
        where TMultiplayerData : MultiplayerData
    {
        public TMultiplayerData? MultiplayerData { get; set; }
    }

    public class Request<TMultiplayerData, TResponseData>()
        : CallableFunctionRequest<RequestData, TResponseData, RequestDataValidator>("multiplayer-getFriendInfo")
        where TMultiplayerData : MultiplayerData
        where TResponseData : ResponseData<TMultiplayerData>, new();

    public sealed class DefaultRequest : Request<MultiplayerData, ResponseData<MultiplayerData>>;
}

public static class SendPushNotification
{
    public record RequestData
    {
        public string? SenderUserId { get; init; }

        public string? TargetUserId { get; init; }

        /// <summary>
        /// Virtual, so that a derived record can fix its own kind of push; the validator reads the
        /// overriding value through this property.
        /// </summary>
        public virtual string? PushType { get; init; }
    }

    public class RequestDataValidator<TRequestData> : Requests.RequestDataValidator<TRequestData>
        where TRequestData : RequestData
    {
        /// <summary>
        /// An override in a derived validator has to call this one, or the three checks are lost.
        /// </summary>
        public override void Validate(TRequestData requestData)
        {
            Require(requestData.TargetUserId, "TargetUserId");
            Require(requestData.SenderUserId, "SenderUserId");
            Require(requestData.PushType, "PushType");
        }
    }

    /// <summary>
    /// Has no default variant: the caller names both types, at the simplest RequestData and
    /// RequestDataValidator&lt;RequestData&gt;.
    /// </summary>
    public class Request<TRequestData, TRequestDataValidator>()
        : CallableFunctionRequest<TRequestData, SentResponseData, TRequestDataValidator>("pushNotifications-sendPushNotification")
        where TRequestData : RequestData
        where TRequestDataValidator : IRequestDataValidator<TRequestData>, new();
}
