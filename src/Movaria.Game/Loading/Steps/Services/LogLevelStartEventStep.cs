using Movaria.Game.Online;

namespace Movaria.Game.Loading.Steps.Services;

/// <summary>Reports which level begins.</summary>
internal sealed class LogLevelStartEventStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        if (load.Mode.LogsLevels)
            AnalyticsEventsHandler.LogLevelStartEvent();
        return Task.CompletedTask;
    }
}
