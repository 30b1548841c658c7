namespace Movaria.Game.States;

public sealed class LearnGameState(GameStateManager manager) : BaseGameState(manager, GameStateID.Learn)
{
    public override void OnEnterState() => LoadConfiguredScene();
}
