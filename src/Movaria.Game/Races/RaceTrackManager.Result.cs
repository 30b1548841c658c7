using Movaria.Game.Cars;
using Movaria.Game.Economy;
using Movaria.Game.Online;
using Movaria.Game.Progress;
using Movaria.Game.States;

namespace Movaria.Game.Races;

// What a race has been worth.
public sealed partial class RaceTrackManager
{
    private const string MoneySource = "race_track";

    [Inject]
    private Assets _assets;

    private TimeSpan _attackTime3Stars,
        _attackTime2Stars,
        _attackTime1Star;
    private int cachedStarsResult,
        cachedTotalMoney;
    private double _referenceSeconds;
    private bool _isPaid,
        _isDoubled;

    /// <summary>The race was faster than all before it on this track with as many laps.</summary>
    public bool IsRecord { get; private set; }

    private static GameEconomyManager Economy => GameEconomyManager.Instance;

    private static string Map => Configuration.MapName;

    /// <summary>The stars of the race that has ended.</summary>
    public int GetCachedStarsResult() => cachedStarsResult;

    /// <inheritdoc cref="GetCachedStarsResult"/>
    public int GetCachedTotalMoney() => cachedTotalMoney;

    /// <summary>Once for each race.</summary>
    public void GiveDoubleReward()
    {
        if (_isDoubled)
            return;

        _isDoubled = true;
        if (_isPaid)
            Pay(cachedTotalMoney);
        cachedTotalMoney *= 2;
    }

    private static void Pay(int money)
    {
        if (money != 0)
            Economy.Pay(CurrencyType.Soft, money, MoneySource);
    }

    private void FindAttackTimes()
    {
        _referenceSeconds = _assets.Get<TimeAttackScriptableObject>(TimeAttackScriptableObject.AddressOf(Map)).GetReferenceTiming(CategoryOfCar());
        _attackTime3Stars = TimeSpan.FromSeconds(_referenceSeconds) * Laps;
        _attackTime2Stars = Longer(Economy.GetTwoStarRaceTrackTimeMultiplier());
        _attackTime1Star = Longer(Economy.GetOneStarRaceTrackTimeMultiplier());

        // 1.3 has no exact binary form, and the player reads hundredths.
        TimeSpan Longer(float times) => TimeSpan.FromMilliseconds(Math.Round(_attackTime3Stars.TotalMilliseconds * times));
    }

    private static CarCategory CategoryOfCar() =>
        CarsManager.Instance.GetCarRepo(LevelManager.Instance.SelectedCarName())?.GetCarCategory() ?? CarCategory.Default;

    private void ComputeResult()
    {
        _lapTimes.Sort();
        var total = GetTotalRaceTime();
        (cachedStarsResult, float multiplier) =
            total <= _attackTime3Stars ? (3, 1)
            : total <= _attackTime2Stars ? (2, Economy.GetTwoStarRaceTrackMoneyMultiplier())
            : total <= _attackTime1Star ? (1, Economy.GetOneStarRaceTrackMoneyMultiplier())
            : (0, 0f);
        cachedTotalMoney = (int)
            MathF.Round(multiplier * ((float)_referenceSeconds / 60 * Laps * (Economy.GetTotalSoftCurrencyGoal() / 60f)), MidpointRounding.ToEven);
        bool hasBest = BestRaceTimesDataHandler.LoadBestTime(Map, Laps, out var best);
        IsRecord = !hasBest || total < best;
        Publish(Topics.Racing.RACE_COMPLETED_SHOW);
        if (hasBest && IsRecord)
            Publish(Topics.Racing.RECORD_BROKEN, Map);
        // Last, so that nothing here can cost the player his result. Other tracks have no board.
        if (Enum.TryParse<LeaderboardId>(Map, out var board))
            LeaderboardManager.InstanceOrNull?.UpdateRacetrackScore((int)_lapTimes[0].TotalMilliseconds, board);
    }

    private void Credit()
    {
        if (_isPaid || _lapTimes.Count == 0)
            return;

        _isPaid = true;
        if (IsRecord)
            BestRaceTimesDataHandler.StoreBestTime(Map, Laps, GetTotalRaceTime());
        Pay(cachedTotalMoney);
    }
}
