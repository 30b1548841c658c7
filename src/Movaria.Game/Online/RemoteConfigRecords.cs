using System.ComponentModel.DataAnnotations;
using Movaria.Game.Economy;
using Movaria.Game.Progress.Unlocks;
using Movaria.Game.States;

namespace Movaria.Game.Online;

// The members are spelt as in the configuration file. A list is null where the file says so. What has no range here is checked
// by who uses it.

public sealed class FirstEntryRemoteConfig
{
    /// <summary>A new player's first drive comes before the garage.</summary>
    public bool ShowTutorial { get; init; } = true;
    public bool SelectStartingCar { get; init; }

    [Range(0, int.MaxValue)]
    public int StartingMoneyWithCar { get; init; } = 10_000;

    [Range(0, int.MaxValue)]
    public int StartingMoneyBuyCar { get; init; } = 40_000;
}

public sealed class ItemPricesRemoteConfig
{
    public List<ItemPriceDataRemoteConfig>? ItemPrices { get; init; }
}

public readonly record struct ItemPriceDataRemoteConfig(string Id, CurrencyType CurrencyType, int Price);

/// <summary>An empty list replaces nothing, and the weather bonus is not applied.</summary>
public sealed class MissionEconomyRemoteConfig
{
    [Range(0d, 100)]
    public float[]? starThresholds { get; init; } = [];

    [Range(0d, 100)]
    public float[]? starBonuses { get; init; } = [];

    public int weatherBonus { get; init; }
    public List<MissionEconomyData>? MissionsEconomyOverrides { get; init; } = [];
}

/// <param name="Index">The number in the lesson's file.</param>
/// <remarks>
/// The highest credits are limited so that a hundred times as much, the most that stars can bring, is still a sum that can
/// be paid.
/// </remarks>
public readonly record struct MissionEconomyData(
    string Map,
    int Index,
    VehicleType VehicleType,
    [property: Range(0, 10_000_000)] int Credits,
    [property: Range(0, 10_000_000)] int MaxCredits
);

/// <summary>Other thresholds than those of the table of unlockables.</summary>
public sealed class UnlockablesRemoteConfig
{
    public List<UnlockableEntry>? Entries { get; init; } = [];

    /// <summary>What counts of them: those with an id, and one star at least.</summary>
    public IEnumerable<(string Id, int Level)> ToPairs()
    {
        foreach (var (id, stars) in Entries ?? [])
        {
            if (!string.IsNullOrWhiteSpace(id))
                yield return (id, Math.Max(1, stars));
        }
    }
}

/// <summary>What commercials are booked for. Without a name there are none of that kind.</summary>
public sealed class AdsKeysRemoteConfig
{
    public string RewardKey
    {
        get;
        init => field = value ?? "";
    } = "rewarded";

    /// <summary>The commercials that the player hasn't asked for.</summary>
    public string InterstitialAdUnitId
    {
        get;
        init => field = value ?? "";
    } = "";
}

public sealed class DailyChallengesRemoteConfig
{
    public bool Enabled { get; init; }
    public List<DailyChallengeRemoteConfig>? ChallengesOverrides { get; init; }
    public int ChestReward { get; init; } = 20_000;
}

public readonly record struct DailyChallengeRemoteConfig(string? ChallengeId, float Target, int RewardAmount, CurrencyType RewardType, float Weight);

public sealed class NewUpdateAvailableRemoteConfig
{
    public bool Check_version { get; init; }
    public int Latest_version { get; init; }
    public string? StoreUrl { get; init; }
}

public sealed class LinksRemoteConfig
{
    public string? MoreGames { get; init; }

    /// <summary>The menus can't do without a page's name.</summary>
    public List<PageLink>? Pages
    {
        get;
        init => field = value?.FindAll(page => page is { Id: not null, Name: not null });
    }
}

/// <param name="Id">Saves know by it who has been there.</param>
public sealed record PageLink(string Id, string Name, string Url);

public sealed class DebugModeRemoteConfig
{
    public bool Enabled { get; init; }
    public bool TestAdsEnabled { get; init; }
    public List<DebugModeEntry>? DebugModeEntries { get; init; }
}

public sealed record DebugModeEntry(string DeviceId, string DisplayName, bool TestAdsEnabled);
