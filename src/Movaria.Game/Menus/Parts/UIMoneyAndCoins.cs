using Movaria.Game.Economy;

namespace Movaria.Game.Menus.Parts;

/// <summary>Money and coins, which count up to each new value.</summary>
public sealed class UIMoneyAndCoins : Element
{
    private readonly Row _row = new(22) { Align = Align.Center };

    /// <summary>With values to start from, for a result screen: the reward has been paid before it shows.</summary>
    /// <param name="coinSign">In place of the usual sign of the coins.</param>
    public UIMoneyAndCoins(int? moneyFrom = null, int? coinsFrom = null, Element? coinSign = null)
    {
        Add(_row);
        var economy = GameEconomyManager.InstanceOrNull;
        Money = AddCounter(CurrencyLook.Money, () => economy.Alive?.GetMoney() ?? 0, moneyFrom).Named("Money");
        Coins = AddCounter(CurrencyLook.Coins, () => economy.Alive?.GetCoins() ?? 0, coinsFrom, coinSign).Named("Coins");
    }

    public Counter Money { get; }

    public Counter Coins { get; }

    /// <summary>While false, the counters keep what they show.</summary>
    public bool CanUpdate { get; set; } = true;

    public Counter AddCounter(CurrencyLook look, Func<int> value, int? from = null, Element? sign = null)
    {
        var counter = new Counter(look, from ?? value(), () => CanUpdate ? value() : null, sign);
        _row.Add(counter);
        return counter;
    }
}
