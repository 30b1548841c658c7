/*
 * Plays the daily rewards through seven claims in one sitting, moving the game's clock instead of
 * waiting. The first reward and the gift for a commercial come as popups on visits to the menu,
 * and the other six are claimed in the calendar screen. DaysInTheGarage runs this first and then
 * the shop, garage and news plays of AWeek, which go on from the menu it leaves behind.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Progress;
using Movaria.Game.Rewards.Daily;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Plays.Lessons;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Rewards;

// The calendar of rewards: on time, late, and with a clock that somebody has turned.
internal sealed partial class AWeek
{
    internal static async Task OpenCalendar(Player player)
    {
        var manager = player.Game.World.Find<DailyRewardsManager>()!;
        var economy = player.Game.World.Find<GameEconomyManager>()!;
        manager.ResetRewards();
        var menu = player.Game.World.Find<MainMenuScreen>()!;
        var stats = player.Game.Get<PersistentDataManager>().GetData<ProgressData>().playerStats;
        // With no car driven yet, no popup may come. The entry added here stands for a first
        // drive, without which the wait for PopupYes below would not end.
        if (stats.FavoriteCarStats.Count == 0)
        {
            menu.EnqueuePopupsForDisplay();
            player.Check("nothing comes before the first drive", !player.Sees("Popup"));
            stats.FavoriteCarStats["tumble"] = new();
        }

        // Marks the news as read, or it could take the place of the daily reward. MeetTheNews
        // removes this key again.
        player.Game.Get<Preferences>().Set("Whats_New_Shown", MainMenuScreen.APP_VERSION);
        menu.EnqueuePopupsForDisplay();
        await player.UntilFocusOn("PopupYes");
        await player.Wait(0.5f);
        player.CheckTexts("the reward of the day");
        await player.Picture("reward-popup");
        // Read before the first claim, as the sums below count from here. The second Enter must
        // not pay again, so the gain is exactly 500.
        int money = economy.GetMoney();
        await player.Press(Key.Enter);
        await player.Press(Key.Enter);
        await player.Wait(0.6f);
        await player.Picture("reward-flies");
        await player.Wait(2.5f);
        player.Check("it pays once", economy.GetMoney() == money + 500);
        menu.EnqueuePopupsForDisplay();
        player.Check("one popup is enough for a visit", !player.Sees("Popup"));

        await ComeToTheMenu(player);
        await player.Until("the next visit brings the gift", () => player.Focus == "PopupNo");
        await player.Picture("gift-for-commercial");
        await player.Click("PopupYes");
        await player.Until("the commercial runs", () => player.Sees("CloseCommercial"));
        await player.Wait(1);
        await player.Click("CloseCommercial");
        await player.Until("who has left it early can still have the gift", () => player.Focus == "PopupNo");
        await player.Press(Key.Escape);
        await player.Until("it is gone", () => !player.Sees("Popup"));

        // The claim is also tried directly on the manager, past the disabled button. The 30 hours
        // are given back afterwards, so that day 2 is again one day away.
        player.Calendar.Advance(TimeSpan.FromHours(-30));
        await player.Click("DailyRewards");
        await player.Wait(1);
        player.Check("a clock set back brings nothing", player.Find("ClaimDailyReward") is { Enabled: false } && manager.ClaimRewards() is null);
        await player.Picture("calendar-waits");
        player.Calendar.Advance(TimeSpan.FromHours(30));
        // Six claims, with the clock moved seven days in all because day 4 comes a day late.
        for (int day = 2; day <= 7; day++)
        {
            // The fourth day is missed, and costs nothing.
            player.Calendar.Advance(TimeSpan.FromDays(day == 4 ? 2 : 1));
            await player.Until("the next day is due", () => player.Find("ClaimDailyReward") is { Enabled: true });
            await player.Press(PadButton.South);
            await player.Wait(0.5f);
        }

        // The claims must add up to 4500 since the start, the 500 from the popup included. Days
        // that bring something other than money leave the sum alone.
        player.Check("each day has paid", economy.GetMoney() == money + 500 + 800 + 1200 + 2000);
        player.Check("the seventh brings a car", player.Game.World.Find<InventoryManager>()!.HasCar("skim-sol"));
        await player.Wait(1);
        await player.Picture("calendar-with-car");
        await player.Press(Key.Escape);
        await player.Wait(1);
    }
}

/// <summary>The days of <see cref="AWeek"/> that need no driving.</summary>
internal sealed class DaysInTheGarage : Play
{
    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        await player.Wait(1);
        await player.Picture("menu");
        await AWeek.OpenCalendar(player);
        await AWeek.LookRoundTheShop(player);
        await AWeek.ShopFromTheGarage(player);
        await AWeek.MeetTheNews(player);
    }
}
