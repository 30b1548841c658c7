using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Services;

/// <summary>Reports which level begins.</summary>
internal sealed class LogLevelStartEventStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        if (load.Configuration.GameStateID is not (GameStateID.Garage or GameStateID.MisisonComplete or GameStateID.Tutorial))
            AnalyticsEventsHandler.LogLevelStartEvent();
        return Task.CompletedTask;
    }
}
