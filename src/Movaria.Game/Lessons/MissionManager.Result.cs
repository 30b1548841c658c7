/*
 * Works out what a passed lesson has earned, pays it, records it and shows it. BeginResult clears
 * the state of the last run, and Pass goes through the steps in a fixed order. They share
 * _missionCompletedData: the credits need the stars, the payment needs the credits, and the record
 * needs both stars and profit. _isPaid and _isDoubled see to it that a run is paid once normally
 * and once as a double reward.
 */
using System.Globalization;
using Movaria.Game.Economy;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Online;
using Movaria.Game.Progress;
using Movaria.Game.Rewards.Statistics;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Lessons;

// Stars, pay and record of a passed lesson.
public sealed partial class MissionManager
{
    public const int FirstExamMoney = 10000,
        FirstExamCoins = 5;

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private Preferences _preferences;
    private MissionCompletedData _missionCompletedData = new();
    private bool _isPaid;
    private bool _isDoubled;

    public bool IsDoubled => _isDoubled;

    /// <summary>The first pass of an exam pays a fixed sum. What is praised or blamed on the way changes nothing about it.</summary>
    public static bool PaysPrize => MissionUtils.IsExam && LevelManager.Instance.IsFirstComplete();

    /// <summary>This run was the first pass of a lesson that lends a car.</summary>
    public bool HasReceivedVoucher { get; private set; }

    /// <param name="thresholds">Where three, two and one star begin, in percent of the mistakes allowed.</param>
    public static int StarsFor(int mistakes, int allowed, IReadOnlyList<float> thresholds)
    {
        // Each later band overwrites the one before, so the thresholds must rise. With 0, 40 and
        // 80 percent of 5 allowed mistakes the bands begin at 0, 2 and 4: 3 mistakes reach the
        // first two and give 2 stars, 4 mistakes give 1. A missing threshold counts as 0 and is
        // always reached, so an empty list gives 1 star.
        int stars = 0;
        for (int band = 0; band < 3; band++)
        {
            if (mistakes >= MathF.Ceiling(thresholds.ElementAtOrDefault(band) * allowed / 100))
                stars = 3 - band;
        }

        return stars;
    }

    public static int WithStars(int credits, int stars)
    {
        // Stars count from 1 and the list from 0. No stars, or more than the list has, give a
        // bonus of 0, and the credits stay as they are. Fractions are cut off: 333 credits at 1.25
        // come to 416.
        float bonus = MissionsEconomyManager.Instance.GetStarsBonuses().ElementAtOrDefault(stars - 1);
        // As a float, 1.3 is a little less, and 720 would come to 935.
        return bonus > 0 ? (int)((decimal)bonus * credits) : credits;
    }

    public MissionCompletedData GetMissionCompleteData() => _missionCompletedData;

    public int GetMoneyEarned() => _missionCompletedData.Profit;

    /// <summary>Pays this run's result: once, and once more as a double reward.</summary>
    public (int Money, int Coins) AddCreditsToEconomy(bool isDoubleReward)
    {
        // A reference to the field, not a copy, so that setting isDone below marks this kind of
        // payment as done for the run.
        ref bool isDone = ref isDoubleReward ? ref _isDoubled : ref _isPaid;
        var (money, coins) = (_missionCompletedData.Profit, _missionCompletedData.Coins);
        // A second call of the same kind gets zeros. A result without money and coins does too,
        // but leaves its flag unset.
        if (isDone || money + coins == 0)
            return (0, 0);

        // Set before the money is added, so that a failure further down can't lead to a second
        // payment.
        isDone = true;
        GameEconomyManager.Instance.AddMoney(money);
        GameEconomyManager.Instance.AddCoins(coins);
        string source = isDoubleReward ? AnalyticsKeywords.Source.DOUBLE_REWARD : AnalyticsKeywords.Source.FINISH_CAREER_LEVEL;
        if (money > 0)
            AnalyticsEvents.LogEarnVirtualCurrencyEvent(source, AnalyticsKeywords.SOFT_CURRENCY, money);
        if (coins > 0)
            AnalyticsEvents.LogEarnVirtualCurrencyEvent(source, AnalyticsKeywords.HARD_CURRENCY, coins);
        return (money, coins);
    }

    private void BeginResult()
    {
        (_missionCompletedData, _isPaid, _isDoubled, HasReceivedVoucher) = (new(), false, false, false);
        // Asked here and remembered, because Record later enters the pass into the progress.
        // PaysPrize and AddVoucher depend on this answer.
        LevelManager.Instance.SetFirstComplete(!MissionUtils.IsPassed(Configuration.Journey));
    }

    // All in one frame, so that pay and record reach the disk in one write. No failure keeps the result from the player.
    private void Pass()
    {
        foreach (var step in (Action[])[AddStarsToMission, CountCredits, () => AddCreditsToEconomy(false), AddVoucher, Record, () => ShowResult()])
        {
            // The try is inside the loop, so the steps after a failed one still run with what the
            // result holds by then. If CountCredits fails before it sets the profit, for example,
            // the payment finds zero and pays nothing.
            try
            {
                step();
            }
            catch (Exception failure)
            {
                Log.Error(failure, "MISSIONS: A part of the lesson's result is lost");
            }
        }
    }

    private void AddVoucher()
    {
        // A missing configuration doesn't match the pattern either, so it also ends here without a
        // voucher.
        if (!LevelManager.Instance.IsFirstComplete() || MissionUtils.GetMissionConfigFromCurrentGameState() is not { HasTestDriveCar: true })
            return;

        GameEconomyManager.Instance.AddVoucher();
        HasReceivedVoucher = true;
    }

    /// <summary>
    /// Both get the same number: MathStars goes into the bonus in CountCredits, DisplayStars into
    /// the record.
    /// </summary>
    private void AddStarsToMission() =>
        _missionCompletedData.DisplayStars = _missionCompletedData.MathStars = StarsFor(
            MistakesMade,
            MistakesAllowed,
            MissionsEconomyManager.Instance.GetStarsThresholds()
        );

    private void CountCredits()
    {
        var (level, economy, result) = (LevelManager.Instance, MissionsEconomyManager.Instance, _missionCompletedData);
        // The prize replaces the credits collected so far, and neither star nor weather bonus is
        // added. OnTheWay and DrivingSkill keep their zeros.
        if (PaysPrize)
        {
            result.Profit = result.RouteIncome = MissionCredits = FirstExamMoney;
            result.Coins = FirstExamCoins;
            return;
        }

        // With 900 credits at the start, 1000 now and a star bonus of 1.2, withStars is 1200,
        // OnTheWay 100 and DrivingSkill 200. A weather bonus of 50 makes the profit 1250.
        int withStars = WithStars(MissionCredits, result.MathStars);
        result.RouteIncome = MissionCredits;
        result.OnTheWay = MissionCredits - _startCredits;
        result.DrivingSkill = withStars - MissionCredits;
        result.WeatherBonus = level.IsRaining() && !MissionUtils.IsExam ? economy.GetWeatherBonus() : 0;
        result.Profit = withStars + result.WeatherBonus;
    }

    private void Record()
    {
        var (level, result) = (Configuration, _missionCompletedData);
        int lesson = MissionUtils.GetMissionConfigFromCurrentGameState()!.Id;
        // The progress has to be entered before the saves below, or they would write it without
        // this pass.
        ProgressionMissionManager.Instance.AddMissionInfo(level.VehicleType, level.MapName, new MissionInfo(lesson, result.DisplayStars));
        World.Find<PlayerStatsManager>()?.SetMostEarned(result.Profit);
        _saves.SaveData<ProgressData>();
        _saves.SaveData();
        AnalyticsEventsHandler.LogLevelEndEvent(
            result.DisplayStars.ToString(CultureInfo.InvariantCulture),
            AnalyticsKeywords.Progression.EndType.FINISHED
        );

        // The case with both comes first, as the one for coins alone would match it too. A result
        // without either counts as money.
        var won = result switch
        {
            { Profit: > 0, Coins: > 0 } => CurrencyEffectType.MoneyAndCoin,
            { Coins: > 0 } => CurrencyEffectType.Coins,
            _ => CurrencyEffectType.Money,
        };
        _preferences.Set(TopMasterElement.WonMoneyKey, (int)won);
    }

    /// <returns>False if the level has no place to show it.</returns>
    internal static bool ShowResult()
    {
        // Without a container or a screen this is null, and the caller learns of it by the false
        // returned; MissionCompleteGameState then goes to the garage.
        var screen = LevelManager.Instance.GameplayContainer.Alive?.Object.GetInChildren<IMissionCompleteScreen>();
        screen?.Show();
        return screen is not null;
    }
}
