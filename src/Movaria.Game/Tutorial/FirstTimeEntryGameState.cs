using Movaria.Game.Cars;
using Movaria.Game.States;

namespace Movaria.Game.Tutorial;

/// <summary>Sends a new player on to the tutorial.</summary>
public sealed class FirstTimeEntryGameState() : BaseGameState(GameStateID.Garage)
{
    public override void OnEnterState()
    {
        Configuration.MapName = LevelManager.DEFAULT_MAP_NAME;
        Configuration.Mission = 1;
        Configuration.DefaultCarName = CarsManager.Instance.GetStarterCar();
        GameStateManager.SetNextState(nameof(TutorialGameState));
        GameStateManager.CommitNextStateChange();
    }
}
