/*
 * Walks through the garage, a supercar for sale and the question before its purchase, and calls
 * look at each of the three. The question is answered with no, so nothing is bought.
 */
using Movaria.Game.Economy;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Garage;

internal sealed class GarageVisit : ScreenVisit
{
    public override async Task Walk(Player player, Func<string, Task> look)
    {
        var economy = GameEconomyManager.Instance;
        int money = economy.GetMoney();
        // With this much money the main button leads to the question with "PopupNo"; a player
        // short of money gets a message without it.
        economy.SetMoney(400_000);
        await player.Click("Garage");
        await look("garage");
        await player.Click("FilterSupercar");
        await look("garage-for-sale");
        await player.Click("GarageMain");
        await look("garage-buy");
        await player.Click("PopupNo");
        await player.Click("Back");
        // Puts back the sum found at the start, so the visit leaves the money as it was.
        economy.SetMoney(money);
    }
}
