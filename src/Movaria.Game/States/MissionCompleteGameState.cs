namespace Movaria.Game.States;

public sealed class MissionCompleteGameState(GameStateManager manager) : BaseGameState(manager, GameStateID.MisisonComplete)
{
    public override void OnEnterState()
    {
        if (LevelManager.Instance.GameplayContainer.Alive?.MissionCompleteScreen.Alive is { } screen)
        {
            screen.Show();
            return;
        }

        Game.Log.Error("MissionCompleteScreen is null");
        GameStateManager.StartGarageState();
    }
}
