using Movaria.Game.Ads;

namespace Movaria.Game.Rewards.Commercials;

/// <summary>Commercials for cars of our own, drawn by the game. Nobody pays for them, and they are always at hand.</summary>
internal sealed class HouseCommercials(World world) : IAdService
{
    private const string Network = "house";

    public bool HasUserConsent
    {
        set { }
    }

    public Task<bool> Load(string unit) => Task.FromResult(unit.Length > 0);

    public bool IsReady(string unit) => unit.Length > 0;

    public async Task<AdResult> Show(string unit, bool isRewarded)
    {
        var screen = world.Create("Commercial").Add(new CommercialPanel { IsRewarded = isRewarded });
        screen.Object.KeepAcrossScenes();
        try
        {
            bool isWatched = await screen.Run();
            return new AdResult(WasShown: true, HasEarnedReward: isRewarded && isWatched, Network, RewardType: "reward", RewardValue: 1);
        }
        finally
        {
            await Wait.RealSeconds(Tempo.Panel.Seconds);
            screen.Object.Destroy();
        }
    }
}

/// <summary>They know nobody, so there is nothing to agree to.</summary>
internal sealed class NoConsentNeeded : IConsentService
{
    public ConsentStatus Status => ConsentStatus.NotRequired;

    public string AdditionalConsent => "";

    public Task<ConsentError?> UpdateInformation() => Task.FromResult<ConsentError?>(null);

    public Task<ConsentError?> ShowFormIfRequired() => Task.FromResult<ConsentError?>(null);
}
