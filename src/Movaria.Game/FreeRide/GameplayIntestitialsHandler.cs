/*
 * Runs a repeating timer during free rides that ends in an interstitial. OnStarted switches the
 * part on only when ads are shown, the configuration allows it and the mode is free ride, and it
 * sets the first due time. From then on OnFrame does nothing until _due, waits for a loaded ad,
 * counts down with notices, shows the ad and starts the next round.
 */
using Movaria.Game.Ads;
using Movaria.Game.Driving;
using Movaria.Game.Hud;
using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.FreeRide;

/// <summary>Brings a commercial into long free rides now and then, and announces it. As shipped, there is none to bring.</summary>
public sealed class GameplayIntestitialsHandler : HudPart, IOnEveryHud
{
    private const int AD_INCOMING_INFO_DURATION = 3;

    private const float AD_WILL_BE_SHOWN_DELAY = 0.3f;

    [Inject]
    private InitializationHandler _configuration;

    [Inject]
    private Strings _strings;

    private AdsManager? _ads;
    private int _secondsLeft = AD_INCOMING_INFO_DURATION;
    private double _due;
    private bool _hasAskedForOne;

    public static bool ShouldScheduleFreeRideInterstitial(bool showAds, bool enabled) => showAds && enabled;

    protected override void OnStarted()
    {
        var ads = _ads = World.Find<AdsManager>();
        Enabled =
            ShouldScheduleFreeRideInterstitial(ads?.ShowAds == true, _configuration.FreeRideInterstitial)
            && GameStateManager.Mode is FreeRoamGameState;
        _due = Time.Now + _configuration.FreeRideInterstitialDelay;
    }

    protected override void OnFrame(VehicleController car)
    {
        if (Time.Now < _due || _ads.Alive is not { } ads)
            return;

        // Checked only before the first notice: once the countdown runs, it goes on to its end.
        // Until an ad is loaded this is polled on each frame, so the flag keeps the request to one
        // a round.
        if (_secondsLeft == AD_INCOMING_INFO_DURATION && !ads.InterstitialLoaded)
        {
            if (!_hasAskedForOne)
                ads.LoadInterstitial();
            _hasAskedForOne = true;
            return;
        }

        // If _due is second 10, the notices say 3, 2 and 1 at 10, 11 and 12, and the ad is called
        // for at 13.
        if (_secondsLeft > 0)
        {
            Object.Get<UISinglePlayer>()?.Notification.Show(_strings.Get("COMMERCIAL_INCOMING", _secondsLeft), isPositive: true);
            _secondsLeft--;
            _due = Time.Now + 1;
            return;
        }

        ads.ShowInterstitialDelayed(AD_WILL_BE_SHOWN_DELAY);
        (_secondsLeft, _hasAskedForOne) = (AD_INCOMING_INFO_DURATION, false);
        _due = Time.Now + AD_WILL_BE_SHOWN_DELAY + _configuration.FreeRideInterstitialDelay;
    }
}
