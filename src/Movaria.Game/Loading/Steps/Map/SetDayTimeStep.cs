using Movaria.Game.City.Lighting;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>For a list whose level always has the same time of day.</summary>
internal sealed class SetDayTimeStep(DayTime dayTime) : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        LightingResolver.LastDayTime = dayTime;
        return Task.CompletedTask;
    }
}
