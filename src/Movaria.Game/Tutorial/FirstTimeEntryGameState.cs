using Movaria.Game.States;

namespace Movaria.Game.Tutorial;

/// <summary>Sends a new player on to the tutorial.</summary>
public sealed class FirstTimeEntryGameState() : BaseGameState(GameStateID.Garage)
{
    public override void OnEnterState()
    {
        LevelManager.Instance.SetMission(1);
        GameStateManager.SetNextState(nameof(TutorialGameState));
        GameStateManager.CommitNextStateChange();
    }
}
