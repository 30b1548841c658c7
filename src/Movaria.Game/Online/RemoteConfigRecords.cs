namespace Movaria.Game.Online;

// The members are spelt as in the configuration file. A list is null where the file says so.

public sealed class FirstEntryRemoteConfig
{
    /// <summary>Off while there is no tutorial to play.</summary>
    public bool ShowTutorial { get; init; }
    public bool SelectStartingCar { get; init; }
    public int StartingMoneyWithGolf { get; init; } = 10_000;
    public int StartingMoneyBuyCar { get; init; } = 40_000;
}

public sealed class NewUpdateAvailableRemoteConfig
{
    public bool Check_version { get; init; }
    public int Latest_version { get; init; }
    public string? AndroidUrl { get; init; }
    public string? iOSUrl { get; init; }
}

public sealed class DebugModeRemoteConfig
{
    public bool Enabled { get; init; }
    public bool TestAdsEnabled { get; init; }
    public List<DebugModeEntry>? DebugModeEntries { get; init; }
}

public sealed record DebugModeEntry(string DeviceId, string DisplayName, bool TestAdsEnabled);
