using Movaria.Game.Audio;
using Movaria.Game.Online;

namespace Movaria.Game.Ads;

// A commercial on the screen.
public sealed partial class AdsManager
{
    /// <summary>The reward is handed over in a frame of its own, when the commercial has gone.</summary>
    /// <param name="onComplete">Only if it was earned.</param>
    public async void ShowRewardedVideo(Action onComplete)
    {
        if (await ShowRewarded())
            onComplete();
    }

    protected override void OnCreated()
    {
        _memoryUsage = new MemoryUsage(Time);
        var keys = _configuration.AdsKeysRemoteConfig;
        _interstitialLoader = new AdLoader(ADS_INTERSTITIAL, keys.InterstitialAdUnitId, _service, Time, Tell, "Interstitial");
        _rewardedLoader = new AdLoader(ADS_REWARDED, keys.RewardKey, _service, Time, Tell, "Rewarded");
        _saves.GetDataHandler<AdsDataHandler>().HandTo(TakeRecord, UntilDestroyed);
        Tell("Created AdsManager instance");
        LoadRewardedVideo();
        LoadInterstitial();
    }

    protected override void OnFrame()
    {
        if (_configuration.DisableAdsOnCriticalMemory)
            _memoryUsage.Look();
    }

    /// <returns>Whether it was watched to its end.</returns>
    public async Task<bool> ShowRewarded()
    {
        if (!IsSafe || IsShowingRewardedVideo)
            return false;

        if (!IsRewardedAdLoaded)
        {
            LoadRewardedVideo();
            return false;
        }

        IsShowingRewardedVideo = true;
        AdResult result;
        try
        {
            result = await Show(_rewardedLoader, isRewarded: true);
        }
        finally
        {
            IsShowingRewardedVideo = false;
            LoadRewardedVideo();
        }

        if (!result.HasEarnedReward)
            return false;
        Tell("Rewarded reward received");
        AnalyticsEvents.LogRewardedAdCompletedEvent(result.Network, _rewardedLoader.Unit, ADS_REWARDED, result.RewardType, result.RewardValue);
        await Wait.NextFrame();
        return true;
    }

    private async Task RunInterstitial()
    {
        (IsShowingInterstitial, _lastInterstitialShowTime) = (true, Time.Now);
        try
        {
            await Show(_interstitialLoader, isRewarded: false);
        }
        finally
        {
            IsShowingInterstitial = false;
            LoadInterstitial();
        }
    }

    private async Task<AdResult> Show(AdLoader loader, bool isRewarded)
    {
        using var silence = AudioManager.InstanceOrNull?.MuteMaster();
        FaultlogBreadcrumbs.SetAdShowing(loader.Name, true);
        try
        {
            Tell($"{loader.Kind} displayed");
            var result = await _service.Show(loader.Unit, isRewarded);
            if (!result.WasShown)
            {
                Log.Warning($"{LogPrefix} {loader.Kind} display failed: NotShown - {loader.Unit}");
                return result;
            }

            Tell($"{loader.Kind} hidden");
            if (IsVerbose)
                Tell($"{loader.Unit}: {result.Network} paid {result.Revenue} USD");
            if (isRewarded && result.Revenue > 0)
                Tell("Rewarded revenue paid");
            AnalyticsEvents.LogAdImpressionEvent(result.Network, loader.Unit, loader.Name, result.Revenue);
            return result;
        }
        finally
        {
            FaultlogBreadcrumbs.SetAdShowing(loader.Name, false);
            Tell("Reset volume");
        }
    }

    private void Tell(string line) => Log.Info($"{LogPrefix} {line}");
}
