/*
 * Goes through the shop from the main menu and over the garage, by clicks, keys and gamepad, and
 * then reads the news popup. The methods start from the main menu and look up their managers
 * themselves, so DaysInTheGarage can play them in a row and Saturday can play the garage part
 * alone. Commercials that need time to become available are reached by moving the clock.
 */
using Movaria.Game;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Menus;
using Movaria.Game.Online;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Rewards;

// The shop by mouse, keys and gamepad, and what commercials bring in the garage.
internal sealed partial class AWeek
{
    internal static async Task LookRoundTheShop(Player player)
    {
        var economy = player.Game.World.Find<GameEconomyManager>()!;
        await player.Click("Shop");
        await player.Wait(1);
        await player.Picture("shop-offers");
        // The offers turn by themselves, and this is long enough for the next one to show.
        await player.Wait(3.5f);
        await player.Picture("shop-next-offer");
        await player.Press(PadButton.East);
        await player.Click("Shop");
        await player.Wait(1);
        // The focus must sit on a visible offer and not on one that waits beyond the edge, hence
        // the test of its place on the screen.
        player.Check("the shop opens again with the focus on the offer that is shown", player.PlaceIn(player.Find(player.Focus!)!).X < 1000);
        // Four turns lead from the offers past money, coins and packs to the free page.
        for (int page = 0; page < 4; page++)
            await player.Press(PadButton.RightShoulder);
        player.Check("a shoulder button turns to the last page", player.Focus == "FreeMoney");
        await player.Click("ShopMoney");
        await player.Wait(0.5f);
        await player.Picture("shop-money");
        var (money, coins) = (economy.GetMoney(), economy.GetCoins());
        await player.Click("shop-money-s");
        await player.UntilFocusOn("PopupYes");
        await player.Picture("shop-question");
        await player.Click("PopupYes");
        // The small pack costs 5 coins and gives 3500, so the player has to come with at least 5
        // coins.
        player.Check("coins become money", (economy.GetMoney(), economy.GetCoins()) == (money + 3500, coins - 5));
        foreach (string tab in (string[])["ShopCoins", "ShopPacks", "ShopFree"])
        {
            await player.Click(tab);
            await player.Wait(1.5f);
            await player.Picture(tab);
        }

        // Read again, because the exchange above has changed it. The hour makes sure that an
        // earlier commercial no longer holds the button back.
        money = economy.GetMoney();
        player.Calendar.Advance(TimeSpan.FromHours(1));
        await player.Until("a commercial waits", () => player.Find("FreeMoney") is { Enabled: true });
        await player.Click("FreeMoney");
        await player.Wait(6.5f);
        player.Check("it pays once, and then rests", economy.GetMoney() == money + 200 && player.Find("FreeMoney") is { Enabled: false });
        await player.Press(Key.Escape);
        await player.Wait(1);
    }

    internal static async Task ShopFromTheGarage(Player player)
    {
        var (economy, messenger) = (player.Game.World.Find<GameEconomyManager>()!, player.Game.Get<Messenger>());
        await player.Click("Garage");
        await player.Wait(1);
        // The car is chosen by the message that the carousel would send, so its place in the row
        // does not matter. The player must be unable to pay for it, or OpenShop would not get the
        // focus.
        messenger.Publish(Topics.UI.CAROUSEL_CAR_SELECTED, "solista");
        await player.Wait(1);
        await player.Click("GarageMain");
        await player.UntilFocusOn("OpenShop");
        await player.Wait(0.5f);
        await player.Picture("short-of-money");
        await player.Press(PadButton.South);
        await player.Wait(1);
        await player.Picture("shop-over-garage");
        await player.Press(PadButton.East);
        await player.Wait(1);
        // Closing the shop must lead back to the same car with no panel left open.
        player.Check(
            "the garage is as it was",
            player.Game.World.Find<UIGarage>() is { IsOpen: true, CurrentCar: "solista" } && UIManager.Instance.CurrentPanel is null
        );

        player.Calendar.Advance(TimeSpan.FromHours(1));
        // Turns on the offer of a car for a commercial, and has to come before "pip" is selected,
        // so that the garage shows it with the button. The player must not own that car yet.
        player.Game.Get<InitializationHandler>().HatchbackRewardAdUnlockAB = true;
        messenger.Publish(Topics.UI.CAROUSEL_CAR_SELECTED, "pip");
        await player.Wait(1);
        await player.Picture("hatchback-for-commercial");
        int money = economy.GetMoney();
        await player.Click("WatchForCar");
        await player.Wait(6.5f);
        player.Check("the hatchback is his, and has cost nothing", InventoryManager.Instance.HasCar("pip") && economy.GetMoney() == money);
        await player.Picture("hatchback-won");
        await player.Press(Key.Escape);
        await player.Wait(1);
    }

    internal static async Task MeetTheNews(Player player)
    {
        // Without this key the news counts as unread, which undoes what OpenCalendar has set.
        player.Game.Get<Preferences>().Remove("Whats_New_Shown");
        await ComeToTheMenu(player);
        await player.UntilFocusOn("PopupYes");
        await player.Wait(0.5f);
        await player.Picture("whats-new");
        // The three pages are the messages that Answer goes through on Monday. Waiting for the
        // focus before each Enter keeps a press from getting lost while the page changes.
        for (int page = 0; page < 3; page++)
        {
            await player.UntilFocusOn("PopupYes");
            await player.Press(Key.Enter);
            await player.Wait(0.5f);
        }

        await player.Until("the last page closes it", () => !player.Sees("Popup"));
        await ComeToTheMenu(player);
        // Another popup, or none, is fine here; only the first page of the news must not return.
        player.Check("none comes twice", (player.Find("PopupMessage") as Label)?.Text != Text(player, "WHATS_NEW_DAYS_NOTE"));
    }
}
