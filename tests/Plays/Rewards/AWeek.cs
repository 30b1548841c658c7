/*
 * Plays Monday and lists the days that follow. Run makes the challenges easy, passes a lesson and
 * drives until all four are done, then collects the rewards and answers the popups of the menu.
 * The later days find what Monday has saved, so their order in NextDays matters. The small helpers
 * at the end read the challenges and achievements of the present world and are shared by the other
 * days.
 */
using Movaria.Game.Economy;
using Movaria.Game.FreeRide;
using Movaria.Game.Lessons;
using Movaria.Game.Online;
using Movaria.Game.Progress.Achievements;
using Movaria.Game.Rewards.Challenges;
using Movaria.Game.Startup;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Rewards;

/// <summary>
/// The days of a player who comes back, each with a start of its own. The challenges ask for less than usual, so that a
/// lesson and a short drive do them all. What needs no long drive is also played alone, in CI.
/// </summary>
internal sealed partial class AWeek : Play
{
    /// <summary>
    /// CollectAll counts on these amounts: 500, 1000 and 2000 make 3500 in money, and lessons-4
    /// gives 4 coins. A change to a reward must be made there too, and for drive-3 also in
    /// DriveIntoTheNextDay.
    /// </summary>
    private static readonly DailyChallengesRemoteConfig EasyDays = new()
    {
        Enabled = true,
        ChestReward = 20_000,
        ChallengesOverrides =
        [
            new("drive-3", Target: 1, RewardAmount: 500, CurrencyType.Soft, Weight: 1),
            new("earn-2000", 300, 1000, CurrencyType.Soft, 1),
            new("washington-2", 1, 2000, CurrencyType.Soft, 1),
            new("lessons-4", 1, 4, CurrencyType.Hard, 1),
        ],
    };

    public override float TimeLimit => 3600;

    public override bool RunsInCi => false;

    /// <summary>
    /// Wednesday is left out on purpose, so that Thursday can show that a missed day costs nothing.
    /// </summary>
    public override IReadOnlyList<Func<Player, Task>> NextDays => [Tuesday, Thursday, Friday, Saturday, Sunday, NextMonday];

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        // Comes after the garage has opened, because the manager must be in the world, and before
        // the lesson, because the reset would wipe out its progress.
        MakeDaysEasy(player);
        await player.Wait(1);
        await player.Picture("monday-menu");
        await WatchCommercials(player);
        await player.Click("Challenges");
        await player.Wait(1);
        await player.Picture("monday-challenges");

        await player.Open<LessonOpening>();
        await player.GetReadyForLesson();
        await player.DriveLesson();
        await player.Wait(2);
        await player.Picture("lesson-passed");
        await player.UntilFocusOn("NoDouble");
        // The focus is on NoDouble, so Enter declines the commercial and goes on to the result.
        await player.Press(Key.Enter);
        await player.UntilFocusOn("NextMission");
        await player.Wait(1);
        await player.Picture("first-notice");
        player.Check("the lesson counts for three challenges", Challenges(player).CurrentChallenges.Count(IsReady) == 3);
        player.Check("and for the achievements", Progress(player, AchievementsId.Complete_5_Missions) == 1);

        await player.Open<FreeRideOpening>();
        await player.GetReadyToDrive();
        // The drive ends as soon as the challenges are ready, or after 240 at the latest. The
        // check below is needed because the drive may also have ended by running out of time.
        await player.Tour(4000).Drive(240, until: () => Challenges(player).CurrentChallenges.All(IsReady));
        player.Check("driving has done the last one", Challenges(player).CurrentChallenges.All(IsReady));
        await player.Wait(0.7f);
        await player.Picture("notice-on-the-road");
        player.Check("the drive counts as a way", Progress(player, AchievementsId.Drive_100) > 0.9);

        await player.Open<GarageOpening>();
        await player.Wait(1);
        await player.Picture("something-to-collect");
        await CollectAll(player);
        await player.Press(Key.Escape);
        await player.Wait(1);
        await Answer(
            player,
            ("WHATS_NEW_DAYS_NOTE", Key.Enter),
            ("WHATS_NEW_CHALLENGES_NOTE", Key.Enter),
            ("WHATS_NEW_SHOP_NOTE", Key.Enter),
            ("DAILY_REWARD_READY", Key.Enter),
            ("OFFER_GIFT_MESSAGE", Key.Escape)
        );
        // After one claim the index points to the second day, which is not due before tomorrow.
        player.Check("the first day is claimed", Calendar(player) is { CurrentActiveRewardIndex: 1, DailyRewardReady: false });
    }

    private static DailyChallengesManager Challenges(Player player) => player.Game.World.Find<DailyChallengesManager>()!;

    /// <summary>
    /// Ready means done but not yet collected, so a challenge whose reward has been claimed no
    /// longer counts.
    /// </summary>
    private static bool IsReady(IDailyChallenge challenge) => challenge.State == DailyChallengeClaimState.Ready;

    /// <summary>
    /// Throws if today's challenges include none for distance, so call it only after MakeDaysEasy
    /// has put drive-3 among them.
    /// </summary>
    private static double Distance(Player player) =>
        Challenges(player)
            .CurrentChallenges.First(challenge => challenge.Configuration.ChallengeType == DailyChallengeType.DriveDistance)
            .CurrentValue;

    private static double Progress(Player player, AchievementsId id) => player.Game.World.Find<AchievementsManager>()!.Find(id)!.Progress;

    private static void MakeDaysEasy(Player player)
    {
        var collection = player.Game.Get<DailyChallengesCollection>();
        string[] wanted = [.. EasyDays.ChallengesOverrides!.Select(change => change.ChallengeId!)];
        // The other challenges keep their settings but get weight 0, so that just the four wanted
        // ones come up. Applying this twice gives the same result, as they are told apart by id
        // alone.
        var others = collection.ToRemoteConfig().ChallengesOverrides!.Where(change => !wanted.Contains(change.ChallengeId));
        collection.ApplyRemoteConfig(
            new DailyChallengesRemoteConfig
            {
                Enabled = true,
                ChestReward = EasyDays.ChestReward,
                ChallengesOverrides = [.. EasyDays.ChallengesOverrides!, .. others.Select(change => change with { Weight = 0 })],
            }
        );
        // The new settings do not touch challenges that were drawn before, so today's are drawn
        // again.
        Challenges(player).ResetChallenges();
    }

    private static async Task CollectAll(Player player)
    {
        var economy = player.Game.World.Find<GameEconomyManager>()!;
        var (money, coins) = (economy.GetMoney(), economy.GetCoins());
        await player.Click("Challenges");
        foreach (var challenge in Challenges(player).CurrentChallenges)
        {
            await player.Click($"Claim {challenge.Configuration.Id}");
            // The click has already paid, so a direct second claim has to be refused.
            player.Check("nothing is left to collect there", !Challenges(player).ClaimReward(challenge));
        }

        player.Check("each reward is paid once", (economy.GetMoney(), economy.GetCoins()) == (money + 3500, coins + 4));
        await player.Picture("money-flies");
        await player.Click("Chest");
        await player.Wait(1);
        // CloseTreasure is clicked afterwards, so Escape must not close the treasure at this
        // point.
        await player.Press(Key.Escape);
        await player.Picture("treasure");
        await player.Wait(2.5f);
        await player.Click("CloseTreasure");
        await player.Wait(2.5f);
        // Counted from before the first claim: 3500 from the challenges and 20,000 from the chest
        // make 23,500.
        player.Check("and so is the chest", economy.GetMoney() == money + 3500 + 20_000);
        await player.Picture("all-collected");
    }
}
