using Movaria.Game.Economy;
using Movaria.Game.Online;
using Movaria.Game.Saving;

namespace Movaria.Game.Rewards.Challenges;

/// <summary>Gives the player new challenges at each midnight of his own clock, and pays for those that he has done.</summary>
public sealed class DailyChallengesManager : Manager<DailyChallengesManager>
{
    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private DailyChallengesCollection _collection;

    [Inject]
    private InternetTime _time;

    private readonly List<IDailyChallenge> _currentChallenges = [];
    private DailyChallengesDataHandler _record = null!;
    private double _nextLook;

    /// <summary>The day has new ones.</summary>
    public event Action? ChallengesChanged;

    public event Action<DailyChallengeClaimState>? DailyChestStateChanged;

    /// <summary>The remote configuration can leave the challenges out.</summary>
    public bool IsOffered => _collection.Enabled;

    /// <summary>In the order of their tiers.</summary>
    public IReadOnlyList<IDailyChallenge> CurrentChallenges => _currentChallenges;

    public int DailyChestReward => _collection.ChestReward;

    public DateTime CreateDate => _record.Data.CreateDate;

    /// <summary>The chest opens when no challenge of the day is left to do.</summary>
    public DailyChallengeClaimState DailyChestState
    {
        get => _record.Data.DailyChestState;
        private set
        {
            if (value == DailyChestState)
                return;
            _record.SetDailyChestState(value);
            DailyChestStateChanged?.Invoke(value);
        }
    }

    // Time zones and corrected clocks may take a player back to yesterday. He keeps his challenges there.
    private bool IsNextDay => _time.LocalNow.Date > CreateDate;

    public bool HasUnclaimedChallenge()
    {
        foreach (var challenge in _currentChallenges)
        {
            if (challenge.State == DailyChallengeClaimState.Ready)
                return true;
        }

        return false;
    }

    /// <summary>Pays for one that is done. Money and record are saved in one write.</summary>
    public bool ClaimReward(IDailyChallenge challenge)
    {
        if (challenge.State != DailyChallengeClaimState.Ready || !_currentChallenges.Contains(challenge))
            return false;

        var task = challenge.Configuration;
        _record.SetChallengeState(task.Id, DailyChallengeClaimState.Claimed);
        challenge.State = DailyChallengeClaimState.Claimed;
        GameEconomyManager.Instance.Pay(task.RewardType, task.RewardAmount, AnalyticsKeywords.Source.DAILY_CHALLENGE);
        Publish(Topics.DailyChallenges.CHALLENGE_CLAIMED, challenge);
        return true;
    }

    /// <inheritdoc cref="ClaimReward"/>
    public bool ClaimDailyChest()
    {
        if (DailyChestState != DailyChallengeClaimState.Ready)
            return false;

        DailyChestState = DailyChallengeClaimState.Claimed;
        GameEconomyManager.Instance.Pay(CurrencyType.Soft, DailyChestReward, AnalyticsKeywords.Source.DAILY_CHALLENGE_CHEST);
        return true;
    }

    /// <summary>The day is over: what is not done, or was not claimed, is lost.</summary>
    public void ResetChallenges()
    {
        foreach (var challenge in _currentChallenges.Where(challenge => challenge.State == DailyChallengeClaimState.InProgress))
        {
            var task = challenge.Configuration;
            AnalyticsEvents.LogChallengeFailedEvent(
                task.Id,
                task.Tier,
                task.RewardAmount,
                $"{task.RewardType}",
                (float)challenge.CurrentValue,
                (float)task.Target
            );
        }

        GenerateChallenges();
        LoadChallenges();
        DailyChestState = DailyChallengeClaimState.InProgress;
        ChallengesChanged?.Invoke();
    }

    /// <summary>For developers.</summary>
    public void CompleteAllChallenges()
    {
        foreach (var challenge in _currentChallenges)
            challenge.CurrentValue = challenge.Configuration.Target;
    }

    protected override void OnCreated()
    {
        _record = _saves.GetDataHandler<DailyChallengesDataHandler>();
        if (IsOffered)
            _record.HandTo(_ => TakeRecord(), UntilDestroyed);
    }

    protected override void OnFrame()
    {
        if (!IsOffered)
            return;

        // By index: the last one that is done may end the list.
        for (int index = 0; index < _currentChallenges.Count; index++)
        {
            if (_currentChallenges[index].State == DailyChallengeClaimState.InProgress)
                _currentChallenges[index].OnUpdate();
        }

        if (Time.RealNow < _nextLook)
            return;
        _nextLook = Time.RealNow + 1;
        if (IsNextDay)
            ResetChallenges();
    }

    protected override void OnDestroyed() => Forget();

    /// <summary>At the start, and after an import, which brings the challenges of its own day.</summary>
    private void TakeRecord()
    {
        Forget();
        // Tomorrow is possible after a journey to the west; later days come from a clock that was wrong elsewhere.
        var today = _time.LocalNow.Date;
        if (_record.Data.CreateDate > today.AddDays(1))
            _record.Data.CreateDate = today;
        if (IsNextDay)
            ResetChallenges();
        else
        {
            LoadChallenges();
            ChallengesChanged?.Invoke();
            DailyChestStateChanged?.Invoke(DailyChestState);
        }
    }

    /// <summary>One of each tier, and no kind twice.</summary>
    private void GenerateChallenges()
    {
        var (record, used) = (_record.Data, new HashSet<DailyChallengeType>());
        record.CreateDate = _time.LocalNow.Date;
        record.ChallengesProgress = [];
        foreach (var tier in _collection.Tiers)
        {
            if (DailyChallengesCollection.GetRandomChallenge(tier, used, Chance.Of("daily challenges")) is not { } drawn)
                continue;
            used.Add(drawn.ChallengeType);
            record.ChallengesProgress.Add(new(drawn.Id, 0, DailyChallengeClaimState.InProgress));
        }

        _record.SaveAndFlush();
    }

    private void LoadChallenges()
    {
        Forget();
        foreach (var saved in _record.Data.ChallengesProgress.ToArray())
        {
            if (_collection.GetChallenge(saved.ChallengeId) is not { } task)
                continue;
            var challenge = DailyChallengesFactory.CreateDailyChallenge(task, saved.Progress, saved.State);
            challenge.ProgressChanged += OnChallengeProgress;
            challenge.ChallengeCompleted += OnChallengeCompleted;
            _currentChallenges.Add(challenge);
            challenge.OnStart();
        }

        // Targets may have become smaller since. Only now, as the chest opens when nothing in the list is left to do.
        foreach (var challenge in _currentChallenges.Where(challenge => challenge.CurrentValue >= challenge.Configuration.Target).ToArray())
            challenge.CurrentValue = challenge.Configuration.Target;

        UpdateState();
    }

    private void Forget()
    {
        foreach (var challenge in _currentChallenges)
            challenge.OnDestroy();
        _currentChallenges.Clear();
    }

    private void UpdateState()
    {
        if (
            DailyChestState == DailyChallengeClaimState.InProgress
            && _currentChallenges.Count > 0
            && _currentChallenges.TrueForAll(challenge => challenge.State != DailyChallengeClaimState.InProgress)
        )
            DailyChestState = DailyChallengeClaimState.Ready;
    }

    private void OnChallengeProgress(IDailyChallenge challenge) => _record.SetChallengeProgress(challenge.Configuration.Id, challenge.CurrentValue);

    private void OnChallengeCompleted(IDailyChallenge challenge)
    {
        _record.SetChallengeState(challenge.Configuration.Id, DailyChallengeClaimState.Ready);
        UpdateState();
        Publish(Topics.DailyChallenges.CHALLENGE_COMPLETED, challenge);
    }
}
