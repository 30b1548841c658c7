using Movaria.Game.Economy;
using Movaria.Game.Online;
using Movaria.Game.Texts;

namespace Movaria.Game.Ads;

/// <summary>Pays for a commercial, and then waits some minutes until it does so again.</summary>
public sealed class TopBarAd : Element, ITicker
{
    private readonly AdsManager? _ads = GameHost.Current.World.Find<AdsManager>();
    private readonly Strings _strings;
    private readonly Action<CurrencyType, Element> _fly;
    private readonly Button _button;
    private int _lastCountdownTime = -1;

    /// <param name="fly">Lets what was earned fly to its counter.</param>
    public TopBarAd(Strings strings, Action<CurrencyType, Element> fly)
    {
        (_strings, _fly) = (strings, fly);
        Visible = _ads.IsAlive;
        Add(_button = new Button("", ButtonKind.Quiet, Symbol.Video).Named("TopAd").OnClick(WatchAd));
        Tick(0);
    }

    public bool Tick(float seconds)
    {
        if (_ads.Alive is not { } ads)
            return false;

        int left = ads.CanWatchAd ? 0 : (int)ads.GetMainScreenAdTimespan.TotalSeconds;
        _button.Enabled = left == 0 && ads.IsRewardedAdLoaded;
        if (left == _lastCountdownTime)
            return Root is not null;

        _lastCountdownTime = left;
        var pay = ads.GetAdInfo(AdLocation.TopBar);
        _button.Text = left == 0 ? $"+{NumberFormatter.Format(pay.Reward)}" : $"{left / 60:00}:{left % 60:00}";
        _button.Tooltip = _strings.Get("COMMERCIAL_WATCH");
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    private void WatchAd() => _ads.Alive?.ShowRewardedVideo(OnRewardedVideoComplete);

    // The bar may have been built anew meanwhile; what was earned is paid all the same.
    private void OnRewardedVideoComplete()
    {
        var economy = GameHost.Current.World.Find<GameEconomyManager>()!;
        if (_ads.Alive is not { CanWatchAd: true } ads)
            return;

        var pay = ads.GetAdInfo(AdLocation.TopBar);
        ads.SaveGarageRewardWatchTime();
        bool isCoins = pay.CurrencyType == CurrencyType.Hard;
        if (isCoins)
            economy.AddCoins(pay.Reward);
        else
            economy.AddMoney(pay.Reward);
        AnalyticsEvents.LogEarnVirtualCurrencyEvent(
            AnalyticsKeywords.Source.WATCH_ADS,
            isCoins ? AnalyticsKeywords.HARD_CURRENCY : AnalyticsKeywords.SOFT_CURRENCY,
            pay.Reward
        );
        _fly(pay.CurrencyType, _button);
    }
}
