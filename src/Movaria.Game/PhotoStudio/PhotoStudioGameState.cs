/*
 * Defines the photo studio as a game state: who may enter, what is loaded and what is let go on
 * leaving. CanEnterStateAsync checks the livery of the current vehicle before entry, and LoadSteps
 * then lists the loading in the order it needs. Both sets share this one state, and only the scene
 * name tells them apart.
 */
using Movaria.Game.Garage.Carousel;
using Movaria.Game.Livery.Moderation;
using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Loading.Steps.Minimaps;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.Menus.Screens;
using Movaria.Game.PhotoStudio.Cars;
using Movaria.Game.PhotoStudio.Photography;
using Movaria.Game.States;

namespace Movaria.Game.PhotoStudio;

/// <summary>The selected car on a set, to be photographed. A photograph is for others to see, so the car's livery is checked before.</summary>
public sealed class PhotoStudioGameState() : LevelState(GameStateID.PhotoStudio), IStateEnterGuard
{
    private const string ModerationUnavailableMessage = "LIVERY_NOT_CHECKED",
        ModerationBlockedMessage = "LIVERY_BLOCKED_IN_PHOTOS";

    public override string Name => "PhotoStudioState";

    public override string TitleKey => "PHOTO_STUDIO";

    public override Enum? EnteredBy => MainMenuScreen.Action.Garage;

    public override bool StartsEngine => false;

    public override bool CanRestart => false;

    public override bool LogsLevels => false;

    /// <summary>
    /// A move between the two sets finds this state already current and is let through without a
    /// second check. Otherwise the moderation result alone decides; the popup flow is given the
    /// result and the two message keys, and is disposed when the method ends, also after an
    /// exception.
    /// </summary>
    public async Task<bool> CanEnterStateAsync(CancellationToken givenUp)
    {
        // From one set to the other.
        if (GameStateManager.CurrentState == this)
            return true;

        using var popups = new LiveryModerationPopupFlow(givenUp);
        var result = await Game.Get<LiveryModerationService>().CheckCurrentVehicleAsync(LiveryModerationMode.Photo);
        popups.Complete(result, ModerationBlockedMessage, ModerationUnavailableMessage);
        return result.IsAllowed;
    }

    public override void OnExitState() => Game.Get<DefaultCarIcons>().Discard();

    /// <summary>
    /// The order matters at the end: the car needs the loaded scene to stand in, and the rehearsal
    /// renders a picture, so it follows the car, quality and lighting. The loading screen is hidden
    /// last, so the rehearsal stays behind it.
    /// </summary>
    internal override ILoadSceneStep[] LoadSteps(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            new DisableSystem(),
            new ResetCameraDataStep(),
            new UnloadMinimapStep(),
            new LoadTransitionScene(),
            new LoadSceneAssetStep(sceneName, SceneMode.Single),
            new LoadQualityAssetsStep(),
            new LoadLightingStep(),
            new LoadGraphicsSettingsStep(),
            .. LastTouches(),
            new LoadPhotoStudioCarStep(),
            new RehearsePhotographStep(),
            new HideLoadingScreenStep(),
        ];
}
