using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Online;

namespace Movaria.Game.States;

public sealed class GarageState(GameStateManager manager) : BaseGameState(manager, GameStateID.Garage)
{
    public const string GARAGE_SCENE_NAME = SceneNames.GARAGE;

    public override void OnEnterState()
    {
        AnalyticsEvents.LogOnStartEnteringGarageEvent();
        SceneLoaderManager.LoadScene(GARAGE_SCENE_NAME, stopAllAudio: true, OnGarageBuilt).Forget();
    }

    private static void OnGarageBuilt()
    {
        UIManager.InitGO().StartGarageFlow();
        Configuration.IsInModeSelection = LevelManager.Instance.GetForceCarCategory() is not null;
        AnalyticsEvents.LogOnEnterGarageEvent();
    }
}
