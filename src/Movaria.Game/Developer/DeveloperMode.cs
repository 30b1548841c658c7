using Movaria.Game.Ads;
using Movaria.Game.Online;

namespace Movaria.Game.Developer;

/// <summary>
/// Tools for those who make the game, out of every player's way. The configuration names the devices that have them, by the
/// ids that their logs tell. Once on, it stays on until the game ends.
/// </summary>
public sealed class DeveloperMode(Preferences preferences, Log log)
{
    private bool _showFPS,
        _adsTestSuite;

    public bool IsEnabled { get; set; }

    /// <summary>They remember what they have done last.</summary>
    public IReadOnlyList<DeveloperTool> Tools => field ??= Feature.FindAll<DeveloperTool>(typeof(DeveloperMode).Assembly);

    public bool ShowFPS => _showFPS && IsEnabled;

    public bool AdsTestSuiteEnabled => _adsTestSuite && IsEnabled;

    /// <summary>Of several entries for this device, the first counts.</summary>
    public void Initialize(DebugModeRemoteConfig? remoteConfig)
    {
        string deviceId = DeviceInfo.GetDeviceId(preferences);
        log.Info($"[{nameof(DeveloperMode)}] Device id: {deviceId}");
        if (remoteConfig?.DebugModeEntries?.Find(entry => entry?.DeviceId == deviceId) is not { } found)
            return;
        IsEnabled = true;
        _adsTestSuite = remoteConfig.TestAdsEnabled && found.TestAdsEnabled;
    }

    public void ToggleFPS(bool value)
    {
        _showFPS = value;
        if (ShowFPS)
            FpsCounter.InitGO();
        else
            FpsCounter.InstanceOrNull?.Object.Destroy();
    }

    /// <summary>From now on the log also tells what each commercial has brought.</summary>
    public void LaunchTestSuite()
    {
        if (AdsTestSuiteEnabled)
            AdsManager.InstanceOrNull?.IsVerbose = true;
    }
}
