using Movaria.Game.City.Traffic;
using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.States;

namespace Movaria.Game.Tutorial;

public sealed class TutorialGameState() : LevelState(GameStateID.Tutorial)
{
    private const string TutorialMapName = "Tutorial";

    public override string TitleKey => "LEARNING";

    public override bool WearsCar => true;

    public override bool HasServices => false;

    public override bool TeachesControls => true;

    public override bool LogsLevels => false;

    protected override string ContainerAddress => "GameplayContainerTutorial";

    public override void OnEnterState() => SceneLoaderManager.LoadScene(TutorialMapName, stopAllAudio: false).Forget();

    internal override ILoadSceneStep[] LoadSteps(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            .. MapSteps(sceneName),
            .. CarSteps(new LoadTutorialCarStep()),
            new LoadTrafficStep(TrafficSettings.GENERAL_TRAFFIC_CONFIGURATION_PATH),
            .. LastTouches(),
            new HideLoadingScreenStep(),
            new InitRadioStep(),
        ];

    internal override ILoadSceneStep[] RestartSteps() => [.. RestartBegins(), new UnloadCarStep(), new LoadTutorialCarStep(), .. RestartEnds()];
}

internal sealed class LoadTutorialCarStep : EmptyStep;
