/*
 * Walks through the screens around rewards and hands each to the look callback under a name. It
 * starts on the main menu and returns there after every part, waiting for the panel to move away
 * before the next click. Managers are called directly to bring about states that would otherwise
 * take driving or days, and always before the screen that shows them is opened.
 */
using Movaria.Game.Menus.News;
using Movaria.Game.Online;
using Movaria.Game.Progress;
using Movaria.Game.Progress.Achievements;
using Movaria.Game.Rewards.Challenges;
using Movaria.Game.Rewards.Daily;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Rewards;

internal sealed class RewardsVisit : ScreenVisit
{
    public override async Task Walk(Player player, Func<string, Task> look)
    {
        var challenges = player.Game.World.Find<DailyChallengesManager>()!;
        // Starts from challenges with nothing done, whatever was played before, so that the first
        // look differs from the one after CompleteAllChallenges.
        challenges.ResetChallenges();
        await player.Click("Challenges");
        await look("challenges");
        challenges.CompleteAllChallenges();
        await look("challenges-done");
        // The rewards are claimed before the chest is opened, and the waits let what flies across
        // the screen settle before the next look.
        foreach (var challenge in challenges.CurrentChallenges)
            await player.Click($"Claim {challenge.Configuration.Id}");
        await player.Wait(2);
        await player.Click("Chest");
        await player.Wait(3);
        await look("treasure");
        await player.Click("CloseTreasure");
        await player.Wait(2);
        await look("challenges-claimed");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);

        // Makes the first reward due again, or ClaimDailyReward might be disabled and the click
        // would have nothing to claim.
        player.Game.World.Find<DailyRewardsManager>()!.ResetRewards();
        await player.Click("DailyRewards");
        await look("daily-rewards");
        await player.Click("ClaimDailyReward");
        await player.Wait(2);
        await look("daily-reward-claimed");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);

        await player.Click("Shop");
        await look("shop-offers");
        foreach (string tab in (string[])["ShopMoney", "ShopCoins", "ShopPacks", "ShopFree"])
        {
            await player.Click(tab);
            await look(tab);
        }

        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);

        // Gives the profile a driven distance and a track score to show, and sets off the notice
        // that is looked at first.
        player.Game.World.Find<AchievementsManager>()!.DistanceDriven(120);
        LeaderboardManager.Instance.UpdateRacetrackScore(71_230, LeaderboardId.RaceTrack_02);
        await player.Click("TopProfile");
        await look("notice");
        await player.Click("Achievements");
        foreach (string tab in (string[])["AchievementsDriving", "AchievementsCars", "AchievementsPeople", "Milestones"])
        {
            await player.Click(tab);
            await look(tab);
        }

        // Setting the focus on this record brings it into view without pressing keys all the way
        // down to it.
        player.Game.Get<UiRoot>().Focus.Set(player.Find("DistanceDriven")!);
        await look("records");
        await player.Click("AchievementsDriving");
        // Two steps back are needed, from the achievements to the profile and from there to the
        // menu.
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);

        // The addresses are put in before the panel opens, so that its look does not depend on the
        // remote configuration.
        var links = player.Game.Get<RemoteLinks>();
        (links.StoreUrl, links.MoreGames) = ("https://example.org/shop", "https://example.org/games");
        player.Game.World.Find<SocialMediaLinksPanel>()!.Open();
        await look("links");
        await player.Click("CloseLinks");
        await player.Wait(Tempo.Panel.Seconds);
    }
}
