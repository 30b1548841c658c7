using Movaria.Services.Requests;

namespace Movaria.Game.Livery.Moderation;

/// <summary>Where a livery is going to be shown.</summary>
public enum LiveryModerationMode
{
    Multiplayer,
    Photo,
}

/// <summary>What the back end thinks of a livery; neither allowed nor blocked if it couldn't be asked.</summary>
/// <param name="DecisionId">By which the back end knows its decision.</param>
public sealed record LiveryModerationResult(string? Status, string? DecisionId = null)
{
    public static readonly LiveryModerationResult Unavailable = new(Status: null);

    /// <summary>Nothing is shown that could offend anybody.</summary>
    public static readonly LiveryModerationResult NothingToCheck = new(LiveryModerationCheck.Allowed);

    public string? Status { get; } = Status?.Trim().ToLowerInvariant();

    public bool IsAllowed => Status == LiveryModerationCheck.Allowed;

    public bool IsBlocked => Status == LiveryModerationCheck.Blocked;

    public bool IsUnavailable => !IsAllowed && !IsBlocked;
}
