using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.States;

namespace Movaria.Game.Races;

/// <summary>Alone on a race track, against the clock.</summary>
public sealed class RaceGameState() : LevelState(GameStateID.Race)
{
    public override ModeCard Card => new(3, "menus/race", Symbol.FlagCheckered, "RACING");

    public override string TitleKey => "RACING";

    public override bool StartsInSportsMode => true;

    public override void AddScreens(SceneObject container) => RaceScreens.AddTo(container);

    internal override ILoadSceneStep[] LoadSteps(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            .. MapSteps(sceneName),
            .. CarSteps(new LoadLiveryCreatorStep(editingEnabled: false), new LoadCarStep()),
            new RefreshReflectionProbesStep(),
            new AddRaceTrackCarDecoratorStep(),
            new ActivateSystems(),
            new UpdateScenarioMaterialsProperties(),
            new HideLoadingScreenStep(),
            new LoadRewardedVideo(),
            new InitRadioStep(),
        ];

    internal override ILoadSceneStep[] RestartSteps() =>
        [
            .. RestartBegins(),
            new ShowInterstitialStep(),
            new UnloadCarStep(),
            new LoadLightingStep(),
            new UpdateScenarioMaterialsProperties(),
            new LoadCarStep(),
            new AddRaceTrackCarDecoratorStep(),
            .. RestartEnds(),
        ];
}
