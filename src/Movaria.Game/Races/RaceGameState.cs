using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.States;

namespace Movaria.Game.Races;

/// <summary>Alone on a race track.</summary>
public sealed class RaceGameState() : LevelState(GameStateID.Race)
{
    public override bool StartsInSportsMode => true;

    internal override ILoadSceneStep[] LoadSteps(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            .. MapSteps(sceneName),
            .. CarSteps(new LoadLiveryCreatorStep(), new LoadCarStep()),
            new AddRaceTrackCarDecoratorStep(),
            .. LastTouches(),
            new HideLoadingScreenStep(),
            new LoadRewardedVideo(),
            new InitRadioStep(),
        ];
}

internal sealed class AddRaceTrackCarDecoratorStep : EmptyStep;
