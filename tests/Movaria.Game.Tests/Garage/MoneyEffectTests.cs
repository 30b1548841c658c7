using Movaria.Game.Core;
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
        var (messenger, overlay) = (game.Host.Get<Messenger>(), game.Host.Get<UiRoot>().Overlay.Content);
        Vector3 start = new(300, 500, 0),
            money = new(1000, 50, 0),
            coins = new(1200, 50, 0);
        using var pause = game.Host.Time.Paused.Take();
        messenger.Publish(Topics.UI.PLAY_MONEY, (start, money));
        messenger.Publish(Topics.UI.PLAY_COINS, (start, coins));
        var swarms = overlay.Children.SelectMany(layer => layer.Children).OfType<CurrencySwarm>().ToList();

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
        var overlay = game.Host.Get<UiRoot>().Overlay.Content;
        var effect = game.Host.Get<CurrencyEffectState>();
        IEnumerable<CurrencySwarm> Swarms() => overlay.Children.SelectMany(layer => layer.Children).OfType<CurrencySwarm>();
        game.Host.StepFor(1);
        var (money, coins) = (MoneyEffectManager.CentreOf(TopMasterElement.MoneyTarget!), MoneyEffectManager.CentreOf(TopMasterElement.CoinsTarget!));

        effect.SetCurrencyEffectToPlay(money: true);
        effect.SetCurrencyEffectToPlay(money: false);
        effect.PlayCurrencyEffect();
        Assert.Equal(
            [(CurrencyType.Hard, coins.AsVector2()), (CurrencyType.Soft, money.AsVector2())],
            Swarms().Select(swarm => (swarm.Currency, swarm.Target))
        );

        game.Host.StepFor(5);
        game.Host.World.Find<TopMasterElement>()!.Object.DestroyNow();
        effect.PlayCurrencyEffect(CurrencyEffectType.MoneyAndCoin);
        Assert.Empty(Swarms());
    }
}
