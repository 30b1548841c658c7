/*
 * Writes notes of the form "key name=value" into the LocalLog that GameHost finds at the time of
 * the call, and drops them if there is none. The setters only choose a key and turn the value into
 * text before SetBreadcrumbs writes it.
 */
namespace Movaria.Game.Online;

/// <summary>Notes where the game is, for whoever reads the local log after a crash. Nothing here throws.</summary>
public static class FaultlogBreadcrumbs
{
    public static void SetBreadcrumbs(string key, string value) => LocalLog.Guarded(() => GameHost.Find<LocalLog>()?.Write($"key {key}={value}"));

    public static void SetLoadingStep(string step) => SetBreadcrumbs("loading_step", step);

    public static void SetScene(string sceneName) => SetBreadcrumbs("scene", sceneName);

    public static void SetGameMode(string gameMode) => SetBreadcrumbs("game_mode", gameMode);

    public static void SetDisableAdsOnCriticalMemory(bool disable) => SetBreadcrumbs("disable_ads_on_critical_memory", disable ? "true" : "false");

    public static void SetAdLoading(string ad, bool isLoading) => SetBreadcrumbs($"{ad}_loading", isLoading ? "true" : "false");

    public static void SetAdShowing(string ad, bool isShowing) => SetBreadcrumbs($"{ad}_showing", isShowing ? "true" : "false");

    /// <summary>
    /// The outer guard covers reading the driver's values and building the summary, which happens
    /// before SetBreadcrumbs enters its own guard.
    /// </summary>
    public static void SetDeviceInfo() =>
        LocalLog.Guarded(() =>
        {
            SetBreadcrumbs("vendor", DeviceInfo.GraphicsVendor);
            SetBreadcrumbs("device_name_gpu", DeviceInfo.GraphicsName);
            SetBreadcrumbs("brand", DeviceInfo.Unavailable);
            SetBreadcrumbs("device_product", DeviceInfo.Unavailable);
            SetBreadcrumbs("gpu_type", DeviceInfo.GraphicsType);
            string summary = DeviceInfo.Summary();
            // Only a summary of more than 910 characters is cut, and then to 900: one of 905 stays
            // whole, one of 911 loses 11.
            SetBreadcrumbs("device_summary", summary.Length > 910 ? summary[..900] : summary);
        });
}
