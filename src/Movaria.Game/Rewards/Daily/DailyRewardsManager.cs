using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Online;
using Movaria.Game.Saving;

namespace Movaria.Game.Rewards.Daily;

/// <summary>A calendar of rewards: one can be claimed, and the next a day after that. A missed day costs nothing.</summary>
public sealed class DailyRewardsManager : Manager<DailyRewardsManager>
{
    private static readonly TimeSpan OneDay = TimeSpan.FromDays(1);

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private InternetTime _time;

    [Inject]
    private Assets _assets;

    private DailyRewardsDataHandler _record = null!;

    /// <summary>What was left of the countdown when it was stopped.</summary>
    private TimeSpan? _stoppedAt;

    public IReadOnlyList<DailyRewardData> Days { get; private set; } = [];

    public int CurrentActiveRewardIndex => Math.Min(_record.Data.Day, Days.Count - 1);

    public bool DailyRewardReady => Days.Count > 0 && _time.HasAccurateTime && TimeLeft <= TimeSpan.Zero;

    public TimeSpan TimeLeft => _stoppedAt ?? _record.Data.NextUnlockTime.ToUniversalTime() - _time.UtcNow;

    public DailyRewardData? GetActiveRewardData() => Days.Count > 0 ? Days[CurrentActiveRewardIndex] : null;

    /// <summary>Pays the active day if it is due. The payment and the next day are saved in one write.</summary>
    /// <returns>What has been paid.</returns>
    public DailyRewardData? ClaimRewards()
    {
        if (!DailyRewardReady || GetActiveRewardData() is not { } reward)
            return null;

        Log.Info($"Giving {reward.Amount} {reward.DailyRewardType}");
        _record.Data.Day = Math.Min(CurrentActiveRewardIndex + 1, Days.Count - 1);
        StartTimer(OneDay);
        _record.SaveData();
        Pay(reward);
        _saves.SaveData();
        return reward;
    }

    /// <summary>Whether the player has let more than a day pass since the reward was due.</summary>
    public bool ShouldReset() => _record.Data.NextUnlockTime != default && TimeLeft < -OneDay;

    /// <summary>The active day is due in a day from now.</summary>
    public void StartTimer()
    {
        StartTimer(OneDay);
        _record.SaveAndFlush();
    }

    /// <summary>The same after another time. It isn't saved by itself: after a restart the old time holds.</summary>
    public void StartTimer(TimeSpan wait) => (_stoppedAt, _record.Data.NextUnlockTime) = (null, _time.UtcNow + wait);

    /// <summary>The countdown stands still until it is started again.</summary>
    public void StopTimer() => _stoppedAt = TimeLeft;

    /// <summary>The calendar begins again, or goes on from another day, which is due at once.</summary>
    /// <param name="day">From 0.</param>
    public void ResetRewards(int day = 0)
    {
        Log.Info("Resting Daily Rewards");
        var record = _record.Data;
        (_stoppedAt, record.Day, record.NextUnlockTime) = (null, day, default);
        _record.SaveAndFlush();
    }

    protected override void OnCreated()
    {
        _record = _saves.GetDataHandler<DailyRewardsDataHandler>();
        _record.HandTo(record => record.NextUnlockTime = _time.NoLaterThan(record.NextUnlockTime, OneDay), UntilDestroyed);
        Days = _assets.Get<DailyRewardsRepository>(DailyRewardsRepository.Address).DailyRewardsData;
    }

    private static void Pay(DailyRewardData reward)
    {
        if (reward.IsCar)
            InventoryManager.Instance.AddCarToInventory(reward.RewardId);
        else
            GameEconomyManager.Instance.Pay(reward.Currency, reward.Amount, AnalyticsKeywords.Source.DAILY_REWARD);
    }
}
