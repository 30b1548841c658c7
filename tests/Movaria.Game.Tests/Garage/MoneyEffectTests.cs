using Movaria.Game.Economy;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Tests.Garage;

public sealed class MoneyEffectTests
{
    [Fact]
    public void Two_flights_at_once_each_arrive_at_their_own_counter_also_in_a_pause()
    {
        using var game = StartedGame.InGarage();
        var messenger = game.Host.Get<Messenger>();
        Vector3 start = new(300, 500, 0),
            money = new(1000, 50, 0),
            coins = new(1200, 50, 0);
        using var pause = game.Host.Time.Paused.Take();
        messenger.Publish(Topics.UI.PLAY_MONEY, (start, money));
        messenger.Publish(Topics.UI.PLAY_COINS, (start, coins));
        var swarms = SwarmsIn(game).ToList();

        game.Host.StepFor(MoneyEffectManager.AnimationDuration(start, coins) + 0.1f);

        Assert.Equal(
            [(CurrencyType.Soft, money.AsVector2(), 20), (CurrencyType.Hard, coins.AsVector2(), 20)],
            swarms.Select(swarm => (swarm.Currency, swarm.Target, swarm.Arrived))
        );
        Assert.All(swarms, swarm => Assert.Null(swarm.Parent));
    }

    [Fact]
    public void What_a_lesson_has_paid_flies_from_the_middle_of_the_screen_to_the_bar_once_there_is_one()
    {
        using var game = StartedGame.InGarage();
        var effect = game.Host.Get<CurrencyEffectState>();
        game.Host.StepFor(1);
        var (money, coins) = (MoneyEffectManager.CentreOf(TopMasterElement.MoneyTarget!), MoneyEffectManager.CentreOf(TopMasterElement.CoinsTarget!));

        effect.SetCurrencyEffectToPlay(money: true);
        effect.SetCurrencyEffectToPlay(money: false);
        effect.PlayCurrencyEffect();
        Assert.Equal(
            [(CurrencyType.Hard, coins.AsVector2()), (CurrencyType.Soft, money.AsVector2())],
            SwarmsIn(game).Select(swarm => (swarm.Currency, swarm.Target))
        );

        game.Host.StepFor(5);
        game.Host.World.Find<TopMasterElement>()!.Object.DestroyNow();
        effect.PlayCurrencyEffect(CurrencyEffectType.MoneyAndCoin);
        Assert.Empty(SwarmsIn(game));
    }

    [Fact]
    public void What_a_lesson_has_paid_flies_in_the_menu_after_the_popup_that_greets_the_player()
    {
        using var game = StartedGame.InGarage();
        game.Host.StepFor(1);
        var (bar, popups) = (game.Host.World.Find<TopMasterElement>()!, game.Host.Get<UiRoot>().Popups);
        var greeting = new Popup(new Label("Day 1"));
        bar.Close();
        game.Host.StepFor(1);
        game.Host.Get<Preferences>().Set(TopMasterElement.WonMoneyKey, (int)CurrencyEffectType.Money);

        bar.Open();
        popups.Show(greeting);
        game.Host.StepFor(3);
        Assert.Empty(SwarmsIn(game));

        popups.Withdraw(greeting);
        Assert.True(game.Host.StepUntil(() => SwarmsIn(game).Any()));
    }

    private static IEnumerable<CurrencySwarm> SwarmsIn(StartedGame game) =>
        game.Host.Get<UiRoot>().Overlay.Content.Children.SelectMany(layer => layer.Children).OfType<CurrencySwarm>();
}
