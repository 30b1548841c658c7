using Movaria.Game.City;
using Movaria.Game.City.Lighting;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Gives the level its time of day. A hall has no scenarios and keeps its own light.</summary>
internal sealed class LoadLightingStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        LevelLightmapData.InstanceOrNull?.Load(LightingResolver.LastDayTime);
        return Task.CompletedTask;
    }
}
