using Movaria.Game.Economy;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Tuning.Performance;

public enum EngineSwapButtonStates
{
    BuySoft = 0,
    BuyHard = 1,
    Equip = 3,
    Equipped = 4,
}

public enum PerformanceUpgradeButtonStates
{
    BuySoft = 0,
    BuyHard = 1,
    Max = 3,
}

/// <summary>Shows what something costs, in its currency, and tells when it is to be bought.</summary>
internal abstract class PriceButton<TState> : MultiStateButton<TState>
    where TState : struct, Enum
{
    private const string PRICE_NOT_SET_VALUE = "-1";

    private readonly TState _soft,
        _hard;
    private ItemPriceData? _itemPriceData;

    protected PriceButton(TState soft, TState hard, params ButtonState<TState>[] others)
        : base([new(soft, ButtonKind.Primary, CurrencyLook.Money.Symbol), new(hard, ButtonKind.Primary, CurrencyLook.Coins.Symbol), .. others])
    {
        (_soft, _hard) = (soft, hard);
        foreach (var state in (TState[])[soft, hard])
        {
            SetStateText(state, () => PriceText);
            AddCallback(state, () => BuyPressed?.Invoke());
        }
    }

    public event Action? BuyPressed;

    private string PriceText => _itemPriceData is { } item ? NumberFormatter.PrettyFormatValue(item.Price) : PRICE_NOT_SET_VALUE;

    public void Setup(ItemPriceData? itemPriceData)
    {
        _itemPriceData = itemPriceData;
        SetStateFromCurrency(itemPriceData?.CurrencyType);
    }

    /// <summary>A currency that nothing is sold in leaves the button as it is.</summary>
    public void SetStateFromCurrency(CurrencyType? type)
    {
        if (type is CurrencyType.Soft or CurrencyType.Hard)
            Show(type == CurrencyType.Soft ? _soft : _hard, canPress: true);
    }

    protected virtual void Show(TState state, bool canPress) => (State, Enabled) = (state, canPress);
}

internal sealed class EngineSwapMultiStateButton : PriceButton<EngineSwapButtonStates>
{
    public EngineSwapMultiStateButton()
        : base(
            EngineSwapButtonStates.BuySoft,
            EngineSwapButtonStates.BuyHard,
            new(EngineSwapButtonStates.Equip, ButtonKind.Primary, Interface.Painting.Symbol.Wrench),
            new(EngineSwapButtonStates.Equipped, ButtonKind.Secondary, Interface.Painting.Symbol.Check)
        )
    {
        Name = "EngineSwap";
        SetStateLocalizedString(EngineSwapButtonStates.Equip, "ENGINE_EQUIP");
        SetStateLocalizedString(EngineSwapButtonStates.Equipped, "ENGINE_EQUIPPED");
    }

    public void ShowOwned(bool isEquipped) =>
        Show(isEquipped ? EngineSwapButtonStates.Equipped : EngineSwapButtonStates.Equip, canPress: !isEquipped);
}

internal sealed class PerformanceUpgradeMultiStateButton : PriceButton<PerformanceUpgradeButtonStates>
{
    private readonly Icon _upgradeArrows = new(Interface.Painting.Symbol.ChevronDoubleUp, 22, Palette.Ink);

    public PerformanceUpgradeMultiStateButton()
        : base(
            PerformanceUpgradeButtonStates.BuySoft,
            PerformanceUpgradeButtonStates.BuyHard,
            new ButtonState<PerformanceUpgradeButtonStates>(
                PerformanceUpgradeButtonStates.Max,
                ButtonKind.Secondary,
                Interface.Painting.Symbol.CheckDecagram
            )
        )
    {
        Name = "PerformanceUpgrade";
        Add(_upgradeArrows.Pin(Anchor.Right));
        SetStateLocalizedString(PerformanceUpgradeButtonStates.Max, "UPGRADE_MAX");
    }

    public void ShowMax() => Show(PerformanceUpgradeButtonStates.Max, canPress: false);

    protected override void Show(PerformanceUpgradeButtonStates state, bool canPress)
    {
        base.Show(state, canPress);
        _upgradeArrows.Visible = state != PerformanceUpgradeButtonStates.Max;
    }
}
