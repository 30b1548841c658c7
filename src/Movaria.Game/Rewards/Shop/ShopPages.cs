/*
 * Fills the shop's content with the page of the selected tab, and rebuilds that page from scratch
 * at every change of tab. Exchanges are bought here, through a dialog and then Buy; offers and
 * packs only lead to a car through the callback given by the owner. The owner places Tabs and
 * Content in its own layout and says where paid money and coins fly to. Prices and what the player
 * can afford come from the economy manager.
 */
using Movaria.Game.Audio;
using Movaria.Game.Cars;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Garage.Carousel;
using Movaria.Game.Garage.Elements;
using Movaria.Game.Looks;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Shop;

/// <summary>The pages of the shop, for the screen and for the panel that lies over others. Nothing here costs real money.</summary>
internal sealed class ShopPages
{
    private const int Columns = 3;

    private readonly GameHost _game = GameHost.Current;
    private readonly Strings _strings;
    /// <summary>
    /// May give null, so it is asked anew for each flight and not once at construction.
    /// </summary>
    private readonly Func<CurrencyType, Element?> _counterOf;
    private readonly Action<string> _goToCar;
    private readonly ShopData _shop;

    /// <param name="counterOf">Where money and coins fly.</param>
    public ShopPages(Strings strings, ShopTab tab, Func<CurrencyType, Element?> counterOf, Action<string> goToCar)
    {
        (_strings, _counterOf, _goToCar) = (strings, counterOf, goToCar);
        _shop = _game.Get<Assets>().Get<ShopData>(ShopData.Address);
        // The enum's names make both the text keys and the element names: "Money" gives
        // "SHOP_MONEY" and "ShopMoney". The index of a tab is cast to ShopTab, so the enum's
        // values must run from 0 without gaps.
        string[] names = Enum.GetNames<ShopTab>();
        Tabs = new Choice(ChoiceLook.Tabs, [.. names.Select(name => strings.Get($"SHOP_{name.ToUpperInvariant()}"))])
            .Naming([.. names.Select(name => $"Shop{name}")])
            .Starting((int)tab);
        Tabs.Changed += _ => Show();
        Show();
    }

    public Choice Tabs { get; }

    public Element Content { get; } = new();

    private void Show()
    {
        // Has to be read before Content is cleared. In the constructor's call Content has no root
        // yet, so this is null and no focus is given.
        var focus = Content.Root?.Focus;
        var tab = Tabs.Find<Element>($"Shop{(ShopTab)Tabs.Selected}")!;
        // True if the focus was in the old page or on another tab. A focus on the selected tab or
        // outside the shop stays where it is.
        bool takesFocus = focus?.Current is { } current && current != tab && (current.IsInside(Content) || current.IsInside(Tabs));
        Content.Clear();
        Element page = (ShopTab)Tabs.Selected switch
        {
            ShopTab.Offers => new SpecialOfferScroll([.. _shop.FeaturedCars.Where(GoToCarCarousel.IsAvailable)], _strings, _goToCar),
            ShopTab.Money => Exchanges(CurrencyType.Soft),
            ShopTab.Coins => Exchanges(CurrencyType.Hard),
            ShopTab.Packs => Packs(),
            _ => new FreeTabLinkHandler(_game, _strings, LetFly),
        };
        Content.Add(page);
        // Without a focus the shoulder buttons would turn no further. Where the player can't afford anything, the tab has it.
        if (takesFocus)
            focus!.Give(focus.FirstIn(Content) ?? tab);
    }

    private Grid Exchanges(CurrencyType currency)
    {
        var grid = Grid.Tiles(Columns, Space.L);
        var economy = GameEconomyManager.Instance;
        // The index is counted after the filter, so it starts at 0 for each currency and the icons
        // grow in the order of the data: 70, 90, 110.
        foreach (var (index, exchange) in _shop.Exchanges.Where(exchange => exchange.Currency == currency).Index())
        {
            var (look, price) = (CurrencyLook.Of(currency), economy.GetPriceData(exchange.Id));
            var get = new Button(NumberFormatter.Format((int)price.Price), ButtonKind.Primary, CurrencyLook.Of(price.CurrencyType).Symbol).Named(
                exchange.Id
            );
            get.Enabled = economy.CanAffordITem(exchange.Id);
            // The click only asks; Buy runs from the dialog's callback.
            get.Clicked += () =>
                PurchaseDialog.Ask(_game.Get<UiRoot>(), _strings, look.Symbol, NumberFormatter.Signed(exchange.Amount), "", price, () =>
                    Buy(exchange, get)
                );
            var amount = new Label(NumberFormatter.Format(exchange.Amount), TypeScale.FigureLarge, look.Color).Centered();
            grid.Add(new ShopCard(look.Icon(70 + 20 * index), amount, null, get).High(340));
        }

        return grid;
    }

    /// <summary>
    /// Pays the price and hands over the amount in the other currency. Sound and flight come only
    /// if BuyItem reports success. The loop then looks up the buttons by exchange Id; those of the
    /// currency that isn't on the page aren't found and are skipped.
    /// </summary>
    private void Buy(ShopExchange exchange, Element from)
    {
        var economy = GameEconomyManager.Instance;
        if (economy.BuyItem(exchange.Id, HandOver))
        {
            AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Buy);
            LetFly(exchange.Currency, from);
        }

        // What could be paid a moment ago may be too dear now.
        foreach (var other in _shop.Exchanges)
            Content.Find<Button>(other.Id)?.Enabled = economy.CanAffordITem(other.Id);

        void HandOver()
        {
            // Currency is what the player receives; the price has a currency of its own.
            if (exchange.Currency == CurrencyType.Soft)
                economy.AddMoney(exchange.Amount);
            else
                economy.AddCoins(exchange.Amount);
        }
    }

    /// <summary>Cars that come with a body kit.</summary>
    private ScrollView Packs()
    {
        var cars = CarsManager.Instance;
        // One entry for each body kit of an available car, cheapest first. Cars without variations
        // add nothing, and kits without a price are left out, which is why the price can be taken
        // as present below.
        var packs = cars.GetGarageCars()
            .Where(GoToCarCarousel.IsAvailable)
            .SelectMany(car => cars.GetCarVariations(car)?.BodyKits ?? [])
            .Select(car => (Car: car, Price: CarPurchase.PriceOf(car.CarName)))
            .Where(pack => pack.Price is not null)
            .OrderBy(pack => ItemPriceRepo.GetCarPrice(pack.Price!));
        var grid = Grid.Tiles(Columns, Space.M);
        foreach (var (car, price) in packs)
        {
            var look = CurrencyLook.Of(price!.CurrencyType);
            var get = new Button(NumberFormatter.Format((int)price.Price), ButtonKind.Secondary, look.Symbol).Named(car.CarName);
            // Nothing is bought here: the button shows the price but leads to the car.
            get.Clicked += () => _goToCar(car.CarName);
            var picture = new Picture(null).Size(227, 100);
            // The picture starts empty and is filled when the callback brings the image.
            _game
                .Get<DefaultCarIcons>()
                .GetOwnIcon(car.CarName, _game.Get<VehicleTuningController>().AsSaved(car, car.CarName), image => picture.Image = image);
            grid.Add(new ShopCard(picture, new Label(car.Design.FullName, TypeScale.Subheading).Shrinking().Centered(), car.Kit!.Name, get));
        }

        return new ScrollView { grid.Pad(6, 6, 14, 6) };
    }

    private void LetFly(CurrencyType currency, Element from) => MoneyEffectManager.LetFly(currency, from, _counterOf(currency));
}
