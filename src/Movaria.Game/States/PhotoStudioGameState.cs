namespace Movaria.Game.States;

public sealed class PhotoStudioGameState(GameStateManager manager) : BaseGameState(manager, GameStateID.PhotoStudio)
{
    public override void OnEnterState() => LoadConfiguredScene();
}
