using Movaria.Game.Navigation;

namespace Movaria.Game.Loading.Steps.Minimaps;

/// <summary>Gives every display the picture of the map that has been loaded.</summary>
internal sealed class InitMinimapsStep : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        if (MapNavigation.InstanceOrNull is { } map)
            await load.Get<Dispatcher>().InBackground(map.Profile.Print);
        load.Cancel.ThrowIfCancellationRequested();
        foreach (var display in load.World.FindAll<BaseMinimapDisplay>(Include.Inactive))
            display.Init();
    }
}
