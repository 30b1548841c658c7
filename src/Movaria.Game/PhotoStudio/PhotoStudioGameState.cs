using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Loading.Steps.Minimaps;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.States;

namespace Movaria.Game.PhotoStudio;

public sealed class PhotoStudioGameState() : LevelState(GameStateID.PhotoStudio)
{
    public override string Name => "PhotoStudioState";

    public override bool WearsCar => true;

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

internal sealed class LoadPhotoStudioCarStep : EmptyStep;
