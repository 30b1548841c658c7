using Movaria.Game.Economy;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Looks.Customize.Buttons;

public enum TuningButtonStates
{
    BuySoft,
    BuyHard,
    Select,
}

/// <summary>Makes what is being tried on the player's. It is there only while there is something to buy or select.</summary>
public sealed class TuningMultiStateButton : MultiStateButton<TuningButtonStates>
{
    public TuningMultiStateButton()
        : base(
            new(TuningButtonStates.BuySoft, ButtonKind.Primary, CurrencyLook.Money.Symbol),
            new(TuningButtonStates.BuyHard, ButtonKind.Primary, CurrencyLook.Coins.Symbol),
            new(TuningButtonStates.Select, ButtonKind.Primary, Interface.Painting.Symbol.Check)
        )
    {
        Name = "TuningButton";
        Visible = Enabled = false;
        SetStateLocalizedString(TuningButtonStates.Select, "SAVE_LOOK");
    }

    /// <summary>It is about to go while it has the focus.</summary>
    public event Action? Hiding;

    public void OfferSelect(Action onSelect) => Show(TuningButtonStates.Select, onSelect);

    public void OfferBuy(ItemPriceData price, Action onBuy)
    {
        var state = price.CurrencyType switch
        {
            CurrencyType.Soft => TuningButtonStates.BuySoft,
            CurrencyType.Hard => TuningButtonStates.BuyHard,
            var type => throw new ArgumentOutOfRangeException(nameof(price), type, "Nothing is sold in this currency"),
        };
        SetStateText(state, () =>
            PriceFormatter.IsFree(price.Price) ? Localized.Text("PRICE_FREE") : $"{Localized.Text("BUY")}  {NumberFormatter.Format((int)price.Price)}"
        );
        Show(state, onBuy);
    }

    /// <summary>It takes no press from now on, not even a second one in this frame.</summary>
    public void Hide()
    {
        if (Root?.Focus.Current == this)
            Hiding?.Invoke();
        Visible = Enabled = false;
    }

    private void Show(TuningButtonStates state, Action onPress)
    {
        ClearCallbacks();
        AddCallback(state, onPress);
        State = state;
        Visible = Enabled = true;
    }
}
