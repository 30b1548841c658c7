using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Wakes the player's car. The one on the garage's stand sleeps on.</summary>
internal sealed class ActivateSystems : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        if (load.Configuration.GameStateID != GameStateID.Garage)
            LevelManager.Instance.PlayerCar.Alive?.Wake();
        return Task.CompletedTask;
    }
}
