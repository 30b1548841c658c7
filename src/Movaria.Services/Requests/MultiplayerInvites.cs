/*
 * Describes the calls to the back end about multiplayer invites, each as a request type that hands
 * its function name to CallableFunctionRequest and fixes the body, response and validator that go
 * with it. Sending, accepting and denying carry a sender and a target, while deleting and listing
 * carry one user id. Sending and listing are generic, so that a game can use derived data, and
 * their DefaultRequest closes them over the plain types.
 */
namespace Movaria.Services.Requests;

public static class SendMultiplayerInvite
{
    public class Request<TRequestData, TRequestDataValidator>()
        : CallableFunctionRequest<TRequestData, SentResponseData, TRequestDataValidator>("friends-sendMultiplayerInvite")
        where TRequestData : SenderTargetRequestData
        where TRequestDataValidator : IRequestDataValidator<TRequestData>, new();

    public sealed class DefaultRequest : Request<SenderTargetRequestData, SenderTargetRequestDataValidator>;
}

public static class AcceptMultiplayerInvite
{
    public class ResponseData : AcceptFriendRequest.ResponseData;

    /// <summary>
    /// The validator only checks that both ids are filled in, so swapped ids pass it.
    /// </summary>
    public class Request()
        : CallableFunctionRequest<SenderTargetRequestData, ResponseData, SenderTargetRequestDataValidator>("friends-acceptMultiplayerInvite");
}

public static class DenyMultiplayerInvite
{
    public class ResponseData : DenyFriendRequest.ResponseData;

    public class Request()
        : CallableFunctionRequest<SenderTargetRequestData, ResponseData, SenderTargetRequestDataValidator>("friends-denyMultiplayerInvite");
}

public static class DeleteSentMultiplayerInvites
{
    public class ResponseData : Requests.ResponseData
    {
        public bool Deleted { get; set; }

        /// <summary>
        /// Deleted starts as false, so an answer without it counts as failed even when Error is
        /// empty; Reply is then No, provided ErrorCode is None.
        /// </summary>
        public override bool HasFailed => base.HasFailed || !Deleted;
    }

    public class Request() : CallableFunctionRequest<UserRequestData, ResponseData, UserRequestDataValidator>("friends-deleteSentMultiplayerInvites");
}

public static class GetMultiplayerInvites
{
    public class MultiplayerInviteData
    {
        public UserData? UserData { get; set; }

        public long Timesent { get; set; }
    }

    public class ResponseData<TMultiplayerInviteData> : Requests.ResponseData<TMultiplayerInviteData>
        where TMultiplayerInviteData : MultiplayerInviteData
    {
        /// <summary>
        /// HasFailed doesn't look at this, so it can be null even after a call that succeeded.
        /// </summary>
        public TMultiplayerInviteData[]? MultiplayerInvites { get; set; }

        public long Timeupdated { get; set; }
    }

    public class Request<TMultiplayerInviteData, TResponseData>()
        : CallableFunctionRequest<UserRequestData, TResponseData, UserRequestDataValidator>("friends-getMultiplayerInvites")
        where TMultiplayerInviteData : MultiplayerInviteData
        where TResponseData : ResponseData<TMultiplayerInviteData>, new();

    public sealed class DefaultRequest : Request<MultiplayerInviteData, ResponseData<MultiplayerInviteData>>;
}
