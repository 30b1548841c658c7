using Movaria.Game.City.Lighting;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Lights the street lamps where the scenario asks for it. Windows and signs follow the sun by themselves.</summary>
internal sealed class EnableEmissiveMaterialsStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        LevelLightmapData.InstanceOrNull?.ApplyEmission();
        return Task.CompletedTask;
    }
}
