/*
 * Checks the daily challenges in a running game host: how they are drawn, counted, claimed,
 * renewed at midnight and changed by remote configuration. Most tests open a Day, which builds a
 * host over the test's save folder, sets the scripted calendar and then starts the economy and the
 * challenge manager. Opening a second Day on the same folder after the first is disposed plays a
 * restart, with the saves carrying the state over. Progress comes either from the manager or from
 * messages published to challenges made by Day.Start, and a payment is read from the change in
 * money and coins.
 */
using Movaria.Game.Core;
using Movaria.Game.Economy;
using Movaria.Game.Online;
using Movaria.Game.Rewards.Challenges;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using static Movaria.Game.Rewards.Challenges.DailyChallengeClaimState;

namespace Movaria.Game.Tests.Rewards;

public sealed class DailyChallengesTests : IDisposable
{
    /// <summary>
    /// Ten seconds before midnight UTC, so a short step crosses into 11 March, while six hours
    /// earlier is still the same date and so the same set.
    /// </summary>
    private static readonly DateTimeOffset Evening = new(2026, 3, 10, 23, 59, 50, TimeSpan.Zero);

    /// <summary>
    /// xUnit makes a new instance of the class for each test, so the Days of one test share this
    /// folder and different tests don't.
    /// </summary>
    private readonly DirectoryInfo _saves = Directory.CreateTempSubdirectory();

    public void Dispose() => _saves.Delete(recursive: true);

    [Fact]
    public void A_challenge_and_the_chest_pay_once_whatever_is_pressed_and_restarted()
    {
        using (var day = new Day(_saves, Evening.AddHours(-6)))
        {
            Assert.Equal(4, day.Challenges.CurrentChallenges.Count);
            Assert.Equal(4, day.Challenges.CurrentChallenges.DistinctBy(challenge => challenge.Configuration.ChallengeType).Count());
            var first = day.Challenges.CurrentChallenges[0];
            Assert.False(day.Challenges.ClaimReward(first) || day.Challenges.ClaimDailyChest());

            day.Challenges.CompleteAllChallenges();
            Assert.True(day.Challenges.HasUnclaimedChallenge());
            // ToList makes the claims run here, once each. A lazy query would pay only while it is
            // being compared.
            var claimed = day.Challenges.CurrentChallenges.Select(day.Claim).ToList();
            Assert.Equal(day.Challenges.CurrentChallenges.Select(challenge => challenge.Configuration.RewardAmount), claimed);
            Assert.All(day.Challenges.CurrentChallenges, challenge => Assert.Equal(0, day.Claim(challenge)));
            Assert.True(day.Challenges.ClaimDailyChest());
            Assert.False(day.Challenges.ClaimDailyChest());
            Assert.Equal(20_000, day.Challenges.DailyChestReward);
        }

        // Six hours later on the same date and from the same folder, so the set is read back with
        // its claims instead of being drawn anew.
        using var again = new Day(_saves, Evening);
        Assert.All(again.Challenges.CurrentChallenges, challenge => Assert.Equal((Claimed, 0), (challenge.State, again.Claim(challenge))));
        Assert.Equal((Claimed, false), (again.Challenges.DailyChestState, again.Challenges.ClaimDailyChest()));
    }

    [Fact]
    public void Midnight_brings_one_new_set_and_neither_clock_nor_import_brings_another()
    {
        using var day = new Day(_saves, Evening);
        int sets = 0;
        day.Challenges.ChallengesChanged += () => sets++;
        day.Challenges.CompleteAllChallenges();
        day.Challenges.ClaimDailyChest();
        string evening = day.Saves.GetCloudData();

        // Thirty seconds from 23:59:50 end at 00:00:20 on 11 March.
        day.Host.StepFor(30);
        Assert.Equal((1, Evening.Date.AddDays(1), InProgress), (sets, day.Challenges.CreateDate, day.Challenges.DailyChestState));
        Assert.All(day.Challenges.CurrentChallenges, challenge => Assert.NotEqual(Claimed, challenge.State));

        day.Challenges.CompleteAllChallenges();
        // Claiming just the second challenge leaves a pattern that shows after the import whether
        // this very progress has come back.
        day.Challenges.ClaimReward(day.Challenges.CurrentChallenges[1]);
        string morning = day.Saves.GetCloudData();
        // Counted from Evening, these are 9 March 17:59, 11 March 19:59 and 10 March 03:59. None
        // lies past the date of the set already drawn, so neither going back nor coming forward
        // again may raise ChallengesChanged.
        foreach (int hours in (int[])[-30, 20, -20])
        {
            day.Host.Get<ScriptedCalendar>().Set(Evening.AddHours(hours));
            day.Host.StepFor(3);
        }

        Assert.Equal(1, sets);
        day.Saves.LoadCloudData(morning);
        Assert.Equal([Ready, Claimed, Ready, Ready], day.Challenges.CurrentChallenges.Select(challenge => challenge.State));

        // Yesterday's copy is from before the midnight, so today's set is due in it.
        day.Saves.LoadCloudData(evening);
        // The calendar was last set to the early hours of 10 March, so the expected 11 March
        // follows from the day already reached and not from the clock's present reading.
        Assert.Equal(Evening.Date.AddDays(1), day.Challenges.CreateDate);
        Assert.DoesNotContain(day.Challenges.CurrentChallenges, challenge => challenge.State == Claimed);
    }

    [Fact]
    public void Each_kind_counts_what_it_names()
    {
        using var day = new Day(_saves, Evening.AddHours(-6));
        var messenger = day.Host.Get<Messenger>();
        var (drive, paint, lessons, races, parts, drag) = (
            day.Start(DailyChallengeType.DriveDistance, 3),
            day.Start(DailyChallengeType.ChangeCarColor, 2),
            day.Start(DailyChallengeType.CompleteMissions, 3),
            day.Start(DailyChallengeType.CompleteRaceTracks, 3),
            day.Start(DailyChallengeType.CustomizeCar, 3, "RimAnchor"),
            day.Start(DailyChallengeType.WinDragRace, 3)
        );

        // Each message of 1000 counts as one, so four would make 4. The target of 3 caps the value
        // and turns the state to Ready.
        for (int kilometre = 0; kilometre < 4; kilometre++)
            messenger.Publish(Topics.Car.DISTANCE_DRIVEN_CHANGED, 1000);
        messenger.Publish(Topics.Customization.CAR_COLOR_CHANGED);
        // The two mission messages differ only in their flag, and just one of them counts. In the
        // same way the roof part misses the challenge bound to RimAnchor, and a drag race without
        // Won adds nothing.
        messenger.Publish(Topics.Mission.MISSION_COMPLETED, (Guid.Empty, true));
        messenger.Publish(Topics.Mission.MISSION_COMPLETED, (Guid.Empty, false));
        messenger.Publish(Topics.Racing.RACE_COMPLETED);
        messenger.Publish(Topics.Customization.CAR_PART_BOUGHT, ("RimAnchor", "rim"));
        messenger.Publish(Topics.Customization.CAR_PART_BOUGHT, ("RoofAnchor", "roof"));
        messenger.Publish(Topics.DragRace.DRAG_RACE_DONE, new DragRaceResults { Won = true });
        messenger.Publish(Topics.DragRace.DRAG_RACE_DONE, new DragRaceResults());

        Assert.Equal((3, Ready), (drive.CurrentValue, drive.State));
        Assert.Equal([1, 1, 1, 1, 1], new[] { paint, lessons, races, parts, drag }.Select(challenge => challenge.CurrentValue));

        var minutes = day.Start(DailyChallengeType.PlayTime, 3);
        // 1220 frames of 0.1 seconds make 122 seconds, which count as 2 whole minutes. The 20
        // spare frames keep float rounding from leaving the second minute short. OnUpdate is
        // called by hand because the manager doesn't hold this challenge.
        for (int frame = 0; frame < 1220; frame++)
        {
            day.Host.Step(0.1f);
            minutes.OnUpdate();
        }

        Assert.Equal(2, minutes.CurrentValue);
    }

    [Fact]
    public void Only_what_can_be_done_is_drawn_and_what_is_lacking_is_left_out()
    {
        var random = new Random(1);
        // Only the last entry can be drawn. The others fail by a target of 0, a weight of 0, the
        // type None or a bare number as their type.
        DailyChallengeConfiguration[] tier =
        [
            Task(DailyChallengeType.PlayTime, target: 0),
            Task(DailyChallengeType.EarnMoney, weight: 0),
            Task(DailyChallengeType.None),
            Task((DailyChallengeType)11),
            Task(DailyChallengeType.DriveDistance),
        ];

        Assert.All(Enumerable.Range(0, 50), _ =>
            Assert.Same(tier[4], DailyChallengesCollection.GetRandomChallenge(tier, new HashSet<DailyChallengeType>(), random))
        );
        // The set names the types that are already taken, so nothing is left to draw and the
        // answer is null.
        Assert.Null(DailyChallengesCollection.GetRandomChallenge(tier, new HashSet<DailyChallengeType> { DailyChallengeType.DriveDistance }, random));

        var collection = new DailyChallengesCollection(
            [
                [tier[4]],
            ],
            5
        );
        // Overrides find their challenge by Id, which Task takes from the type's name. Negative
        // numbers become 0, here -1 for the chest and -3 for the target, and "gone" matches
        // nothing and so is missing from the exported configuration. The values are written into
        // tier[4] itself.
        collection.ApplyRemoteConfig(
            new()
            {
                Enabled = true,
                ChestReward = -1,
                ChallengesOverrides = [new("DriveDistance", -3, 7, CurrencyType.Hard, 2), new("gone", 1, 1, 0, 1)],
            }
        );
        Assert.Equal((true, 0, 0, 7, 2), (collection.Enabled, collection.ChestReward, tier[4].Target, tier[4].RewardAmount, tier[4].Weight));
        Assert.Equal([new DailyChallengeRemoteConfig("DriveDistance", 0, 7, CurrencyType.Hard, 2)], collection.ToRemoteConfig().ChallengesOverrides!);
    }

    [Fact]
    public void A_target_that_was_lowered_overnight_is_reached_and_opens_no_chest()
    {
        string easier;
        float half;
        using (var day = new Day(_saves, Evening.AddHours(-6)))
        {
            var first = day.Challenges.CurrentChallenges[0];
            (easier, half) = (first.Configuration.Id, (float)first.Configuration.Target / 2);
            // The same float is saved as progress and later given as the new target, so both are
            // exactly equal: a target of 10 would be left at 5 and reopened as 5 of 5.
            first.CurrentValue = half;
        }

        using var again = new Day(_saves, Evening, new DailyChallengeRemoteConfig(easier, half, 500, CurrencyType.Soft, 1));
        Assert.Equal([Ready, InProgress, InProgress, InProgress], again.Challenges.CurrentChallenges.Select(challenge => challenge.State));
        Assert.Equal(InProgress, again.Challenges.DailyChestState);
    }

    private static DailyChallengeConfiguration Task(DailyChallengeType type, double target = 1, double weight = 1, string? anchor = null) =>
        new()
        {
            Id = $"{type}",
            ChallengeType = type,
            Text = "",
            Target = target,
            Weight = weight,
            AnchorId = anchor,
        };

    private sealed class Day : IDisposable
    {
        /// <summary>
        /// The clock is set and the overrides are applied before the manager starts, so it loads or
        /// draws its set with both in place.
        /// </summary>
        public Day(DirectoryInfo saves, DateTimeOffset now, params DailyChallengeRemoteConfig[] changes)
        {
            Host = GameSetup.Create(new GameOptions { SaveFolder = saves.FullName });
            Host.Get<ScriptedCalendar>().Set(now);
            Host.Get<InternetTime>().EnsureAccurateAsync(0);
            Host.Get<DailyChallengesCollection>().ApplyRemoteConfig(new() { Enabled = true, ChallengesOverrides = [.. changes] });
            Economy = GameEconomyManager.InitGO();
            Challenges = DailyChallengesManager.InitGO();
        }

        public GameHost Host { get; }

        public DailyChallengesManager Challenges { get; }

        public PersistentDataManager Saves => PersistentDataManager.Instance;

        private GameEconomyManager Economy { get; }

        /// <summary>Answers what has been paid, in money or coins.</summary>
        public int Claim(IDailyChallenge challenge)
        {
            // Adding both currencies lets a test compare with RewardAmount without asking which
            // one is paid. A refused claim comes out as 0.
            int before = Economy.GetMoney() + Economy.GetCoins();
            Challenges.ClaimReward(challenge);
            return Economy.GetMoney() + Economy.GetCoins() - before;
        }

        /// <summary>
        /// Makes a challenge outside the manager's set, from 0 and in progress, so that a test
        /// picks its type, target and anchor.
        /// </summary>
        public IDailyChallenge Start(DailyChallengeType type, double target, string? anchor = null)
        {
            var challenge = DailyChallengesFactory.CreateDailyChallenge(Task(type, target, anchor: anchor), 0, InProgress);
            challenge.OnStart();
            return challenge;
        }

        public void Dispose() => Host.Dispose();
    }
}
