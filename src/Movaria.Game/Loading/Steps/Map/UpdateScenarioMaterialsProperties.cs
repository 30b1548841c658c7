using Movaria.Game.City.Lighting;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Lights the street lamps if the scenario that is now on asks for it.</summary>
internal sealed class UpdateScenarioMaterialsProperties : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        LevelLightmapData.InstanceOrNull?.ApplyEmission();
        return Task.CompletedTask;
    }
}
