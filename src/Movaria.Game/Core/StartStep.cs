namespace Movaria.Game.Core;

/// <summary>What happens when the game starts, in this order. It matters: later steps read what earlier ones have made.</summary>
public enum StartPlace
{
    AppLifecycle,
    Language,
    Audio,
    Fonts,

    /// <summary>Decides whether the first picture is the intro.</summary>
    LoadingScreen,
    Renderer,

    // Records and time
    Stopwatch,
    OnlineServices,
    GameRoot,
    DeviceInBreadcrumbs,
    MapFiles,
    DebugLogger,
    Records,
    ContentNotices,
    Settings,
    InternetTime,

    // Configuration and picture
    RemoteConfiguration,
    DeveloperMode,
    FirstQuality,
    BatterySaver,
    Cameras,
    CarParts,
    PictureQuality,
    AdsConsent,

    // Managers
    Economy,
    MoneyEffects,
    Goals,
    Cars,
    Inventory,
    Characters,
    Modes,
    Ads,
    DailyChallenges,
    PlayerStats,
    Rewards,
    RaycastHandler,
    ServiceModules,
    Radio,
    Achievements,
    Leaderboard,
    Deeds,

    // The game stands: what is left is to tell of it, and to enter the first state.
    Statistics,
    Duration,
    StartedEvent,
    DeviceInfo,
    StartingMoney,
    FirstState,
}

/// <summary>One step of the game's start.</summary>
public sealed record StartStep(StartPlace Place, Func<GameHost, Task> Run)
{
    public StartStep(StartPlace place, Action<GameHost> run)
        : this(place, game =>
        {
            run(game);
            return Task.CompletedTask;
        }) { }

    /// <summary>If it fails, that is logged and the game starts without it.</summary>
    public bool IsOptional { get; init; }
}

/// <summary>What a folder does when the game starts. It is found by being there.</summary>
public interface IStartSteps
{
    IEnumerable<StartStep> Steps { get; }
}
