namespace Movaria.Game.Ads;

/// <summary>Whether a player has to be asked before advertisers may know him.</summary>
public enum ConsentStatus
{
    Unknown,
    NotRequired,
    Required,
    Obtained,
}

public readonly record struct ConsentError(int Code, string Message);

/// <summary>Knows what the law says where the player lives, and has the form to ask him.</summary>
public interface IConsentService
{
    ConsentStatus Status { get; }

    /// <summary>
    /// The ids of the networks that the player has agreed to, as advertisers note them: "1~55.2878~dv.12". Those after "dv."
    /// have only been shown to him.
    /// </summary>
    string AdditionalConsent { get; }

    Task<ConsentError?> UpdateInformation();

    Task<ConsentError?> ShowFormIfRequired();
}
