/*
 * Ends the sleep in which LoadCarStep leaves the car; without a live car nothing happens.
 */
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Wakes the player's car.</summary>
internal sealed class ActivateSystems : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        LevelManager.Instance.PlayerCar.Alive?.Wake();
        return Task.CompletedTask;
    }
}
