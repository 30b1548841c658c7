using Movaria.Game.City.Props;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Lets a map show as many of its small things as the chosen quality allows.</summary>
internal sealed class LoadQualityAssetsStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        DynamicLoadrixManager.InstanceOrNull?.PrepareForScene();
        return Task.CompletedTask;
    }
}
