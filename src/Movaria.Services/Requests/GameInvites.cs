/*
 * Covers the life of an invitation by link in three calls. CreateGameInvite yields an InviteId,
 * UpdateGameInvite stores a DeepLink under that id, and CheckGameInvite hands the id to the back
 * end to learn who invites and to what. Each call has its own body, a validator that runs before
 * anything is sent, and a response whose HasFailed asks for more than a clean error code.
 */
using System.Text.Json.Nodes;

namespace Movaria.Services.Requests;

/// <summary>Makes an invitation for whoever opens its link.</summary>
public static class CreateGameInvite
{
    public record RequestData : UserRequestData
    {
        public string? InviteType { get; init; }

        public JsonObject? Data { get; init; }
    }

    public sealed class RequestDataValidator : UserRequestDataValidator<RequestData>
    {
        /// <summary>
        /// The base checks the user's part first, then InviteType follows. Data isn't checked and
        /// may be null.
        /// </summary>
        public override void Validate(RequestData requestData)
        {
            base.Validate(requestData);
            Require(requestData.InviteType, "InviteType");
        }
    }

    public class ResponseData : Requests.ResponseData
    {
        public string? InviteId { get; set; }

        public string? DeepLink { get; set; }

        /// <summary>
        /// Without an id the invitation can be neither updated nor checked, so an answer lacking it
        /// is a failure. A missing DeepLink is none: UpdateGameInvite can set it afterwards.
        /// </summary>
        public override bool HasFailed => base.HasFailed || string.IsNullOrEmpty(InviteId);
    }

    public class Request() : CallableFunctionRequest<RequestData, ResponseData, RequestDataValidator>("friends-createGameInvite");
}

/// <summary>Keeps the link that was made for an invitation.</summary>
public static class UpdateGameInvite
{
    public record RequestData : UserRequestData
    {
        public string? InviteId { get; init; }

        public string? DeepLink { get; init; }
    }

    public sealed class RequestDataValidator : UserRequestDataValidator<RequestData>
    {
        public override void Validate(RequestData requestData)
        {
            base.Validate(requestData);
            Require(requestData.InviteId, "InviteId");
            Require(requestData.DeepLink, "DeepLink");
        }
    }

    public class ResponseData : Requests.ResponseData
    {
        public bool Updated { get; set; }

        public override bool HasFailed => base.HasFailed || !Updated;
    }

    public class Request() : CallableFunctionRequest<RequestData, ResponseData, RequestDataValidator>("friends-updateGameInvite");
}

/// <summary>Redeems a received link.</summary>
public static class CheckGameInvite
{
    public record RequestData : UserRequestData
    {
        public string? InviteId { get; init; }
    }

    public sealed class RequestDataValidator : UserRequestDataValidator<RequestData>
    {
        public override void Validate(RequestData requestData)
        {
            base.Validate(requestData);
            Require(requestData.InviteId, "InviteId");
        }
    }

    public class ResponseData : Requests.ResponseData
    {
        public bool Accepted { get; set; }

        public string? InviteType { get; set; }

        public JsonObject? Data { get; set; }

        public long Timesent { get; set; }

        public UserData? UserData { get; set; }

        /// <summary>
        /// Accepted alone isn't enough: an answer with Accepted true but no UserData counts as
        /// failed. Once HasFailed is false, UserData is there, while InviteType and Data may still
        /// be null.
        /// </summary>
        public override bool HasFailed => base.HasFailed || !Accepted || UserData is null;
    }

    public class Request() : CallableFunctionRequest<RequestData, ResponseData, RequestDataValidator>("friends-checkGameInvite");
}
