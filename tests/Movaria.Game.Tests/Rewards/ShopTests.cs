using Movaria.Game.Cars;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Online;
using Movaria.Game.Rewards.Rating;
using Movaria.Game.Rewards.Shop;
using Movaria.Game.Startup;
using Movaria.Game.Tests.Menus;

namespace Movaria.Game.Tests.Rewards;

public sealed class ShopTests : IDisposable
{
    private readonly GameHost _game = GameSetup.Create(new GameOptions());

    public void Dispose() => _game.Dispose();

    [Fact]
    public void All_on_offer_exists_and_changing_there_and_back_earns_nothing()
    {
        var (shop, prices) = (_game.Get<Assets>().Get<ShopData>(ShopData.Address), _game.Get<ItemPriceRepo>());
        Assert.All(shop.FeaturedCars, car => Assert.NotNull(_game.Get<CarsDatabase>().FindVariation(car)));
        Assert.All(shop.Exchanges, exchange => Assert.NotEqual(exchange.Currency, prices.GetItemPrice(exchange.Id).CurrencyType));
        Assert.All(shop.Exchanges, exchange => Assert.True(prices.GetItemPrice(exchange.Id).Price > 0));
        float mostMoneyForACoin = shop.Exchanges.Where(IsMoney).Max(exchange => exchange.Amount / prices.GetItemPrice(exchange.Id).Price);
        float leastMoneyPerCoin = shop
            .Exchanges.Where(exchange => !IsMoney(exchange))
            .Min(exchange => prices.GetItemPrice(exchange.Id).Price / exchange.Amount);
        Assert.True(mostMoneyForACoin < leastMoneyPerCoin);

        static bool IsMoney(ShopExchange exchange) => exchange.Currency == CurrencyType.Soft;
    }

    [Fact]
    public void Who_looks_at_a_pack_comes_back_to_it_and_a_new_visit_starts_with_the_offers()
    {
        using var menu = new MenuGame();
        menu.Go("Shop", "ShopPacks");
        menu.Press(UiKey.Down);
        string pack = menu.Root.Focus.Current!.Name!;
        menu.Press(UiKey.Accept);
        menu.AssertOnly<UIGarage>();
        menu.Press(UiKey.Back);
        menu.AssertOnly<ShopScreen>();
        Assert.Equal(pack, menu.Root.Focus.Current.Name);

        menu.Press(UiKey.Back);
        menu.Settle();
        menu.Go("Shop");
        Assert.StartsWith("See ", menu.Root.Focus.Current.Name);
    }

    [Fact]
    public void Prices_in_the_garage_follow_the_wallet()
    {
        using var menu = new MenuGame();
        menu.Go("Garage");
        menu.Host.Get<Messenger>().Publish(Topics.UI.CAROUSEL_CAR_SELECTED, "solista");
        GameEconomyManager.Instance.SetMoney(0);
        menu.Settle();
        Assert.Equal(Palette.Brake, menu.Find<Label>("Price")!.Color);
        GameEconomyManager.Instance.SetMoney(int.MaxValue);
        menu.Settle();
        Assert.Equal(Palette.Paper, menu.Find<Label>("Price")!.Color);
    }

    [Fact]
    public void Every_second_visit_brings_the_gift_and_then_two_questions()
    {
        _game.Get<RemoteLinks>().StoreUrl = "https://example.org";
        var (handler, economy) = (new RateUsHandler(), GameEconomyManager.InitGO());
        List<int> due = [];
        for (int visit = 1; visit <= 12; visit++)
        {
            var menu = new MainMenuScreen();
            if (handler.Create(_game, menu) is not null)
                due.Add(visit);
            Assert.Null(handler.Create(_game, menu));
            if (visit == 2)
                economy.TakeGift("firstTimeRating");
        }

        Assert.Equal([2, 4, 6], due);
    }
}
