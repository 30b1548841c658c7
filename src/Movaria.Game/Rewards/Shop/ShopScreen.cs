using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Screens;

namespace Movaria.Game.Rewards.Shop;

/// <summary>The shop as a screen of the main menu.</summary>
public sealed class ShopScreen : BaseScreen
{
    private ShopTab _tab;

    public override Enum[] OpenedBy => [MainMenuScreen.Action.Shop];

    // The offers always start with the first one.
    protected override bool RemembersFocus => _tab != ShopTab.Offers;

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.AddChild("Overlay").Add(new ShopPanel());
    }

    /// <summary>Who comes back from a car is still on the page that led there; each new visit starts with the offers.</summary>
    public override void OnBackPressed() => _tab = ShopTab.Offers;

    protected override Element Build()
    {
        var pages = new ShopPages(
            Strings,
            _tab,
            currency => currency == CurrencyType.Soft ? TopMasterElement.MoneyTarget : TopMasterElement.CoinsTarget,
            GoToCarCarousel.GoToCar
        );
        pages.Tabs.Changed += tab => _tab = (ShopTab)tab;
        return Page("SHOP", pages.Content, pages.Tabs).Frosted();
    }
}

/// <summary>The same over any other screen, which stays as it was below: for players who are short of something there.</summary>
public sealed class ShopPanel : BasePanel
{
    private ShopTab _tab;

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.UI.SHOW_SHOP, ForceOpen);
    }

    protected override Element Build()
    {
        var wallet = new UIMoneyAndCoins();
        var pages = new ShopPages(Strings, _tab, currency => currency == CurrencyType.Soft ? wallet.Money : wallet.Coins, GoToCar);
        pages.Tabs.Changed += tab => _tab = (ShopTab)tab;
        // Not on a price: who was short of money has come here by pressing the key for "buy".
        Focused(pages.Tabs.Find<Element>($"Shop{_tab}")!);
        return new Element
        {
            Plates.Ground(Palette.Ink),
            new MenuPage(Strings, Text("SHOP"), pages.Content, pages.Tabs).Frosted(),
            MenuPage.BackButton(Close),
            wallet.High(48).Pin(Anchor.TopRight, right: Space.Page + 22, top: 28),
        };
    }

    private void ForceOpen(ShopTab tab)
    {
        if (UIManager.Instance.CurrentScreen is ShopScreen)
            return;
        _tab = tab;
        Open();
    }

    private void GoToCar(string carId)
    {
        Close();
        GoToCarCarousel.GoToCar(carId);
    }
}

internal sealed class ShopLine() : MenuLine(MenuPlace.Shop, MainMenuScreen.Action.Shop, "SHOP", Symbol.CartOutline);
