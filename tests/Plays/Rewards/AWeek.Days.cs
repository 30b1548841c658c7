/*
 * Plays the days after Monday, each of which opens the garage afresh and builds on what earlier
 * days have saved. A day that needs other remote settings calls Configure first, then opens the
 * game and lets Answer go through the expected popups in order. Commercials on the road, midnight
 * during a drive and links have methods of their own. NewsOnTheRoad plays the two road parts
 * without the rest of the week.
 */
using System.Text;
using System.Text.Json;
using Movaria.Game.Ads;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.FreeRide;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Online;
using Movaria.Game.Progress.Achievements;
using Movaria.Game.Rewards.Challenges;
using Movaria.Game.Rewards.Daily;
using Movaria.Game.Rewards.Statistics;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Rewards;

// From the second day on.
internal sealed partial class AWeek
{
    /// <summary>
    /// The short delay brings the commercial within the 40 seconds that MeetCommercialOnTheRoad
    /// waits for its announcement.
    /// </summary>
    internal const string CommercialsOnTheRoad = """
        { "ads_keys_json": { "InterstitialAdUnitId": "between-drives" }, "free_ride_interstitial_delay": 8 }
        """;

    /// <summary>
    /// FollowLinks finds its buttons by these values: the name gives "Link Our videos" and the id
    /// gives "Follow videos". Change them together.
    /// </summary>
    private const string News = """
        {
          "new_update_available_json": { "Check_version": true, "Latest_version": 434, "StoreUrl": "https://example.org/shop" },
          "links_json": { "Pages": [{ "Id": "videos", "Name": "Our videos", "Url": "https://example.org/videos" }] }
        }
        """;

    /// <summary>It ends in the middle of a drive.</summary>
    internal static async Task DriveIntoTheNextDay(Player player)
    {
        // This needs a challenges manager already in the world, so something must have been opened
        // before. The 500 claimed at the end is the reward that EasyDays sets for drive-3.
        MakeDaysEasy(player);
        await player.Open<FreeRideOpening>();
        await player.GetReadyToDrive();
        // Puts the clock at 23:59:40 UTC. The first drive of 15 seconds stops short of midnight
        // and the next 10 pass it, so the date and distance read between them belong to the old
        // day.
        player.Calendar.Set(player.Calendar.GetUtcNow().Date.AddDays(1).AddSeconds(-20));
        var drive = player.Tour(1200);
        await drive.Drive(15);
        double before = Distance(player);
        var today = Challenges(player).CreateDate;
        await drive.Drive(10);
        player.Check("midnight brings other challenges", Challenges(player).CreateDate == today.AddDays(1));
        // The lower bound proves that some way had been counted before midnight; otherwise a
        // distance that stayed near zero could look like a new beginning.
        player.Check("and the way begins anew", before > 0.03 && Distance(player) < before);
        await player.Press(Key.Escape);
        await player.Wait(1);
        player.CheckTexts("the pause");
        await player.Picture("pause-after-midnight");
        Challenges(player).CompleteAllChallenges();
        await player.Wait(0.5f);
        await player.Picture("pause-with-rewards");
        int money = GameEconomyManager.Instance.GetMoney();
        await player.Click("Claim drive-3");
        await player.Wait(0.5f);
        await player.Picture("reward-collected-in-pause");
        player.Check("a reward can be collected in the pause", GameEconomyManager.Instance.GetMoney() == money + 500);
    }

    /// <summary>A drive that brings a commercial of which the player is told before.</summary>
    internal static async Task MeetCommercialOnTheRoad(Player player)
    {
        await player.Open<FreeRideOpening>();
        await player.GetReadyToDrive();
        // The label must match the translated text for 3 seconds exactly, and later the one for 1
        // second, so the count is seen to go down.
        await player.Until("a commercial is announced", () => player.Shown().OfType<Label>().Any(label => label.Text == Announcement(player, 3)), 40);
        await player.Picture("announced");
        await player.Until("it counts down", () => player.Shown().OfType<Label>().Any(label => label.Text == Announcement(player, 1)));
        int money = GameEconomyManager.Instance.GetMoney();
        await player.Until("then it comes", () => player.Sees("AdvertisedCar"));
        await player.Wait(1);
        await player.Picture("on-the-road");
        player.Check("the road waits meanwhile", player.Game.Time.Paused.Any && AdsManager.Instance.IsShowingInterstitial);
        await player.Click("CloseCommercial");
        await player.Wait(1);
        player.Check("it can be closed, and pays nothing", !player.Game.Time.Paused.Any && GameEconomyManager.Instance.GetMoney() == money);
    }

    /// <summary>The shipped configuration with some other values, before the game starts.</summary>
    internal static void Configure(Player player, string changes)
    {
        // Replaces whole top-level values and merges nothing inside them. With News, links_json
        // becomes just the one page given there, while keys that it does not name keep their
        // shipped values. It must run before the opening that is to read the configuration.
        var assets = player.Game.Get<Assets>();
        var configuration = assets.Read<Dictionary<string, JsonElement>>(RemoteConfigModule.Address);
        foreach (var (key, value) in Json.Read<Dictionary<string, JsonElement>>(Encoding.UTF8.GetBytes(changes)))
            configuration[key] = value;
        assets.Add(RemoteConfigModule.Address, configuration);
    }

    private static async Task Tuesday(Player player)
    {
        Configure(player, News);
        await player.Open<GarageOpening>();
        // These checks compare with Monday's end: the chest and the challenges start over, while
        // achievements and statistics must have been kept.
        player.Check("the chest is shut again", Challenges(player).DailyChestState == DailyChallengeClaimState.InProgress);
        player.Check("nothing is done yet", !Challenges(player).CurrentChallenges.Any(IsReady));
        player.Check("the achievements have stayed", Progress(player, AchievementsId.Complete_5_Missions) == 1);
        player.Check(
            "and so have the figures",
            player.Game.World.Find<PlayerStatsManager>()!.GetPlayerStats() is { HighestSpeed: > 5, MaxMoneyMade: > 300 }
        );
        int money = GameEconomyManager.Instance.GetMoney();
        await Answer(
            player,
            ("UPDATE_MESSAGE", Key.Escape),
            ("DAILY_REWARD_READY", Key.Enter),
            ("WELCOME_GIFT_MESSAGE", Key.Enter),
            ("RATE_MESSAGE", Key.Escape)
        );
        // The second daily reward is 800 and the welcome gift 10,000, so a gift paid twice would
        // break the sum.
        player.Check("the welcome gift is paid once", GameEconomyManager.Instance.GetMoney() == money + 800 + 10_000);

        await DriveIntoTheNextDay(player);
        await TakeSecondChances(player);
    }

    /// <summary>On Wednesday nobody came.</summary>
    private static async Task Thursday(Player player)
    {
        Configure(player, CommercialsOnTheRoad);
        await player.Open<GarageOpening>();
        // Monday and Tuesday have claimed two rewards, so index 2, the third, is due although
        // Wednesday was skipped.
        player.Check("a missed day costs nothing", Calendar(player) is { CurrentActiveRewardIndex: 2, DailyRewardReady: true });
        await Answer(player, ("DAILY_REWARD_READY", Key.Enter), ("OFFER_GIFT_MESSAGE", Key.Enter));
        // Accepting the gift has started a commercial, and Answer has already waited 3 seconds of
        // it. The money has to be read before the commercial ends, or the gain would be missed.
        int money = GameEconomyManager.Instance.GetMoney();
        await player.Wait(6.5f);
        player.Check("the gift for a commercial is paid", GameEconomyManager.Instance.GetMoney() > money);
        await MeetCommercialOnTheRoad(player);
    }

    private static async Task Friday(Player player)
    {
        Configure(player, News);
        await player.Open<GarageOpening>();
        await Answer(player, ("UPDATE_MESSAGE", Key.Escape), ("DAILY_REWARD_READY", Key.Enter), ("RATE_MESSAGE", Key.Escape));
        await FollowLinks(player);
    }

    private static async Task Saturday(Player player)
    {
        await player.Open<GarageOpening>();
        await Answer(player, ("DAILY_REWARD_READY", Key.Enter), ("OFFER_GIFT_MESSAGE", Key.Escape));
        await ShopFromTheGarage(player);
    }

    private static async Task Sunday(Player player)
    {
        Configure(player, News);
        await player.Open<GarageOpening>();
        // Enter accepts the rating here, after Escape on Tuesday and Friday. NextMonday relies on
        // this when it expects never to be asked again.
        await Answer(player, ("UPDATE_MESSAGE", Key.Enter), ("DAILY_REWARD_READY", Key.Enter), ("RATE_MESSAGE", Key.Enter));
    }

    private static async Task NextMonday(Player player)
    {
        Configure(player, News);
        await player.Open<GarageOpening>();
        await Answer(player, ("UPDATE_MESSAGE", Key.Escape), ("DAILY_REWARD_READY", Key.Enter), ("OFFER_GIFT_MESSAGE", Key.Escape));
        // Claims were made on Monday, Tuesday, Thursday, Friday, Saturday, Sunday and now, which
        // makes seven in eight days.
        player.Check("the seventh day has brought a car", player.Game.World.Find<InventoryManager>()!.HasCar("skim-sol"));
        for (int visit = 0; visit < 2; visit++)
        {
            await player.Open<FreeRideOpening>();
            await player.Open<GarageOpening>();
            player.Game.World.Find<MainMenuScreen>()!.EnqueuePopupsForDisplay();
            await player.Wait(1);
            // A visit without a popup passes too, as there is then no text to compare. Escape
            // clears whatever other popup has come, before the next round.
            player.Check("who has rated is never asked again", (player.Find("PopupMessage") as Label)?.Text != Text(player, "RATE_MESSAGE"));
            await player.Press(Key.Escape);
        }

        await player.Picture("a-week-later");
    }

    /// <summary>Where the game can be met outside of itself.</summary>
    private static async Task FollowLinks(Player player)
    {
        await player.Click("TopLinks");
        await player.UntilFocusOn("CloseLinks");
        player.CheckTexts("the links");
        await player.Picture("links");
        await player.Click("Link Our videos");
        await player.Press(Key.Escape);
        await player.Wait(0.5f);
        player.Check("the links are gone", !player.Sees("CloseLinks"));

        // Read after the link has been opened from the panel, so that only visits from the shop
        // are measured. The second click on the same page must add nothing to the 5 coins.
        int coins = GameEconomyManager.Instance.GetCoins();
        await player.Click("Shop");
        await player.Wait(1);
        await player.Click("ShopFree");
        await player.Wait(0.5f);
        await player.Click("Follow videos");
        await player.Click("Follow videos");
        await player.Wait(0.5f);
        await player.Picture("followed");
        player.Check("the first visit to a page is paid", GameEconomyManager.Instance.GetCoins() == coins + 5);
    }

    /// <summary>Another visit to the garage, with what a greeted player meets there.</summary>
    private static async Task ComeToTheMenu(Player player)
    {
        // The old menu may still be found while the new one loads, so the wait asks for a
        // different screen that takes input. Coming from the road there may be no old menu, and
        // then whichever appears will do.
        var before = player.Game.World.Find<MainMenuScreen>();
        GameStateManager.Instance.LoadMainMenu();
        await player.Until("the menu is there", () => player.Game.World.Find<MainMenuScreen>() is { TakesInput: true } menu && menu != before);
        player.Game.World.Find<MainMenuScreen>()!.EnqueuePopupsForDisplay();
    }

    /// <summary>Comes to the main menu as often as it takes, and answers what waits there.</summary>
    private static async Task Answer(Player player, params (string MessageKey, Key Answer)[] popups)
    {
        // The order given is the order in which the popups must come. The three news pages on
        // Monday share one visit, because the popup is still seen after each of the first two
        // answers; the daily reward after them needs a new visit.
        foreach (var (messageKey, answer) in popups)
        {
            // A visit has one popup, though that may have several pages.
            if (!player.Sees("Popup"))
                await ComeToTheMenu(player);

            await player.Until(messageKey, () => (player.Find("PopupMessage") as Label)?.Text == Text(player, messageKey));
            await player.Until("it takes keys", () => player.Focus is "PopupYes" or "PopupNo");
            await player.Picture(messageKey);
            // Enter stands for yes and is played as a click, because the focus may be on PopupNo,
            // where the key itself would refuse.
            if (answer == Key.Enter)
                await player.Click("PopupYes");
            else
                await player.Press(answer);
            await player.Wait(3);
        }

        // Looks at the present visit only and does not return to the menu to see whether another
        // popup would come.
        player.Check("nothing else waits", !player.Sees("Popup"));
    }

    private static string Text(Player player, string key) => player.Game.Get<Strings>().Get(key);

    private static string Announcement(Player player, int seconds) => player.Game.Get<Strings>().Get("COMMERCIAL_INCOMING", seconds);

    /// <summary>
    /// The manager of the daily rewards, not to be confused with player.Calendar, which is the
    /// clock that the plays move.
    /// </summary>
    private static DailyRewardsManager Calendar(Player player) => player.Game.World.Find<DailyRewardsManager>()!;
}

/// <summary>The parts of <see cref="AWeek"/> that happen on the road.</summary>
internal sealed class NewsOnTheRoad : Play
{
    public override async Task Run(Player player)
    {
        // The delay must be in the configuration before the first drive opens. That drive also
        // provides the challenges manager that DriveIntoTheNextDay needs at once.
        AWeek.Configure(player, AWeek.CommercialsOnTheRoad);
        await AWeek.MeetCommercialOnTheRoad(player);
        await AWeek.DriveIntoTheNextDay(player);
    }
}
