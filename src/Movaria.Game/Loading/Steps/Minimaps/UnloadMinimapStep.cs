using Movaria.Game.Navigation;

namespace Movaria.Game.Loading.Steps.Minimaps;

/// <summary>Ends the navigation of the last level.</summary>
internal sealed class UnloadMinimapStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        GPSSystem.InstanceOrNull?.Object.DestroyNow();
        return Task.CompletedTask;
    }
}
