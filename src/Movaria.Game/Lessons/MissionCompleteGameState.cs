using Movaria.Game.Loading;
using Movaria.Game.States;

namespace Movaria.Game.Lessons;

/// <summary>The result of the lesson that has just ended, over its level.</summary>
public sealed class MissionCompleteGameState() : LevelState(GameStateID.MisisonComplete)
{
    public override string TitleKey => "MISSIONS";

    public override bool LogsLevels => false;

    public override string PlayMode => $"{GameStateID.Missions}";

    public override int Route => Configuration.Mission;

    /// <summary>The result belongs to the drive that has just ended, whatever is planned next.</summary>
    public override Journey Decide(Journey plan) => Configuration.Journey;

    public override void OnEnterState()
    {
        if (MissionManager.ShowResult())
            return;

        Game.Log.Error("MissionCompleteScreen is null");
        GameStateManager.StartGarageState();
    }

    /// <summary>A lesson can't run in this state: the level is built anew for it.</summary>
    public override Task Restart()
    {
        GameStateManager.Enter<MissionGameState>();
        return SceneLoaderManager.Settled();
    }
}
