/*
 * Collects each kind of payment in a real game host, disturbs the game, and collects again to see
 * that nothing is paid twice or lost. Player wraps one host with its own save folder and scripted
 * clock; its CollectAll performs the paying deeds and answers how much each one added to Wealth.
 * The tests cover restarts, cloud copies, time zones and wrong clocks by comparing two such
 * answers. Another test uses the same Player to measure that counting a drive allocates no memory.
 */
using Movaria.Game.Ads;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Online;
using Movaria.Game.Progress.Achievements;
using Movaria.Game.Progress.Goals;
using Movaria.Game.Rewards.Challenges;
using Movaria.Game.Rewards.Daily;
using Movaria.Game.Rewards.Deeds;
using Movaria.Game.Saving;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Rewards;

/// <summary>Everything that pays, each against everything that may happen around a payment.</summary>
public sealed class PaidOnceTests : IDisposable
{
    /// <summary>The same day nearly everywhere.</summary>
    private static readonly DateTimeOffset Morning = new(2026, 3, 10, 9, 0, 0, TimeSpan.Zero);

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("movaria-paid-");

    public void Dispose() => _folder.Delete(recursive: true);

    /// <summary>
    /// isUndone tells whether the trouble takes the first payments away. If so, the second round
    /// has to pay the same amounts again; if not, it has to pay 0 everywhere. The final wealth is
    /// the same in both cases: the start plus one round.
    /// </summary>
    [Theory]
    [InlineData("pressed again", false)]
    [InlineData("killed before the write", true)]
    [InlineData("killed after the write", false)]
    [InlineData("a cloud copy from before", true)]
    [InlineData("a cloud copy from after", false)]
    [InlineData("a cloud copy on another machine", false)]
    [InlineData("a journey around the world", false)]
    [InlineData("a clock set back", false)]
    public void Nothing_pays_twice_and_nothing_is_lost(string trouble, bool isUndone)
    {
        var player = new Player(_folder.CreateSubdirectory("first"));
        int wealth = player.Wealth;
        string before = player.Saves.GetCloudData();
        var paid = player.CollectAll();
        // A payer that gave nothing in the first round would make the later comparison
        // meaningless.
        Assert.DoesNotContain(0, paid.Values);

        // "pressed again" has no case of its own, since the second CollectAll below is the whole
        // trouble.
        switch (trouble)
        {
            case "killed before the write":
                // No step has run since the payments, so the files still hold the state from
                // before them. The next case differs by a single Step, which is what writes them.
                player = player.KillAndRestart(_folder.CreateSubdirectory("second"));
                break;
            case "killed after the write":
                player.Game.Step();
                player = player.KillAndRestart(_folder.CreateSubdirectory("second"));
                break;
            case "a cloud copy from before":
                player.Saves.LoadCloudData(before);
                break;
            case "a cloud copy from after":
                player.Saves.LoadCloudData(player.Saves.GetCloudData());
                break;
            case "a cloud copy on another machine":
                string copy = player.Saves.GetCloudData();
                player.Dispose();
                player = new Player(_folder.CreateSubdirectory("second"));
                // The second machine earns a full round of its own before the import. The copy
                // must replace it and not add to it, or the wealth at the end would be one round
                // too high.
                player.CollectAll();
                player.Saves.LoadCloudData(copy);
                break;
            case "a journey around the world":
                // At 09:00 UTC on 10 March it is 23:00 on the same date at +14 hours, but 21:00 on
                // 9 March at -12. The local date therefore goes back a day, and the steps give the
                // managers time to notice.
                player.Calendar.Zone = TimeZoneInfo.CreateCustomTimeZone("east", TimeSpan.FromHours(14), null, null);
                player.Game.StepFor(2);
                player.Calendar.Zone = TimeZoneInfo.CreateCustomTimeZone("west", TimeSpan.FromHours(-12), null, null);
                player.Game.StepFor(2);
                break;
            case "a clock set back":
                player.Calendar.Advance(TimeSpan.FromDays(-3));
                player.Game.StepFor(2);
                break;
        }

        var again = player.CollectAll();
        Assert.Equal(isUndone ? paid : paid.ToDictionary(payer => payer.Key, _ => 0), again);
        Assert.Equal(wealth + paid.Values.Sum(), player.Wealth);
        // Disposed by hand because the switch may assign another player, which a using variable
        // doesn't allow.
        player.Dispose();
    }

    [Fact]
    public void A_clock_set_forward_brings_one_day_and_the_next_only_when_real_time_has_caught_up()
    {
        // In alphabetical order, because CollectAfter sorts the names it returns. The payers
        // missing here pay once for good.
        string[] daily = ["calendar", "challenges", "chest", "commercial", "objectives"];
        using var player = new Player(_folder);
        player.CollectAll();
        Assert.Equal(daily, CollectAfter(days: 1));
        Assert.Empty(CollectAfter(days: -1));
        // The same evening once more: what it has brought, it doesn't bring again.
        Assert.Empty(CollectAfter(days: 0.9));
        Assert.Empty(CollectAfter(days: -0.8));
        // Measured from the start, the clock has stood at 1, 0, 0.9 and 0.1 days and now reaches
        // 2.05. That is more than a full day after the claims made at 1, so one new round is due.
        Assert.Equal(daily, CollectAfter(days: 1.95));

        IEnumerable<string> CollectAfter(double days)
        {
            player.Calendar.Advance(TimeSpan.FromDays(days));
            player.Game.StepFor(2);
            return player.CollectAll().Where(payer => payer.Value > 0).Select(payer => payer.Key).Order();
        }
    }

    [Fact]
    public void Counting_a_drive_leaves_no_garbage()
    {
        using var player = new Player(_folder);
        var collection = player.Game.Get<DailyChallengesCollection>();
        // Leaves a weight only to challenges whose id begins with "drive", so the reset below can
        // draw nothing else. The target of 1000 is far more than the test drives, so the challenge
        // stays in progress while it is measured.
        var drives = collection
            .ToRemoteConfig()
            .ChallengesOverrides!.Select(change =>
                change with
                {
                    Target = 1000,
                    Weight = change.ChallengeId!.StartsWith("drive", StringComparison.Ordinal) ? 1 : 0,
                }
            );
        collection.ApplyRemoteConfig(new() { Enabled = true, ChallengesOverrides = [.. drives] });
        DailyChallengesManager.Instance.ResetChallenges();
        player.Game.StepFor(2);

        // The first 300 frames let one-time allocations happen before the count begins.
        Drive(frames: 300);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Drive(frames: 600);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // 300 and 600 frames of 1 make 900, counted in thousands as 0.9. The tolerance takes up
        // the rounding of many small additions.
        Assert.Equal(0.9, Assert.Single(DailyChallengesManager.Instance.CurrentChallenges).CurrentValue, 0.001);

        void Drive(int frames)
        {
            for (int frame = 0; frame < frames; frame++)
            {
                player.Game.Get<Messenger>().Publish(Topics.Car.DISTANCE_DRIVEN_CHANGED, 1f);
                player.Game.Step();
            }
        }
    }

    [Fact]
    public void Another_machines_wrong_clock_keeps_nothing_away_for_longer_than_a_day()
    {
        string copy;
        // The copy carries claims dated three years ahead of the machine that loads it.
        using (var player = new Player(_folder.CreateSubdirectory("wrong"), Morning.AddYears(3)))
        {
            player.CollectAll();
            copy = player.Saves.GetCloudData();
        }

        using var here = new Player(_folder.CreateSubdirectory("right"));
        here.Saves.LoadCloudData(copy);
        // Right after the import nothing is due, but a little more than one day later five payers
        // give again, instead of waiting for three years to pass.
        Assert.Equal(0, here.CollectAll().Values.Sum());
        here.Calendar.Advance(TimeSpan.FromDays(1.01));
        here.Game.StepFor(2);
        Assert.Equal(5, here.CollectAll().Values.Count(paid => paid > 0));
    }

    private sealed class Player : IDisposable
    {
        private readonly string _folder;

        /// <summary>
        /// The clock is set before the managers start, so they begin at the wanted time. The
        /// closing Step writes a first save, which KillAndRestart can copy even if no other step
        /// follows.
        /// </summary>
        public Player(DirectoryInfo folder, DateTimeOffset? now = null)
        {
            _folder = folder.FullName;
            Game = GameSetup.Create(new GameOptions { SaveFolder = _folder });
            Calendar.Set(now ?? Morning);
            Game.Get<InternetTime>().EnsureAccurateAsync(0);
            Game.Get<DailyChallengesCollection>().ApplyRemoteConfig(new DailyChallengesRemoteConfig { Enabled = true });
            GameEconomyManager.InitGO();
            MilestonesManager.InitGO();
            DailyObjectivesManager.InitGO();
            CarsManager.InitGO();
            InventoryManager.InitGO(selectStartingCar: false);
            AdsManager.InitGO();
            DailyChallengesManager.InitGO();
            DailyRewardsManager.InitGO();
            AchievementsManager.InitGO();
            Game.World.Create("Deeds").Add(new GoalDeeds());
            Game.Step();
        }

        public GameHost Game { get; }

        public ScriptedCalendar Calendar => Game.Get<ScriptedCalendar>();

        public PersistentDataManager Saves => Game.Get<PersistentDataManager>();

        /// <summary>
        /// One plain sum, so that a payment of any of these kinds shows in the same number.
        /// </summary>
        public int Wealth =>
            GameEconomyManager.Instance.GetMoney()
            + GameEconomyManager.Instance.GetCoins()
            + InventoryManager.Instance.GetOwnedCars().Count
            + Saves.GetData<AchievementData>().Achievements.Values.Count(achievement => achievement.AchievementGranted);

        /// <summary>Does all that pays, and presses each button twice. A car and an achievement are worth one each.</summary>
        public Dictionary<string, int> CollectAll()
        {
            var challenges = DailyChallengesManager.Instance;
            var (milestones, objectives) = (MilestonesManager.Instance, DailyObjectivesManager.Instance);
            var (economy, achievements) = (GameEconomyManager.Instance, AchievementsManager.Instance);
            challenges.CompleteAllChallenges();
            // The entries run in the order written, so the challenges are claimed before the chest
            // is tried. Anything else that a deed sets off, such as an achievement for a new car,
            // counts towards the entry that was running.
            return new()
            {
                ["challenges"] = Earn(() => challenges.CurrentChallenges.ToList().ForEach(challenge => challenges.ClaimReward(challenge))),
                ["chest"] = Earn(() => challenges.ClaimDailyChest()),
                ["calendar"] = Earn(() => DailyRewardsManager.Instance.ClaimRewards()),
                ["commercial"] = Earn(() => AdsManager.Instance.PayForCommercial(CurrencyType.Soft, 300)),
                ["hatchback"] = Earn(UnlockHatchback),
                ["gift"] = Earn(() => economy.AddMoney(economy.TakeGift("gift") ? 1000 : 0)),
                ["milestone"] = Earn(() => Until(() => milestones.GetMilestones()["complete_20_levels"].IsCompleted, milestones.OnLevelCompleted)),
                ["objectives"] = Earn(() =>
                {
                    foreach (var (id, objective) in objectives.GetDailyObjectives().DailyObjectives)
                        Until(() => objective.IsCompleted, () => objectives.IncrementDailyObjective(id));
                }),
                ["achievement"] = Earn(() =>
                    Until(
                        () => achievements.Find(AchievementsId.Complete_5_Missions)!.AchievementGranted,
                        () => achievements.CompleteMissions(1, inRain: false, atNight: false, inManual: false)
                    )
                ),
            };

            // Answers what both presses brought together, whatever the action itself returns.
            int Earn(Action press)
            {
                int before = Wealth;
                press();
                press();
                return Wealth - before;
            }

            // Does nothing if the goal is already reached, which is why a second press adds no
            // deeds. The deed must bring the goal nearer, or the loop doesn't end.
            static void Until(Func<bool> isDone, Action deed)
            {
                while (!isDone())
                    deed();
            }
        }

        /// <summary>As the garage does after a commercial.</summary>
        private void UnlockHatchback()
        {
            // Takes the first hatchback that isn't the starter car, so the choice is the same in
            // each round, and First throws if there is none. Ownership is asked anew on each
            // press, so once the car is handed over the policy can refuse.
            var (catalogue, inventory) = (Game.Get<CarsDatabase>(), InventoryManager.Instance);
            string car = catalogue
                .GetCarEntriesSingleplayer()
                .Select(entry => entry.CarRepo)
                .First(car => car.GetCarCategory() == CarCategory.Hatchback && car.GetCarId() != catalogue.StarterCar)
                .GetCarId();
            if (HatchbackRewardAdUnlockPolicy.ShouldUseRewardedUnlock(true, true, inventory.OwnsHatchback(), inventory.HasCar(car), false))
                CarPurchase.HandOver(car, car);
        }

        /// <summary>Whatever has reached the disk by now is all that the next start finds.</summary>
        public Player KillAndRestart(DirectoryInfo copy)
        {
            // Copied before Dispose, so whatever the closing game may still write stays behind in
            // the old folder. The target must not hold these files yet, because File.Copy doesn't
            // overwrite.
            foreach (string file in Directory.GetFiles(_folder, "*.json"))
                File.Copy(file, Path.Combine(copy.FullName, Path.GetFileName(file)));
            Dispose();
            return new Player(copy);
        }

        public void Dispose() => Game.Dispose();
    }
}
