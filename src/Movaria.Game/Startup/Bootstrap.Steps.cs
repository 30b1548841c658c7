using Movaria.Cars.Design;
using Movaria.Game.Audio;
using Movaria.Game.Cameras;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.City;
using Movaria.Game.Core;
using Movaria.Game.Economy;
using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.Looks.Parts;
using Movaria.Game.Menus.Money;
using Movaria.Game.Online;
using Movaria.Game.Options;
using Movaria.Game.Options.Quality;
using Movaria.Game.Progress;
using Movaria.Game.Rules;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Game.Texts;

namespace Movaria.Game.Startup;

public sealed partial class Bootstrap
{
    // The order is the contract: later steps read what earlier ones have made.
    private Step[] Steps() =>
        [
            // Core services
            Needed("AppLifecycleTracker", () => AppLifecycleTracker.InitGO()),
            Needed("Localization", _game.Get<LocalizationSelector>().SetSelectedLanguage),
            Needed("AudioManager", () => AudioManager.Initialize()),
            Needed("FontsManager", FontsManager.Initialize),
            Needed("LoadingScreen", ShowLoadingScreen),
            Needed("Renderer", () => _game.Get<RendererMaker>().Prepare().Forget()),
            // Session, records and time
            Needed("GameSessionInfo", _game.Get<GameSessionInfo>().Init),
            Optional("Stopwatch", _watch.Start),
            Optional("OnlineServices", StartOnlineServices),
            Optional("GameRoot", () => GameRoot.InitGO()),
            Optional("FaultlogBreadcrumbs", FaultlogBreadcrumbs.SetDeviceInfo),
            Optional("MapFiles", () => _game.Get<MapMaker>().CheckFiles().Forget()),
            Optional("DebugFaultlogLogger", () => DebugFaultlogLogger.InitGO()),
            Needed("PersistentDataManager", () => SaveNotices.InitGO().OpenRecords()),
            Optional("ContentNotices", () => ContentNotices.InitGO()),
            Needed("SettingsManager", () => SettingsManager.InitGO()),
            // Configuration
            Optional("InternetTime", () => _game.Get<InternetTime>().EnsureAccurateAsync(5)),
            Optional("ApplyRemoteConfiguration", ApplyRemoteConfiguration),
            Optional("AutoSetQuality", AutoSetQuality),
            Optional("BatterySaver", () => BatterySaver.InitGO()),
            // Assets
            Needed("CameraData", _game.Get<CameraData>().ResetState),
            Needed("TuningController", () => _game.Get<CarPartRespository>()),
            Needed("LoadGraphicsSettings", () => RunLoadStep(new LoadGraphicsSettingsStep())),
            // Managers
            Needed("GameEconomyManager", () => GameEconomyManager.InitGO()),
            Optional("MoneyEffectManager", () => MoneyEffectManager.InitGO()),
            Needed("CarsManager", StartCarsManager),
            Needed("InventoryManager", () => InventoryManager.InitGO(Configuration.FirstEntryRemoteConfig.SelectStartingCar)),
            .. _modes.Select(mode => Needed(mode.GetType().Name, () => mode.Run(_game))),
            Needed("RewardPenaltyManager", () => RewardPenaltyManager.InitGO()),
            Needed("RaycastHandler", () => RaycastHandler.InitGO()),
            Optional("RadioManager", () => RadioManager.InitGO()),
            Optional("LeaderboardManager", () => LeaderboardManager.InitGO()),
            // Finish
            Optional("StatsController", () => StatsController.InitGO()),
            Optional("Duration", () => Log.Info($"BOOTSTRAP: It took {_watch.ElapsedMilliseconds} ms to initialize")),
            Optional("BoostrapInitializedEvent", AnalyticsEvents.LogBoostrapInitializedEvent),
            Optional("DeviceInfo", () => Log.Info(DeviceInfo.Summary())),
            Optional("SetStartingMoney", SetStartingMoney),
            Needed("GameStateManager", StartGame),
        ];

    private void StartGame() => GameStateManager.InitGO(GreetsPlayer && Configuration.FirstEntryRemoteConfig.ShowTutorial);

    private async Task StartCarsManager()
    {
        var designs = _game.Get<CarDesigns>();
        await _game.Dispatcher.InBackground(() => designs.All);
        CarsManager.InitGO();
    }

    private async Task ShowLoadingScreen()
    {
        await RunLoadStep(new ShowLoadingScreenStep(instant: true));
        // The player sees it before anything slow begins.
        await Wait.NextFrame();
        await Wait.EndOfFrame();
    }

    private Task RunLoadStep(ILoadSceneStep step) => step.Run(new LoadRun(_game, UntilDestroyed));
}
