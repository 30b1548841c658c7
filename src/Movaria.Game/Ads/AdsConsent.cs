namespace Movaria.Game.Ads;

/// <summary>Asks for the player's consent where it is needed, and tells those who bring the commercials whether they have it.</summary>
public sealed class AdsConsent(IConsentService consent, IAdService ads, Log log)
{
    private const string DisclosedOnly = "dv.",
        Network = "2878";

    /// <summary>The game starts meanwhile.</summary>
    public async Task Init()
    {
        if (await consent.UpdateInformation() is { } error)
            log.Warning($"[GDPR] Error code {error.Code}: {error.Message}");
        else if (await consent.ShowFormIfRequired() is { } refusal)
            log.Warning($"[GDPR] Consent error {refusal.Code}: {refusal.Message}");
        ads.HasUserConsent = UserHasGDPRConsent();
    }

    public bool UserHasGDPRConsent()
    {
        if (consent.Status == ConsentStatus.NotRequired)
            return true;

        string agreed = consent.AdditionalConsent.Split(DisclosedOnly)[0];
        bool isGiven = agreed.Split('~', '.').Contains(Network);
        log.Info($"[GDPR] Consent: {isGiven}");
        return isGiven;
    }
}
