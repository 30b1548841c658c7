using Movaria.Game.City.Lighting;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Draws the time of day if the player has left it to chance.</summary>
internal sealed class InitializeRandomScenario : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        if (load.Configuration.DayTime == DayTime.Random)
            LightingResolver.LastDayTime = LightingResolver.Draw();
        return Task.CompletedTask;
    }
}
