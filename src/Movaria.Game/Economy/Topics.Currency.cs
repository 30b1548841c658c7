/*
 * Signals that tell which balance has changed but carry no amount, so a listener must look it up.
 */
namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>A balance has changed.</summary>
    public static class Currency
    {
        public static readonly Topic CURRENCY_CHANGED_COINS = new("CurrencyChangedCoins");
        public static readonly Topic CURRENCY_CHANGED_MONEY = new("CurrencyChangedMoney");
    }
}
