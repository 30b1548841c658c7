using Movaria.Game.Audio;
using Movaria.Game.Economy;

namespace Movaria.Game.Menus.Money;

/// <summary>Lets banknotes or coins burst out at one point of the interface and fly to another, over all screens.</summary>
public sealed class MoneyEffectManager : Manager<MoneyEffectManager>
{
    private static readonly Vector2 UsualScaleAndRadius = new(3, 200);

    private readonly Element _layer = new() { Inert = true };

    /// <summary>The middle of an element, as the topics want it.</summary>
    public static Vector3 CentreOf(Element element)
    {
        var area = element.ToLayer(element.LocalBounds);
        return new(area.MidX, area.MidY, 0);
    }

    /// <summary>From where something was earned to its counter, by default that of the top bar.</summary>
    public static void LetFly(CurrencyType currency, Element from, Element? counter = null)
    {
        counter ??= currency == CurrencyType.Soft ? TopMasterElement.MoneyTarget : TopMasterElement.CoinsTarget;
        if (counter is not null)
            InstanceOrNull?.Play(currency, CentreOf(from), CentreOf(counter), UsualScaleAndRadius);
    }

    /// <summary>Seconds after which the last one has arrived.</summary>
    public static float AnimationDuration(Vector3 startPos, Vector3 targetPos) =>
        CurrencySwarm.DurationOf(Vector3.Distance(startPos, targetPos) + UsualScaleAndRadius.Y);

    protected override void OnCreated()
    {
        Object.Add(new Screen { Content = _layer, Depth = ScreenDepth.Effect });
        Listen(Topics.UI.PLAY_MONEY, way => Play(CurrencyType.Soft, way.From, way.To, UsualScaleAndRadius));
        Listen(Topics.UI.PLAY_MONEY_SIZED, way => Play(CurrencyType.Soft, way.From, way.To, way.Size));
        Listen(Topics.UI.PLAY_COINS, way => Play(CurrencyType.Hard, way.From, way.To, UsualScaleAndRadius));
        Listen(Topics.Currency.CURRENCY_CHANGED_MONEY, () => PlayToBar(CurrencyType.Soft, TopMasterElement.MoneyTarget));
        Listen(Topics.Currency.CURRENCY_CHANGED_COINS, () => PlayToBar(CurrencyType.Hard, TopMasterElement.CoinsTarget));
    }

    private void PlayToBar(CurrencyType currency, Element? counter)
    {
        if (counter is not null)
            Play(currency, CentreOf(_layer), CentreOf(counter), UsualScaleAndRadius);
    }

    private void Play(CurrencyType currency, Vector3 from, Vector3 to, Vector2 scaleAndRadius)
    {
        _layer.Add(new CurrencySwarm(currency, from.AsVector2(), to.AsVector2(), scaleAndRadius.X, scaleAndRadius.Y));
        AudioManager.InstanceOrNull?.Play(currency == CurrencyType.Soft ? AudioElementID.UI_Reward_Money : AudioElementID.UI_Reward_Coins);
    }
}
