using Movaria.Game.City.Lighting;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Lights the street lamps and wets the roads as the scenario that is now on asks for.</summary>
internal sealed class UpdateScenarioMaterialsProperties : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        LevelLightmapData.InstanceOrNull?.ApplyEmission();
        LevelLightmapData.InstanceOrNull?.ApplyWetness(LightingResolver.LastDayTime, load.Configuration.IsRaining);
        return Task.CompletedTask;
    }
}
