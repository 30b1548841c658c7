/*
 * Reports earnings as a bare amount and a purchase as a Purchase record with its currency, amount
 * and category.
 */
using Movaria.Game.Economy;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What the player earns and spends.</summary>
    public static class Economy
    {
        public static readonly Topic<int> SOFT_CURRENCY_EARNED = new("softCurrencyEarned");
        public static readonly Topic<Purchase> ITEM_BOUGHT = new("itemBought");
    }
}
