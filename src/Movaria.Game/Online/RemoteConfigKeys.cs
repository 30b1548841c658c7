/*
 * Keeps in one place the keys under which RemoteConfigModule looks up its settings. The text has
 * to match the configuration to the letter, as a key that isn't found gives null and a log line;
 * the constant's name is free, as MultiplayerSaleMinPriceMultiplier with "min_price_multiplier"
 * shows.
 */
namespace Movaria.Game.Online;

/// <summary>The keys of <c>content/configuration.json</c>.</summary>
public static class RemoteConfigKeys
{
    public const string FreeRideInterstitialDelay = "free_ride_interstitial_delay";
    public const string FreeRideInterstitial = "free_ride_interstitial";
    public const string MultiplayerSaleMinPriceMultiplier = "min_price_multiplier";
    public const string DisplayEntryPopups = "display_entry_popups";
    public const string InterstitialsDelay = "interstitials_delay";
    public const string ItemPricesJson = "item_prices_json";
    public const string MissionEconomyJson = "mission_economy_version_2_json";
    public const string DailyChallengesJson = "daily_challenges_json";
    public const string NewUpdateAvailableJson = "new_update_available_json";
    public const string AdsKeysJson = "ads_keys_json";
    public const string PushNotificationsJson = "push_notifications_json";
    public const string DebugMode = "debug_mode";
    /// <summary>
    /// Holds only from the game's own values: RemoteConfigModule removes this key from a server's
    /// answer, and likewise any key that the game itself doesn't have.
    /// </summary>
    public const string Server = "server";
    public const string LinksJson = "links_json";
    public const string CommunityLink = "community_link";
    public const string DisableAdsOnCriticalMemory = "disable_ads_on_critical_memory";
    public const string UseNotifications = "can_use_notifications";
    public const string ShowSpecialOffers = "show_special_offers";
    public const string RunInBackground = "run_in_background";
    public const string FirstEntryConfigJson = "first_entry_config_json";
    public const string UnlockablesJson = "unlockables_json";
    public const string HatchbackRewardAdUnlockAB = "unlock_hatchback_with_ad";
}
