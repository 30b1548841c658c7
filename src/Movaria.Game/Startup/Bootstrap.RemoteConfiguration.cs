using Movaria.Game.Core;
using Movaria.Game.Economy;
using Movaria.Game.Online;
using Movaria.Game.Online.Notifications;
using Movaria.Game.Progress.Unlocks;
using Movaria.Game.Saving;

namespace Movaria.Game.Startup;

public sealed partial class Bootstrap
{
    private InitializationHandler Configuration => _game.Get<InitializationHandler>();

    private bool GreetsPlayer => _game.Get<GameOptions>().GreetsPlayer;

    /// <summary>Hands each value to whoever uses it.</summary>
    private async Task ApplyRemoteConfiguration()
    {
        Log.Info("[InitializationHandler Time] Await InitializedTask (ApplyRemoteConfiguration) - START");
        await _game.Get<SocialModule>().ReadConfiguration();
        Log.Info("[InitializationHandler Time] Await InitializedTask (ApplyRemoteConfiguration) - END");
        var links = _game.Get<RemoteLinks>();
        try
        {
            ApplyRemoteConfiguration(links);
            Log.Info("[Bootstrap] Remote configuration applied.");
        }
        catch (Exception exception)
        {
            // Values that were handed out before stay as they are.
            links.CanUseNotifications = false;
            Log.Warning($"[Bootstrap] Remote configuration failed or delayed: {exception}");
        }
    }

    private void ApplyRemoteConfiguration(RemoteLinks links)
    {
        var preferences = _game.Get<Preferences>();

        links.CanUseNotifications = Configuration.UsePushNotifications;
        if (links.CanUseNotifications)
        {
            if (Configuration.NotificationsRemoteConfig is null)
                Log.Warning("[Bootstrap] Notifications remote config missing; using built-in defaults.");
            _game.Get<PushNotificationScheduler>().ConfigureFromRemote(Configuration.NotificationsRemoteConfig ?? new());
        }

        PushNotificationHolder.InitGO();

        preferences.Set(Constants.CAN_SHOW_POPUPS_ON_FIRST_ENTRY, GreetsPlayer && Configuration.DisplayEntryPopups ? 1 : 0);
        foreach (var price in Configuration.ItemPricesRemoteConfig.ItemPrices ?? [])
            _game.Get<ItemPriceRepo>().UpdateItemPriceData(price.Id, price.CurrencyType, price.Price);
        links.CommunityLink = Configuration.CommunityLinkRemoteConfig;
        (links.MoreGames, links.Pages) = (Configuration.LinksRemoteConfig.MoreGames, Configuration.LinksRemoteConfig.Pages ?? []);
        FaultlogBreadcrumbs.SetDisableAdsOnCriticalMemory(Configuration.DisableAdsOnCriticalMemory);
        _game.RunInBackground = Configuration.RunInBackground;

        var update = Configuration.NewUpdateAvailableRemoteConfig;
        preferences.Set(Constants.CHECK_FOR_NEW_UPDATE_AVAILABLE, update.Check_version ? 1 : 0);
        preferences.Set(Constants.NEW_UPDATE_VERSION, update.Latest_version);
        links.StoreUrl = update.StoreUrl;

        _game.Get<IUnlocksService>().UpdateValues(Configuration.UnlockablesRemoteConfig.Entries);
    }

    // The record decides, not the preferences: a player who has lost only those keeps the balance.
    private void SetStartingMoney()
    {
        if (_game.Get<PersistentDataManager>().HadFile<EconomyData>())
            return;

        var entry = Configuration.FirstEntryRemoteConfig;
        GameEconomyManager.Instance.SetMoney(entry.SelectStartingCar ? entry.StartingMoneyBuyCar : entry.StartingMoneyWithCar);
    }
}
