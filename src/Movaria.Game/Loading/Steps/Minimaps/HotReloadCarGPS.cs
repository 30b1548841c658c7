using Movaria.Game.Navigation;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Minimaps;

/// <summary>Gives the map to the display in a car that a restart has brought.</summary>
internal sealed class HotReloadCarGPS : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        LevelManager.Instance.PlayerCar.Alive?.Object.GetInChildren<BaseMinimapDisplay>(Include.Inactive)?.Init();
        return Task.CompletedTask;
    }
}
