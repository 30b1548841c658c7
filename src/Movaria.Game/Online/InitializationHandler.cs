/*
 * Reads each configuration key once and offers the results as typed properties. Initialize asks
 * the RemoteConfigModule for a value, and where it gets null the property mostly keeps what it was
 * built with. Until it has run, readers see the built-in values, so whoever needs the configured
 * ones waits for InitializedTask, which the base completes at the end. NotificationsRemoteConfig
 * and CommunityLinkRemoteConfig have no built-in value and can stay null.
 */
using Movaria.Game.Online.Notifications;
using Keys = Movaria.Game.Online.RemoteConfigKeys;

namespace Movaria.Game.Online;

/// <summary>The configuration as typed values, read once at the start. Each begins as its built-in default and keeps that if there is no better.</summary>
public sealed class InitializationHandler : BaseInitializationHandler
{
    /// <summary>
    /// Serves as the initial value and as the fallback of the resolver, so the property is the same
    /// before and after a start without a configured multiplier.
    /// </summary>
    private const float DefaultSaleMinPriceMultiplier = 0.5f;

    public double FreeRideInterstitialDelay { get; private set; } = 360;
    public bool FreeRideInterstitial { get; private set; } = true;
    public float MultiplayerSaleMinPriceMultiplier { get; private set; } = DefaultSaleMinPriceMultiplier;

    /// <summary>Off while there is no consent popup to show.</summary>
    public bool DisplayEntryPopups { get; private set; } = true;
    /// <summary>
    /// Properties without an initializer begin as 0, false or null, and that is their built-in
    /// default.
    /// </summary>
    public double InterstitialsDelay { get; private set; }
    public ItemPricesRemoteConfig ItemPricesRemoteConfig { get; private set; } = new();
    public MissionEconomyRemoteConfig MissionEconomyRemoteConfig { get; private set; } = new();
    public AdsKeysRemoteConfig AdsKeysRemoteConfig { get; private set; } = new();
    public DailyChallengesRemoteConfig DailyChallengesRemoteConfig { get; private set; } = new();
    public NewUpdateAvailableRemoteConfig NewUpdateAvailableRemoteConfig { get; private set; } = new();
    public DebugModeRemoteConfig DebugModeRemoteConfig { get; private set; } = new();
    public LinksRemoteConfig LinksRemoteConfig { get; private set; } = new();
    public string? CommunityLinkRemoteConfig { get; private set; }
    public bool DisableAdsOnCriticalMemory { get; private set; }
    public bool UsePushNotifications { get; private set; }

    /// <summary>Null if the file has none.</summary>
    public NotificationsRemoteConfig? NotificationsRemoteConfig { get; private set; }
    public bool ShowSpecialOffers { get; private set; }
    public bool RunInBackground { get; private set; }
    public FirstEntryRemoteConfig FirstEntryRemoteConfig { get; private set; } = new();
    public UnlockablesRemoteConfig UnlockablesRemoteConfig { get; private set; } = new();
    /// <summary>
    /// Unlike the others it can also be set from elsewhere in this assembly. Initialize overwrites
    /// such a value only if the configuration has the key.
    /// </summary>
    public bool HatchbackRewardAdUnlockAB { get; internal set; }

    /// <summary>
    /// 0.8 gives 0.8, while null, 0, -1 and NaN all fail the pattern and give 0.5. The upper bound
    /// keeps the cast from turning a huge double into infinity.
    /// </summary>
    public static float ResolveMultiplayerSaleMinPriceMultiplier(double? remoteValue) =>
        remoteValue is > 0 and <= float.MaxValue ? (float)remoteValue : DefaultSaleMinPriceMultiplier;

    public override Task Initialize(RemoteConfigModule config)
    {
        FreeRideInterstitialDelay = config.GetDoubleValue(Keys.FreeRideInterstitialDelay, least: 0) ?? FreeRideInterstitialDelay;
        FreeRideInterstitial = config.GetBoolValue(Keys.FreeRideInterstitial) ?? FreeRideInterstitial;
        // No ?? is needed, since the resolver turns null into the default itself. double.Epsilon
        // is the smallest double above zero, so the range asked for leaves out 0 just as the
        // resolver does.
        MultiplayerSaleMinPriceMultiplier = ResolveMultiplayerSaleMinPriceMultiplier(
            config.GetDoubleValue(Keys.MultiplayerSaleMinPriceMultiplier, double.Epsilon, float.MaxValue)
        );
        DisplayEntryPopups = config.GetBoolValue(Keys.DisplayEntryPopups) ?? DisplayEntryPopups;
        InterstitialsDelay = config.GetDoubleValue(Keys.InterstitialsDelay, least: 0) ?? InterstitialsDelay;
        // A section that is found replaces the whole built-in object; the two are not merged. The
        // same goes for the other calls of Record.
        ItemPricesRemoteConfig = Record(Keys.ItemPricesJson, ItemPricesRemoteConfig);
        MissionEconomyRemoteConfig = Record(Keys.MissionEconomyJson, MissionEconomyRemoteConfig);
        DailyChallengesRemoteConfig = Record(Keys.DailyChallengesJson, DailyChallengesRemoteConfig);
        NewUpdateAvailableRemoteConfig = Record(Keys.NewUpdateAvailableJson, NewUpdateAvailableRemoteConfig);
        AdsKeysRemoteConfig = Record(Keys.AdsKeysJson, AdsKeysRemoteConfig);
        // Bypasses Record, so null is stored as it comes and readers have to expect it.
        NotificationsRemoteConfig = config.GetJsonValue<NotificationsRemoteConfig>(Keys.PushNotificationsJson);
        DebugModeRemoteConfig = Record(Keys.DebugMode, DebugModeRemoteConfig);
        LinksRemoteConfig = Record(Keys.LinksJson, LinksRemoteConfig);
        CommunityLinkRemoteConfig = config.GetStringValue(Keys.CommunityLink);
        DisableAdsOnCriticalMemory = config.GetBoolValue(Keys.DisableAdsOnCriticalMemory) ?? DisableAdsOnCriticalMemory;
        UsePushNotifications = config.GetBoolValue(Keys.UseNotifications) ?? UsePushNotifications;
        ShowSpecialOffers = config.GetBoolValue(Keys.ShowSpecialOffers) ?? ShowSpecialOffers;
        RunInBackground = config.GetBoolValue(Keys.RunInBackground) ?? RunInBackground;
        FirstEntryRemoteConfig = Record(Keys.FirstEntryConfigJson, FirstEntryRemoteConfig);
        UnlockablesRemoteConfig = Record(Keys.UnlockablesJson, UnlockablesRemoteConfig);
        HatchbackRewardAdUnlockAB = config.GetBoolValue(Keys.HatchbackRewardAdUnlockAB) ?? HatchbackRewardAdUnlockAB;
        // Raises OnInitialized and completes InitializedTask. A value read after this call could
        // be missed by those who waited.
        return base.Initialize(config);

        // Gets the property's present value as builtIn and returns that same object if the
        // configuration yields null.
        T Record<T>(string key, T builtIn)
            where T : class => config.GetJsonValue<T>(key) ?? builtIn;
    }
}
