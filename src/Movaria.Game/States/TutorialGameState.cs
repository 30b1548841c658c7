using Movaria.Game.Loading;

namespace Movaria.Game.States;

public sealed class TutorialGameState(GameStateManager manager) : BaseGameState(manager, GameStateID.Tutorial)
{
    private const string TutorialMapName = "Tutorial";

    public override void OnEnterState() => SceneLoaderManager.LoadScene(TutorialMapName, stopAllAudio: false).Forget();
}
