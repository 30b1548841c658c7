using Movaria.Game.Economy;

namespace Movaria.Game.Online;

public static class Earnings
{
    /// <summary>Pays the player, and tells the analytics for what.</summary>
    /// <param name="source">One of <see cref="AnalyticsKeywords.Source"/>.</param>
    public static void Pay(this GameEconomyManager economy, CurrencyType currency, int amount, string source)
    {
        bool isCoins = currency == CurrencyType.Hard;
        if (isCoins)
            economy.AddCoins(amount);
        else
            economy.AddMoney(amount);
        AnalyticsEvents.LogEarnVirtualCurrencyEvent(source, isCoins ? AnalyticsKeywords.HARD_CURRENCY : AnalyticsKeywords.SOFT_CURRENCY, amount);
    }
}
