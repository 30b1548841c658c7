using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Loading.Steps.Minimaps;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.PhotoStudio.Cars;
using Movaria.Game.States;

namespace Movaria.Game.PhotoStudio;

/// <summary>The selected car on a set, to be photographed.</summary>
public sealed class PhotoStudioGameState() : LevelState(GameStateID.PhotoStudio)
{
    public override string Name => "PhotoStudioState";

    public override string TitleKey => "PHOTO_STUDIO";

    public override bool StartsEngine => false;

    public override bool CanRestart => false;

    public override bool LogsLevels => false;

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
            new HideLoadingScreenStep(),
        ];
}
