namespace Movaria.Game.Online;

/// <summary>Tells the event log once what machine and version its events come from.</summary>
public sealed class GameAnalytics(AnalyticsModule analyticsModule, Preferences preferences, Log log)
{
    public AnalyticsModule AnalyticsModule => analyticsModule;

    public Task Initialize()
    {
        try
        {
            // All modules have been started by now. One that has failed never gets ready.
            if (analyticsModule.IsInitialized)
                InitializeGlobalParameters();
        }
        catch (Exception exception)
        {
            log.Error(exception, "The event log doesn't know the machine");
        }

        return Task.CompletedTask;
    }

    public void InitializeGlobalParameters()
    {
        analyticsModule.SetUserProperty("device_id", DeviceInfo.GetDeviceId(preferences));
        analyticsModule.SetUserProperty("device_model", DeviceInfo.Unavailable);
        analyticsModule.SetUserProperty("os", System.Runtime.InteropServices.RuntimeInformation.OSDescription);
        analyticsModule.SetUserProperty("country", PlatformUtils.GetCountry());
        analyticsModule.SetUserProperty("language", PlatformUtils.GetLanguage());
        analyticsModule.SetUserProperty("app_version", $"v{DeviceInfo.Version}_{PlatformUtils.GetBundleVersionCode()}");
    }
}

/// <summary>The local log needs no preparation.</summary>
public sealed class GameFaultlog
{
    public Task Initialize() => Task.CompletedTask;
}
