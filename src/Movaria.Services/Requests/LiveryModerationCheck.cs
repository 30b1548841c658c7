/*
 * Sends a livery's picture and fingerprints to the back end and gets back a Status to compare with
 * Allowed and Blocked. The validator looks at the body before it is sent, and Request rewords the
 * failure text where an answer came but couldn't be used.
 */
using Movaria.Services.Clients;

namespace Movaria.Services.Requests;

/// <summary>Asks whether a livery may be shown to others.</summary>
public static class LiveryModerationCheck
{
    public const string Allowed = "allowed",
        Blocked = "blocked";

    public record RequestData : UserRequestData
    {
        /// <summary>What for: "multiplayer" or "photo".</summary>
        public string? Mode { get; init; }

        public string? LiveryId { get; init; }

        /// <summary>SHA-256 of the livery's text.</summary>
        public string? LiveryFingerprint { get; init; }

        /// <summary>SHA-256 of the picture.</summary>
        public string? RenderFingerprint { get; init; }

        public string? RequestId { get; init; }

        public string? AppVersion { get; init; }

        public string? Platform { get; init; }

        /// <summary>The livery as a flat picture, in PNG.</summary>
        public string? ImageBase64 { get; init; }
    }

    public sealed class RequestDataValidator : UserRequestDataValidator<RequestData>
    {
        /// <summary>
        /// LiveryId, RenderFingerprint, AppVersion and Platform aren't checked here and may be
        /// missing.
        /// </summary>
        public override void Validate(RequestData requestData)
        {
            base.Validate(requestData);
            Require(requestData.Mode, "mode");
            Require(requestData.LiveryFingerprint, "liveryFingerprint");
            Require(requestData.RequestId, "requestId");
            Require(requestData.ImageBase64, "imageBase64");
        }
    }

    /// <summary>
    /// HasFailed isn't widened here, so a blocked livery is an answer and not a failure. After a
    /// failed call Status is null; permission therefore shows in Status being Allowed, not in
    /// HasFailed being false.
    /// </summary>
    public class ResponseData : Requests.ResponseData
    {
        public string? Status { get; set; }

        public string? DecisionId { get; set; }
    }

    public class Request() : CallableFunctionRequest<RequestData, ResponseData, RequestDataValidator>("liveryModeration-check")
    {
        /// <summary>
        /// Changes the text and not the code, which stays DataLoss for both texts about moderation.
        /// Other errors keep the base's text.
        /// </summary>
        protected override string Explain(CallFailed failure) =>
            failure.Error != CallError.DataLoss ? base.Explain(failure)
            : failure.Message == HttpCloud.EmptyAnswer ? "Moderation response body was empty"
            : $"Failed to parse moderation response: {failure.Message}";
    }
}
