using Movaria.Game.Economy;
using Movaria.Game.Texts;

namespace Movaria.Game.Ads;

/// <summary>Pays for a commercial, and then waits some minutes until it does so again. All such buttons wait together.</summary>
public sealed class RewardVideoButton : Element, ITicker
{
    private readonly AdsManager? _ads = GameHost.Current.World.Find<AdsManager>();
    private readonly AdLocation _location;
    private readonly Action<CurrencyType, Element> _fly;
    private readonly Button _button;
    private int _lastCountdownTime = -1;

    /// <param name="fly">Lets what was earned fly to its counter.</param>
    public RewardVideoButton(AdLocation location, Strings strings, Action<CurrencyType, Element> fly)
    {
        (_location, _fly) = (location, fly);
        Visible = _ads.IsAlive;
        var kind = location == AdLocation.MainScreen ? ButtonKind.Secondary : ButtonKind.Quiet;
        Add(_button = new Button("", kind, Symbol.Video).Named($"{location}Ad").Hint(strings.Get("COMMERCIAL_WATCH")).OnClick(WatchAd));
        Tick(0);
    }

    public bool Tick(float seconds)
    {
        if (_ads.Alive is not { } ads)
            return false;

        int left = ads.CanWatchAd ? 0 : (int)ads.GetMainScreenAdTimespan.TotalSeconds;
        _button.Enabled = left == 0 && ads.CanShowRewardedVideo;
        if (left == _lastCountdownTime)
            return Root is not null;

        _lastCountdownTime = left;
        _button.Text = left == 0 ? NumberFormatter.Signed(ads.GetAdInfo(_location).Reward) : TimeFormatter.Duration(left);
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    private void WatchAd() => _ads.Alive?.ShowRewardedVideo(OnRewardedVideoComplete);

    // The view may have been built anew meanwhile; what was earned is paid all the same.
    private void OnRewardedVideoComplete()
    {
        if (_ads.Alive is not { } ads)
            return;
        var pay = ads.GetAdInfo(_location);
        if (ads.PayForCommercial(pay.CurrencyType, pay.Reward))
            _fly(pay.CurrencyType, _button);
    }
}
