/*
 * Watches the main menu's commercial twice, once left early and once to its end, and then moves
 * the clock until the next is offered. It has to start on the main menu with the button enabled.
 */
using Movaria.Game.Economy;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Rewards;

// What can be earned by watching.
internal sealed partial class AWeek
{
    private static async Task WatchCommercials(Player player)
    {
        var economy = player.Game.World.Find<GameEconomyManager>()!;
        int money = economy.GetMoney();
        await player.Click("MainScreenAd");
        await player.Wait(2);
        player.CheckTexts("the commercial");
        await player.Picture("commercial");
        await player.Click("CloseCommercial");
        await player.Wait(1);
        player.Check("who leaves early earns nothing", economy.GetMoney() == money);

        await player.Click("MainScreenAd");
        // Long enough for the commercial to end by itself; the 2 seconds of the first try were
        // not.
        await player.Wait(6.5f);
        player.Check("the end pays", economy.GetMoney() == money + 100);
        await player.Picture("commercial-paid");
        player.Check("the next one takes a while", player.Find("MainScreenAd") is { Enabled: false });
        player.Calendar.Advance(TimeSpan.FromMinutes(31));
        await player.Until("then there is another", () => player.Find("MainScreenAd") is { Enabled: true });
    }
}
