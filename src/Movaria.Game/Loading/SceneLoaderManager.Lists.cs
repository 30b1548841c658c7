/*
 * Puts together the ordered lists of steps that load or restart a level; nothing is run here.
 * GetLoadSteps picks a list by game state. The single-player, racetrack and tutorial lists share
 * LevelStartSteps, while garage, multiplayer and photo studio spell out their own beginnings. The
 * two hot reload lists start a level again without loading its scene. Each call makes new step
 * objects, and a step that depends on the state is spread in through Only.
 */
using Movaria.Game.Loading.Steps;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Loading.Steps.Minimaps;
using Movaria.Game.Loading.Steps.Missions;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.States;

namespace Movaria.Game.Loading;

// The recipes. What must stay in order: the mission (it sets the spawn point), the gameplay container (it listens for
// the car), the car, then HUD, minimaps and traffic, which all need the car.
public static partial class SceneLoaderManager
{
    /// <summary>
    /// The single-player and tutorial lists hand this one to LoadTrafficStep, the garage list the
    /// other.
    /// </summary>
    public const string GENERAL_TRAFFIC_CONFIGURATION_PATH = "Traffic_Settings/General_Settings.asset";
    public const string GARAGE_TRAFFIC_CONFIGURATION_PATH = "Traffic_Settings/Garage_Settings.asset";

    /// <summary>
    /// A state without an arm of its own, such as FreeRide or Missions, gets the single-player
    /// list. That list takes the state too, because some of its steps depend on it. A new state
    /// would therefore load as a single-player drive without traffic until it has an arm here or a
    /// condition there.
    /// </summary>
    internal static ILoadSceneStep[] GetLoadSteps(GameStateID state, string sceneName) =>
        state switch
        {
            GameStateID.Garage => GetLoadStepsGarage(sceneName),
            GameStateID.Multiplayer or GameStateID.DragRace => GetLoadStepsMultiplayer(sceneName),
            GameStateID.Race => GetLoadStepsRacetrack(sceneName),
            GameStateID.PhotoStudio => GetLoadStepsPhotoStudio(sceneName),
            GameStateID.Tutorial => GetLoadStepsTutorial(sceneName),
            _ => GetLoadStepsSinglePlayer(state, sceneName),
        };

    /// <summary>
    /// Clears away before it builds: the old car and minimap go and the transition scene comes in
    /// before the new minimap and map are loaded. Callers put ShowLoadingScreenStep in front, so
    /// that this happens behind the screen. Each of them also has a second
    /// SetBackgroundLoadingPriority further on, once the heavy loading is done.
    /// </summary>
    private static ILoadSceneStep[] LevelStartSteps(string sceneName) =>
        [
            new LogLevelStartEventStep(),
            new DisableSystem(),
            new ReleaseCarFromMemoryStep(),
            new UnloadMinimapStep(),
            new ResetCameraDataStep(),
            new SetBackgroundLoadingPriority(),
            new LoadTransitionScene(),
            new InitializeRandomScenario(),
            new LoadMinimapStep(sceneName),
            new LoadSceneAssetStep(sceneName, SceneMode.Single),
        ];

    /// <summary>
    /// Nothing is driven here, so there is no gameplay container, no HUD vehicle and no new
    /// minimap; the old minimap is only unloaded. Unlike in the drives, traffic comes before the
    /// car, and with the garage's own settings. The car is loaded by LoadGarageCarStep, after the
    /// lighting and the livery creator.
    /// </summary>
    private static ILoadSceneStep[] GetLoadStepsGarage(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            new ShowPolicyPopupStep(),
            new DisableSystem(),
            new ResetCameraDataStep(),
            new SetBackgroundLoadingPriority(),
            new ReleaseCarFromMemoryStep(),
            new UnloadMinimapStep(),
            new LoadTransitionScene(),
            new PrewarmGarageShaders(),
            new LoadSceneAssetStep(sceneName, SceneMode.Single),
            new LoadQualityAssetsStep(),
            new LoadLightingStep(),
            new LoadTrafficStep(GARAGE_TRAFFIC_CONFIGURATION_PATH),
            new EnableEmissiveMaterialsStep(),
            new RefreshReflectionProbesStep(),
            new UpdateScenarioMaterialsProperties(),
            new LoadLiveryCreatorStep(),
            new LoadGarageCarStep(),
            new ActivateSystems(),
            new SetBackgroundLoadingPriority(),
            new ShowInterstitialStep(),
            new HideLoadingScreenStep(),
            new LoadRewardedVideo(),
            new ScreenSleepStep(),
            new LoadStatsCanvas(),
            new LoadVersionDisplay(),
        ];

    /// <summary>
    /// Missions gets its mission step, traffic and a UI fade; FreeRide gets traffic and an
    /// interstitial; another state gets none of these. The mission step stands before
    /// LoadGameplayContent and LoadCarStep because it sets the spawn point. The prewarm lights have
    /// to be destroyed before HideLoadingScreenStep, or the player could see them.
    /// </summary>
    private static ILoadSceneStep[] GetLoadStepsSinglePlayer(GameStateID state, string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            new ShowPolicyPopupStep(),
            .. LevelStartSteps(sceneName),
            .. Only(state is GameStateID.Missions, new LoadMissionsStep()),
            new SpawnLightsForShaderPrewarm(),
            new LoadQualityAssetsStep(),
            new LoadGameplayContent(),
            new LoadLiveryCreatorStep(),
            new LoadCarStep(),
            new EnableEmissiveMaterialsStep(),
            new InitMinimapsStep(),
            new DisableCustomiationVCameras(),
            new SetUIVehicleStep(),
            new LoadLightingStep(),
            .. Only(state is GameStateID.FreeRide or GameStateID.Missions, new LoadTrafficStep(GENERAL_TRAFFIC_CONFIGURATION_PATH)),
            new RefreshReflectionProbesStep(),
            new SetBackgroundLoadingPriority(),
            new UpdateScenarioMaterialsProperties(),
            new ActivateSystems(),
            .. Only(state is GameStateID.Missions, new UIFadeStep(targetState: false, instantly: true)),
            .. Only(state is GameStateID.FreeRide, new ShowInterstitialStep()),
            new ActivateOccluvoCamera(),
            new DestroyPrewarmLights(),
            new HideLoadingScreenStep(),
            new ScreenSleepStep(),
            new LoadRewardedVideo(),
            new InitRadioStep(),
        ];

    /// <summary>
    /// A drive with neither traffic nor policy popup nor interstitial. AddRaceTrackCarDecoratorStep
    /// needs the car, so it must stay behind LoadCarStep.
    /// </summary>
    private static ILoadSceneStep[] GetLoadStepsRacetrack(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            .. LevelStartSteps(sceneName),
            new SpawnLightsForShaderPrewarm(),
            new LoadQualityAssetsStep(),
            new LoadGameplayContent(),
            new LoadLiveryCreatorStep(),
            new LoadCarStep(),
            new EnableEmissiveMaterialsStep(),
            new InitMinimapsStep(),
            new DisableCustomiationVCameras(),
            new SetUIVehicleStep(),
            new LoadLightingStep(),
            new RefreshReflectionProbesStep(),
            new AddRaceTrackCarDecoratorStep(),
            new SetBackgroundLoadingPriority(),
            new ActivateSystems(),
            new UpdateScenarioMaterialsProperties(),
            new ActivateOccluvoCamera(),
            new DestroyPrewarmLights(),
            new HideLoadingScreenStep(),
            new LoadRewardedVideo(),
            new ScreenSleepStep(),
            new InitRadioStep(),
        ];

    /// <summary>
    /// The map is loaded with SceneMode.Additive so that it joins what LoadMultiplayerScene has
    /// brought; Single, as the other lists use, would replace that. SpawnNetworkPlayerStep takes
    /// the place of LoadCarStep, so it must stay after LoadGameplayContent and before
    /// InitMinimapsStep. The list hides the loading screen but has no step that shows it, so
    /// covering the change is left to whoever starts the load.
    /// </summary>
    private static ILoadSceneStep[] GetLoadStepsMultiplayer(string sceneName) =>
        [
            new SetBackgroundLoadingPriority(),
            new DisableSystem(),
            new ReleaseCarFromMemoryStep(),
            new UnloadMinimapStep(),
            new LoadTransitionScene(),
            new ResetCameraDataStep(),
            new LoadMinimapStep(sceneName),
            new LoadMultiplayerScene(),
            new LoadSceneAssetStep(sceneName, SceneMode.Additive),
            new SpawnLightsForShaderPrewarm(),
            new LoadQualityAssetsStep(),
            new LoadGameplayContent(),
            new LoadLiveryCreatorStep(),
            new LoadLightingStep(),
            new LoadVoiceChatStep(),
            new SetMPRenderScale(),
            new SpawnNetworkPlayerStep(),
            new InitMinimapsStep(),
            new EnableEmissiveMaterialsStep(),
            new RefreshReflectionProbesStep(),
            new SetBackgroundLoadingPriority(),
            new ActivateSystems(),
            new UpdateScenarioMaterialsProperties(),
            new ActivateOccluvoCamera(),
            new DestroyPrewarmLights(),
            new HideLoadingScreenStep(),
            new ScreenSleepStep(),
            new LoadRewardedVideo(),
            new InitRadioStep(),
        ];

    /// <summary>
    /// Has no gameplay container, HUD, traffic or new minimap, so the order that these need doesn't
    /// apply. The car comes last, after the systems are active, but still before the loading screen
    /// is hidden.
    /// </summary>
    private static ILoadSceneStep[] GetLoadStepsPhotoStudio(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            new DisableSystem(),
            new ResetCameraDataStep(),
            new SetBackgroundLoadingPriority(),
            new ReleaseCarFromMemoryStep(),
            new UnloadMinimapStep(),
            new LoadTransitionScene(),
            new LoadSceneAssetStep(sceneName, SceneMode.Single),
            new LoadQualityAssetsStep(),
            new LoadLightingStep(),
            new LoadGraphicsSettingsStep(),
            new RefreshReflectionProbesStep(),
            new SetBackgroundLoadingPriority(),
            new UpdateScenarioMaterialsProperties(),
            new ActivateSystems(),
            new LoadPhotoStudioCarStep(),
            new HideLoadingScreenStep(),
            new ScreenSleepStep(),
        ];

    /// <summary>
    /// Differs from the single-player list in its own car step, in having no livery creator, and in
    /// loading traffic without a condition. PrewarmTutorialShaders stands before
    /// HideLoadingScreenStep, so that its work is done while the screen still covers the level.
    /// </summary>
    private static ILoadSceneStep[] GetLoadStepsTutorial(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            .. LevelStartSteps(sceneName),
            new SpawnLightsForShaderPrewarm(),
            new LoadQualityAssetsStep(),
            new LoadGameplayContent(),
            new LoadTutorialCarStep(),
            new EnableEmissiveMaterialsStep(),
            new InitMinimapsStep(),
            new DisableCustomiationVCameras(),
            new SetUIVehicleStep(),
            new LoadLightingStep(),
            new LoadTrafficStep(GENERAL_TRAFFIC_CONFIGURATION_PATH),
            new RefreshReflectionProbesStep(),
            new SetBackgroundLoadingPriority(),
            new ActivateSystems(),
            new UpdateScenarioMaterialsProperties(),
            new ActivateOccluvoCamera(),
            new DestroyPrewarmLights(),
            new PrewarmTutorialShaders(),
            new HideLoadingScreenStep(),
            new ScreenSleepStep(),
            new InitRadioStep(),
        ];

    /// <summary>
    /// Map and minimap stay; only the car is unloaded and loaded anew. Traffic rules are off from
    /// the first step until the new car and the HUD are in place, and are cleared both times. The
    /// state is read from Configuration when the list is made, not when a step runs.
    /// ResultPanel.Leave switches raycasts off for the whole UI, and the last step switches them on
    /// again.
    /// </summary>
    private static ILoadSceneStep[] HotReloadMissionStep() =>
        [
            new SetTrafficRulesProcessingState(state: false, clearRules: true),
            new ShowLoadingScreenStep(instant: false),
            new LogLevelStartEventStep(),
            new ShowInterstitialStep(),
            new ReleaseCarFromMemoryStep(),
            new UnloadCarStep(),
            // The next lesson may have a time of day of its own.
            .. Only(Configuration.GameStateID is GameStateID.Missions, new LoadMissionsStep()),
            new LoadLightingStep(),
            new UpdateScenarioMaterialsProperties(),
            .. Only(Configuration.GameStateID is GameStateID.Missions, new UIFadeStep(targetState: false, instantly: true)),
            new LoadCarStep(),
            new HotReloadCarGPS(),
            new SetUIVehicleStep(),
            new HotReloadResetUIEvent(),
            new SetTrafficRulesProcessingState(state: true, clearRules: true),
            new ClearTrafficStep(),
            new ActivateSystems(),
            new HideLoadingScreenStep(),
            new SetGlobalUIRaycastsState(targetState: true),
        ];

    /// <summary>
    /// Follows the mission restart, but with the tutorial's car step and without interstitial,
    /// mission, lighting or material steps, so the light stays as it was loaded.
    /// </summary>
    private static ILoadSceneStep[] HotReloadTutorialSteps() =>
        [
            new SetTrafficRulesProcessingState(state: false, clearRules: true),
            new ShowLoadingScreenStep(instant: false),
            new LogLevelStartEventStep(),
            new ReleaseCarFromMemoryStep(),
            new UnloadCarStep(),
            new LoadTutorialCarStep(),
            new HotReloadCarGPS(),
            new DisableCustomiationVCameras(),
            new SetUIVehicleStep(),
            new HotReloadResetUIEvent(),
            new SetTrafficRulesProcessingState(state: true, clearRules: true),
            new ClearTrafficStep(),
            new ActivateSystems(),
            new HideLoadingScreenStep(),
            new SetGlobalUIRaycastsState(targetState: true),
        ];

    /// <summary>
    /// Gives a list of one step or none, so that spreading it with two dots leaves no null entry
    /// when the condition is false. The step is an argument and so is constructed in either case: a
    /// constructor with side effects would have them even for a step that is left out.
    /// </summary>
    private static ILoadSceneStep[] Only(bool condition, ILoadSceneStep step) => condition ? [step] : [];
}
