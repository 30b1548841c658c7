using Movaria.Game.Core;
using Movaria.Game.Online;

namespace Movaria.Game.Startup;

public sealed partial class Bootstrap
{
    private InitializationHandler Configuration => _game.Get<InitializationHandler>();

    private Task StartOnlineServices()
    {
        // It listens from the moment it exists.
        _game.Get<ErrorMonitoring>();
        return _game.Get<SocialModule>().Initialize();
    }

    /// <summary>Hands each value to whoever uses it. The file has been read by now; where it couldn't be, the built-in values go.</summary>
    private void ApplyRemoteConfiguration()
    {
        var links = _game.Get<RemoteLinks>();
        var preferences = _game.Get<Preferences>();

        links.CanUseNotifications = Configuration.UsePushNotifications;
        preferences.Set(Constants.CAN_SHOW_POPUPS_ON_FIRST_ENTRY, Configuration.DisplayEntryPopups ? 1 : 0);
        links.DiscordLink = Configuration.DiscordLinkRemoteConfig;
        FaultlogBreadcrumbs.SetDisableAdsOnCriticalMemory(Configuration.DisableAdsOnCriticalMemory);
        _game.RunInBackground = Configuration.RunInBackground;

        var update = Configuration.NewUpdateAvailableRemoteConfig;
        preferences.Set(Constants.CHECK_FOR_NEW_UPDATE_AVAILABLE, update.Check_version ? 1 : 0);
        preferences.Set(Constants.NEW_UPDATE_VERSION, update.Latest_version);
        (links.AndroidStoreUrl, links.iOSUrl) = (update.AndroidUrl, update.iOSUrl);

        Log.Info("[Bootstrap] Remote configuration applied.");
    }
}
