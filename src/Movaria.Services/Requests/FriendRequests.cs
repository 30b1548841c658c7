/*
 * Declares the calls by which players become friends, turn each other down or part, and those that
 * fetch a player's open requests and his friends. Each static class groups the types of one call:
 * a Request that fixes the function's name, body and validator for CallableFunctionRequest, and a
 * ResponseData where the shared SentResponseData isn't used. Accepting, denying and removing count
 * as failed unless the answer confirms them by a flag.
 */
namespace Movaria.Services.Requests;

public static class SendFriendRequest
{
    public class Request()
        : CallableFunctionRequest<SenderTargetRequestData, SentResponseData, SenderTargetRequestDataValidator>("friends-sendFriendRequest");
}

public static class AcceptFriendRequest
{
    /// <summary>
    /// The base has to be written as Requests.ResponseData: in here the bare name means the nested
    /// class, which can't derive from itself.
    /// </summary>
    public class ResponseData : Requests.ResponseData
    {
        public bool Accepted { get; set; }

        public long Timeupdated { get; set; }

        /// <summary>
        /// Accepted starts as false, so a response built for a failed call and an answer without
        /// the flag both count as failed, the latter even with ErrorCode None.
        /// </summary>
        public override bool HasFailed => base.HasFailed || !Accepted;
    }

    /// <summary>
    /// Open in its response type, so that a caller can derive from ResponseData and read further
    /// members of the same answer.
    /// </summary>
    public class Request<TResponseData>()
        : CallableFunctionRequest<SenderTargetRequestData, TResponseData, SenderTargetRequestDataValidator>("friends-acceptFriendRequest")
        where TResponseData : ResponseData, new();

    public sealed class DefaultRequest : Request<ResponseData>;
}

public static class DenyFriendRequest
{
    public class ResponseData : Requests.ResponseData
    {
        public bool Denied { get; set; }

        public long Timeupdated { get; set; }

        public override bool HasFailed => base.HasFailed || !Denied;
    }

    public class Request()
        : CallableFunctionRequest<SenderTargetRequestData, ResponseData, SenderTargetRequestDataValidator>("friends-denyFriendRequest");
}

public static class RemoveFriend
{
    public class ResponseData : Requests.ResponseData
    {
        public bool Removed { get; set; }

        public long Timeupdated { get; set; }

        public override bool HasFailed => base.HasFailed || !Removed;
    }

    public class Request() : CallableFunctionRequest<SenderTargetRequestData, ResponseData, SenderTargetRequestDataValidator>("friends-removeFriend");
}

public static class GetFriendRequests
{
    public class FriendRequestData
    {
        public UserData? UserData { get; set; }

        public long Timesent { get; set; }
    }

    /// <summary>
    /// Adds no condition to HasFailed: FriendRequests may be null after a call that got through.
    /// </summary>
    public class ResponseData : Requests.ResponseData
    {
        public FriendRequestData[]? FriendRequests { get; set; }

        public long Timeupdated { get; set; }
    }

    public class Request() : CallableFunctionRequest<UserRequestData, ResponseData, UserRequestDataValidator>("friends-getFriendRequests");
}

public static class GetFriendsList
{
    public class FriendData
    {
        public UserData? UserData { get; set; }

        public long Timeaccepted { get; set; }
    }

    public class ResponseData<TFriendData> : Requests.ResponseData<TFriendData>
        where TFriendData : FriendData
    {
        public TFriendData[]? FriendsList { get; set; }

        public long Timeupdated { get; set; }
    }

    /// <summary>
    /// The response has to be built on the same TFriendData, so the type of the friends and that of
    /// their list can't drift apart.
    /// </summary>
    public class Request<TFriendData, TResponseData>()
        : CallableFunctionRequest<UserRequestData, TResponseData, UserRequestDataValidator>("friends-getFriendsList")
        where TFriendData : FriendData
        where TResponseData : ResponseData<TFriendData>, new();

    public sealed class DefaultRequest : Request<FriendData, ResponseData<FriendData>>;
}
