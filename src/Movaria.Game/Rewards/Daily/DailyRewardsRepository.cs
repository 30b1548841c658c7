using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Movaria.Game.Economy;
using Movaria.Game.Saving;

namespace Movaria.Game.Rewards.Daily;

[JsonConverter(typeof(JsonStringEnumConverter<DailyRewardType>))]
public enum DailyRewardType
{
    Money,
    Coin,
    Car,
}

/// <param name="Amount">Of money or coins.</param>
/// <param name="RewardId">The car.</param>
public sealed record DailyRewardData(DailyRewardType DailyRewardType, int Amount = 0, string RewardId = "")
{
    public bool IsCar => DailyRewardType == DailyRewardType.Car;

    public CurrencyType Currency => DailyRewardType == DailyRewardType.Coin ? CurrencyType.Hard : CurrencyType.Soft;
}

/// <summary>The days of the calendar, in their order. The last one comes again and again.</summary>
public sealed record DailyRewardsRepository(IReadOnlyList<DailyRewardData> DailyRewardsData)
{
    public const string Address = "rewards/daily-rewards";
}

/// <summary>It is a record, not a preference, so that the claimed day is saved in one write with what it has paid.</summary>
public sealed class DailyRewardsPersistence : IPersistentData
{
    /// <summary>The day that is next, from 0.</summary>
    [Range(0, 10_000)]
    public int Day;

    public DateTime NextUnlockTime;
}

public sealed class DailyRewardsDataHandler : PersistentDataHandler<DailyRewardsPersistence>;
