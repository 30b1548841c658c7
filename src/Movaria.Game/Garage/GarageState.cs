/*
 * Makes the garage a state of the game. Entering it resets the session's info and starts loading
 * the scene, for which LoadSteps gives the steps. OnGarageBuilt is handed to the loader as its
 * callback and starts the garage's screens. Leaving discards the default car icons.
 */
using Movaria.Game.Garage.Carousel;
using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Loading.Steps.Minimaps;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.Menus;
using Movaria.Game.Online;
using Movaria.Game.Online.Notifications;
using Movaria.Game.States;

namespace Movaria.Game.Garage;

public sealed class GarageState() : LevelState(GameStateID.Garage)
{
    public override string TitleKey => "GARAGE";

    public override bool StartsEngine => false;

    /// <summary>Here the player is among his own cars.</summary>
    public override Journey Decide(Journey plan) => plan with { MapName = "", GivenCar = "" };

    public override void OnEnterState()
    {
        // Also if it was the first drive that couldn't be loaded: a player isn't sent there again at each start.
        Game.Get<GameSessionInfo>().Init();
        AnalyticsEvents.LogOnStartEnteringGarageEvent();
        // The load isn't awaited, so code placed after this call can't count on the scene being
        // there.
        SceneLoaderManager.LoadScene(SceneNames.GARAGE, stopAllAudio: true, OnGarageBuilt).Forget();
    }

    public override void OnExitState() => Game.Get<DefaultCarIcons>().Discard();

    /// <summary>
    /// The order matters. The scene comes before the car, because the car step looks for a spawner
    /// and returns without a car if there is none. The loading screen is hidden only after that
    /// step has waited for the car, and the rewarded video comes last so that it doesn't hold up
    /// the screen.
    /// </summary>
    internal override ILoadSceneStep[] LoadSteps(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            new ShowPolicyPopupStep(),
            new DisableSystem(),
            new ResetCameraDataStep(),
            new UnloadMinimapStep(),
            new LoadTransitionScene(),
            new LoadSceneAssetStep(sceneName, SceneMode.Single),
            new LoadQualityAssetsStep(),
            new LoadLightingStep(),
            new RefreshReflectionProbesStep(),
            new UpdateScenarioMaterialsProperties(),
            new LoadLiveryCreatorStep(editingEnabled: true),
            new LoadGarageCarStep(),
            new ShowInterstitialStep(),
            new HideLoadingScreenStep(),
            new LoadRewardedVideo(),
        ];

    private static void OnGarageBuilt()
    {
        UIManager.InitGO().StartGarageFlow();
        AnalyticsEvents.LogOnEnterGarageEvent();
        if (GameHost.Current.Get<RemoteLinks>().CanUseNotifications)
            GameHost.Current.Get<PushNotificationService>().RequestPermission().Forget();
    }
}
