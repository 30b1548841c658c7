/*
 * Lists the loading steps for a free practice level, with the map before the car.
 */
using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.States;

namespace Movaria.Game.Tutorial;

/// <summary>Practice on an empty map.</summary>
public sealed class LearnGameState() : LevelState(GameStateID.Learn)
{
    public override string TitleKey => "LEARNING";

    public override bool RoamsFreely => true;

    /// <summary>
    /// The loading screen covers the map, the car and the last touches. The rewarded video and the
    /// radio come after it is hidden, so they don't hold it up.
    /// </summary>
    internal override ILoadSceneStep[] LoadSteps(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            new ShowPolicyPopupStep(),
            .. MapSteps(sceneName),
            .. CarSteps(new LoadLiveryCreatorStep(editingEnabled: false), new LoadCarStep()),
            .. LastTouches(),
            new HideLoadingScreenStep(),
            new LoadRewardedVideo(),
            new InitRadioStep(),
        ];
}
