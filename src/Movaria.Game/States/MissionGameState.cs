using Movaria.Game.Core;

namespace Movaria.Game.States;

public sealed class MissionGameState(GameStateManager manager) : BaseGameState(manager, GameStateID.Missions)
{
    public override void OnEnterState()
    {
        Game.Log.Info($"{Configuration.MapName} : {Configuration.DayTime} : {Configuration.Mission}");
        LoadConfiguredScene();
    }

    public override void OnExitState() => Game.Get<Messenger>().Publish(Topics.Mission.MISSION_STATE_EXIT);
}
