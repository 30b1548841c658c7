namespace Movaria.Game.States;

public sealed class MissionCompleteGameState(GameStateManager manager) : BaseGameState(manager, GameStateID.MisisonComplete)
{
    public override void OnEnterState()
    {
        Game.Log.Error("MissionCompleteScreen is null");
        GameStateManager.StartGarageState();
    }
}
