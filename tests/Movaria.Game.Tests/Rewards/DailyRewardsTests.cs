/*
 * Checks the calendar of daily rewards: one claim a day, in order, with the last day repeating.
 * Start builds a host over the test's save folder, sets the scripted clock and then starts the
 * managers, which the tests reach through their static instances. Time moves only when a test sets
 * or advances the calendar, and a second Start on the same folder plays a restart.
 */
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Rewards.Daily;
using Movaria.Game.Saving;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Rewards;

public sealed class DailyRewardsTests : IDisposable
{
    private static readonly DateTimeOffset Monday = new(2026, 3, 9, 18, 0, 0, TimeSpan.Zero);

    private readonly DirectoryInfo _saves = Directory.CreateTempSubdirectory();

    public void Dispose() => _saves.Delete(recursive: true);

    [Fact]
    public void A_day_pays_once_whatever_is_restarted_imported_or_turned_back()
    {
        string before;
        using (var first = Start(Monday))
        {
            var manager = DailyRewardsManager.Instance;
            before = PersistentDataManager.Instance.GetCloudData();
            int money = GameEconomyManager.Instance.GetMoney();
            Assert.Equal(manager.Days[0], manager.ClaimRewards());
            Assert.Null(manager.ClaimRewards());
            Assert.Equal(money + manager.Days[0].Amount, GameEconomyManager.Instance.GetMoney());
        }

        // Forty hours back is Sunday 02:00, before the claim that was saved, and it must not make
        // a reward due.
        using var second = Start(Monday.AddHours(-40));
        Assert.Null(DailyRewardsManager.Instance.ClaimRewards());
        // Tuesday 17:54 is already another date, yet still null: the wait is a full 24 hours from
        // the claim, not a change of date.
        second.Get<ScriptedCalendar>().Set(Monday.AddHours(23.9));
        Assert.Null(DailyRewardsManager.Instance.ClaimRewards());
        Assert.False(DailyRewardsManager.Instance.ShouldReset());
        // Nine days away bring one reward, not nine, and although a reset is reported the next
        // claim gives Days[1] and doesn't begin again at Days[0].
        second.Get<ScriptedCalendar>().Set(Monday.AddDays(9));
        Assert.True(DailyRewardsManager.Instance.ShouldReset());
        Assert.Equal(DailyRewardsManager.Instance.Days[1], DailyRewardsManager.Instance.ClaimRewards());
        Assert.Null(DailyRewardsManager.Instance.ClaimRewards());

        // A copy from before the first reward has neither its money nor its claim.
        PersistentDataManager.Instance.LoadCloudData(before);
        Assert.Equal(DailyRewardsManager.Instance.Days[0], DailyRewardsManager.Instance.GetActiveRewardData());
    }

    [Fact]
    public void The_last_day_comes_again_and_each_car_exists_and_is_not_for_sale()
    {
        using var game = Start(Monday);
        var manager = DailyRewardsManager.Instance;
        // Runs two claims past the end, where the index stays at Count - 1.
        for (int day = 0; day < manager.Days.Count + 2; day++)
        {
            Assert.Equal(manager.Days[Math.Min(day, manager.Days.Count - 1)], manager.ClaimRewards());
            game.Get<ScriptedCalendar>().Advance(TimeSpan.FromDays(1));
        }

        // The loop's last step has made a reward due, and starting the timer puts it off again. A
        // stopped timer doesn't run out even after an hour, while a started one is done at exactly
        // five minutes.
        manager.StartTimer();
        Assert.Null(manager.ClaimRewards());
        manager.StartTimer(TimeSpan.FromMinutes(5));
        manager.StopTimer();
        game.Get<ScriptedCalendar>().Advance(TimeSpan.FromHours(1));
        Assert.Null(manager.ClaimRewards());
        manager.StartTimer(TimeSpan.FromMinutes(5));
        game.Get<ScriptedCalendar>().Advance(TimeSpan.FromMinutes(5));
        Assert.NotNull(manager.ClaimRewards());

        foreach (var car in manager.Days.Where(day => day.IsCar))
        {
            Assert.True(InventoryManager.Instance.HasCar(car.RewardId));
            Assert.Equal(CurrencyType.DailyRewardCar, GameEconomyManager.Instance.ItemPriceRepo.GetItemPrice(car.RewardId)!.CurrencyType);
        }
    }

    /// <summary>
    /// The clock has to be set before the managers start. The caller disposes the host, which must
    /// happen before the next Start on this folder.
    /// </summary>
    private GameHost Start(DateTimeOffset now)
    {
        var game = GameSetup.Create(new GameOptions { SaveFolder = _saves.FullName });
        game.Get<ScriptedCalendar>().Set(now);
        game.Get<InternetTime>().EnsureAccurateAsync(0);
        GameEconomyManager.InitGO();
        CarsManager.InitGO();
        InventoryManager.InitGO(selectStartingCar: false);
        DailyRewardsManager.InitGO();
        return game;
    }
}
