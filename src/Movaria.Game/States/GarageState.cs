using Movaria.Game.Loading;

namespace Movaria.Game.States;

public sealed class GarageState(GameStateManager manager) : BaseGameState(manager, GameStateID.Garage)
{
    public const string GARAGE_SCENE_NAME = SceneNames.GARAGE;

    public override void OnEnterState()
    {
        SceneLoaderManager.LoadScene(GARAGE_SCENE_NAME, stopAllAudio: true, OnGarageBuilt).Forget();
    }

    private static void OnGarageBuilt()
    {
        Configuration.IsInModeSelection = false;
    }
}
