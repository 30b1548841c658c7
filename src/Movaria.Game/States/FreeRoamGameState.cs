namespace Movaria.Game.States;

public sealed class FreeRoamGameState(GameStateManager manager) : BaseGameState(manager, GameStateID.FreeRide)
{
    public override void OnEnterState() => LoadConfiguredScene();
}
