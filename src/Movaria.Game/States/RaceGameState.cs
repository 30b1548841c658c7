namespace Movaria.Game.States;

public sealed class RaceGameState(GameStateManager manager) : BaseGameState(manager, GameStateID.Race)
{
    public override void OnEnterState() => LoadConfiguredScene();
}
