namespace Movaria.Game.Ads;

/// <summary>Where commercials come from. A unit is the name of a kind of place that they are booked for.</summary>
public interface IAdService
{
    /// <summary>Without it they may not use what they know of the player.</summary>
    bool HasUserConsent { set; }

    /// <summary>Fetches the next one.</summary>
    /// <returns>Whether there is one.</returns>
    Task<bool> Load(string unit);

    bool IsReady(string unit);

    /// <summary>Lasts until it has gone from the screen.</summary>
    Task<AdResult> Show(string unit, bool isRewarded);
}

/// <param name="HasEarnedReward">It was watched to its end.</param>
/// <param name="Network">Who has paid for it.</param>
/// <param name="Revenue">In US dollars.</param>
/// <param name="RewardType">What the network calls the reward; the game pays its own.</param>
public readonly record struct AdResult(
    bool WasShown,
    bool HasEarnedReward,
    string Network = "",
    double Revenue = 0,
    string RewardType = "",
    int RewardValue = 0
);
