using Movaria.Game.Cars;
using Movaria.Game.City.Traffic;
using Movaria.Game.Hud;
using Movaria.Game.Loading.Steps;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Loading.Steps.Minimaps;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.States;

namespace Movaria.Game.Loading;

/// <summary>
/// A state with a level of its own, and the steps that build it: by default a drive in the player's car through a map
/// with traffic. One that differs puts its list together from the pieces here.
/// </summary>
/// <remarks>
/// What must stay in order: whatever sets the spawn point, the gameplay container (it listens for the car), the car, then
/// HUD, minimaps and traffic, which all need the car.
/// </remarks>
public abstract class LevelState(GameStateID id) : BaseGameState(id)
{
    /// <summary>
    /// The category of the cars that suit the planned drive, in the sense of <see cref="CarCategories.Meets"/>. Null if any
    /// vehicle does.
    /// </summary>
    public virtual CarCategory? RequiredCarCategory => null;

    /// <summary>Drives in place of the player's own car; null for none.</summary>
    public virtual TestDriveCarData? LentCar => null;

    /// <summary>The name of a trailer that the car begins with; null for none.</summary>
    public virtual string? TrailerPrefab => null;

    /// <summary>The address of the template that holds the car and the HUD.</summary>
    protected virtual string ContainerAddress => GameplayContainer.SinglePlayerAddress;

    public override void OnEnterState() => SceneLoaderManager.LoadScene(Configuration.SceneName, stopAllAudio: false).Forget();

    public override Task Restart() => SceneLoaderManager.HotReloadMission();

    /// <summary>Builds the level, from the menus or from another level.</summary>
    internal virtual ILoadSceneStep[] LoadSteps(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            new ShowPolicyPopupStep(),
            .. MapSteps(sceneName),
            .. CarSteps(new LoadLiveryCreatorStep(editingEnabled: false), new LoadCarStep()),
            new LoadTrafficStep(TrafficSettings.GENERAL_TRAFFIC_CONFIGURATION_PATH),
            .. LastTouches(),
            new ShowInterstitialStep(),
            new HideLoadingScreenStep(),
            new LoadRewardedVideo(),
            new InitRadioStep(),
        ];

    /// <summary>Starts again with a new car; map and traffic stay.</summary>
    internal virtual ILoadSceneStep[] RestartSteps() =>
        [
            .. RestartBegins(),
            new ShowInterstitialStep(),
            new UnloadCarStep(),
            new LoadLightingStep(),
            new UpdateScenarioMaterialsProperties(),
            new LoadCarStep(),
            .. RestartEnds(),
        ];

    /// <summary>Takes the last level away and loads the map.</summary>
    private protected static ILoadSceneStep[] MapSteps(string sceneName) =>
        [
            new LogLevelStartEventStep(),
            new DisableSystem(),
            new UnloadMinimapStep(),
            new ResetCameraDataStep(),
            new LoadTransitionScene(),
            new LoadMinimapStep(sceneName),
            new LoadSceneAssetStep(sceneName, SceneMode.Single),
        ];

    /// <summary>Brings car and HUD onto the map.</summary>
    private protected ILoadSceneStep[] CarSteps(params ILoadSceneStep[] car) =>
        [
            new LoadQualityAssetsStep(),
            new LoadGameplayContent(ContainerAddress),
            .. car,
            new InitMinimapsStep(),
            new SetUIVehicleStep(),
            new LoadLightingStep(),
        ];

    private protected static ILoadSceneStep[] LastTouches() =>
        [new RefreshReflectionProbesStep(), new UpdateScenarioMaterialsProperties(), new ActivateSystems()];

    private protected static ILoadSceneStep[] RestartBegins() =>
        [new SetTrafficRulesProcessingState(state: false, clearRules: true), new ShowLoadingScreenStep(instant: false), new LogLevelStartEventStep()];

    private protected static ILoadSceneStep[] RestartEnds() =>
        [
            new HotReloadCarGPS(),
            new SetUIVehicleStep(),
            new HotReloadResetUIEvent(),
            new SetTrafficRulesProcessingState(state: true, clearRules: true),
            new ClearTrafficStep(),
            new ActivateSystems(),
            new HideLoadingScreenStep(),
            new SetGlobalUIRaycastsState(targetState: true),
        ];
}
