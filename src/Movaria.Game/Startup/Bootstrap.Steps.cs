using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.States;

namespace Movaria.Game.Startup;

public sealed partial class Bootstrap
{
    // The order is the contract: later steps read what earlier ones have made.
    private Step[] Steps() =>
        [
            // Core services
            Later("AppLifecycleTracker"),
            Later("Localization"),
            Later("AudioManager"),
            Later("FontsManager"),
            Needed("LoadingScreen", ShowLoadingScreen),
            // Session, records and time
            Needed("GameSessionInfo", _game.Get<GameSessionInfo>().Init),
            Optional("Stopwatch", _watch.Start),
            Later("AnalyticsModule"),
            Later("FaultlogBreadcrumbs"),
            Later("DebugFaultlogLogger"),
            Later("PersistentDataManager"),
            Later("SettingsManager"),
            // Configuration
            Later("InternetTime"),
            Later("ApplyRemoteConfiguration"),
            Later("AutoSetQuality"),
            Later("AdsConsent"),
            // Assets
            Later("CameraData"),
            Later("TuningController"),
            Needed("LoadGraphicsSettings", () => RunLoadStep(new LoadGraphicsSettingsStep())),
            // Managers
            Later("SocialLogin"),
            Later("GameEconomyManager"),
            Later("MilestonesManager"),
            Later("DailyObjectivesManager"),
            Later("CarsManager"),
            Later("InventoryManager"),
            Later("ProgressionMissionManager"),
            Later("MissionsEconomyManager"),
            Later("AdsManager"),
            Later("OffersManager"),
            Later("InputManager"),
            Later("DailyChallengesManager"),
            Later("SpecialOffersManager"),
            Later("CharacterCustomizeManager"),
            Later("PlayerStatsManager"),
            Later("RewardPenaltyManager"),
            Later("RaycastHandler"),
            Later("DatabaseManager"),
            Later("PlayerBlip"),
            Later("LocalizedAudioManager"),
            Later("RadioManager"),
            Later("AchievementsManager"),
            Later("LeaderboardManager"),
            Later("Attribution"),
            // Finish
            Later("BuildVersionResolver"),
            Optional("Duration", () => Log.Info($"BOOTSTRAP: It took {_watch.ElapsedMilliseconds} ms to initialize")),
            Later("BoostrapInitializedEvent"),
            Later("DeviceInfo"),
            Later("SetStartingMoney"),
            Needed("GameStateManager", StartGame),
        ];

    private void StartGame() => GameStateManager.InitGO(showFirstTimeTutorial: false);

    private async Task ShowLoadingScreen()
    {
        await RunLoadStep(new ShowLoadingScreenStep(instant: true));
        // The player sees it before anything slow begins.
        await Wait.NextFrame();
        await Wait.EndOfFrame();
    }

    private Task RunLoadStep(ILoadSceneStep step) => step.Run(new LoadRun(_game, UntilDestroyed));
}
