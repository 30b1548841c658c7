using Movaria.Game.City.Lighting;
using Movaria.Game.City.Weather;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Gives the level its time of day and its weather. A hall has no scenarios and keeps its own light.</summary>
internal sealed class LoadLightingStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        if (LevelLightmapData.InstanceOrNull is { } lighting)
        {
            lighting.Load(LightingResolver.LastDayTime);
            LevelWeather.Set(load.Configuration.IsRaining);
        }

        return Task.CompletedTask;
    }
}
