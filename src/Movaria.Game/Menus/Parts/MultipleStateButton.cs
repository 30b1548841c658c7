namespace Movaria.Game.Menus.Parts;

/// <summary>
/// Buys one thing for money or for coins. The game's shops have buttons that also show what is owned; this is for a panel
/// where everything can be bought again.
/// </summary>
public sealed class MultipleStateButton : Button
{
    private readonly Strings _strings;
    private Action? _buy;

    public MultipleStateButton(Strings strings)
        : base(strings.Get("BUY"), ButtonKind.Primary)
    {
        _strings = strings;
        Clicked += () => _buy?.Invoke();
    }

    public void SetForSoft(Action? action, float price) => Set(CurrencyLook.Money, action, price);

    public void SetForHard(Action? action, float price) => Set(CurrencyLook.Coins, action, price);

    private void Set(CurrencyLook currency, Action? action, float price)
    {
        string amount = PriceFormatter.FormatPrice(price, _strings);
        Text = PriceFormatter.IsFree(price) ? amount : $"{_strings.Get("BUY")} {amount}";
        Symbol = currency.Symbol;
        Kind = currency == CurrencyLook.Coins ? ButtonKind.Secondary : ButtonKind.Primary;
        _buy = action;
    }
}
