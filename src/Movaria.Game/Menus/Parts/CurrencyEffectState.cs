namespace Movaria.Game.Menus.Parts;

[Flags]
public enum CurrencyEffectType
{
    None = 0,
    Money = 1,
    Coins = 2,
    MoneyAndCoin = Money | Coins,
}

/// <summary>Remembers which currency is still to fly to the top bar, until the screen that gave it has closed.</summary>
public sealed class CurrencyEffectState(Messenger messenger)
{
    public CurrencyEffectType CurrencyEffectType { get; set; }

    public void SetCurrencyEffectToPlay(bool money) => CurrencyEffectType |= money ? CurrencyEffectType.Money : CurrencyEffectType.Coins;

    public void PlayCurrencyEffect()
    {
        PlayCurrencyEffect(CurrencyEffectType);
        CurrencyEffectType = CurrencyEffectType.None;
    }

    public void PlayCurrencyEffect(CurrencyEffectType type)
    {
        if (type.HasFlag(CurrencyEffectType.Coins))
            messenger.Publish(Topics.Currency.CURRENCY_CHANGED_COINS);
        if (type.HasFlag(CurrencyEffectType.Money))
            messenger.Publish(Topics.Currency.CURRENCY_CHANGED_MONEY);
    }
}
