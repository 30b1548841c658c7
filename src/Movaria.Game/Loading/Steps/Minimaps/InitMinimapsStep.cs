using Movaria.Game.Navigation;

namespace Movaria.Game.Loading.Steps.Minimaps;

/// <summary>Gives every display the picture of the map that has been loaded.</summary>
internal sealed class InitMinimapsStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        foreach (var display in load.World.FindAll<BaseMinimapDisplay>(Include.Inactive))
            display.Init();
        return Task.CompletedTask;
    }
}
