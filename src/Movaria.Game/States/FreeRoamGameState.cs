using Movaria.Game.Online;

namespace Movaria.Game.States;

public sealed class FreeRoamGameState(GameStateManager manager) : BaseGameState(manager, GameStateID.FreeRide)
{
    public override void OnEnterState() => LoadConfiguredScene();

    public override void OnExitState() => AnalyticsEventsHandler.LogLevelEndEvent("0", AnalyticsKeywords.Progression.EndType.QUIT);
}
