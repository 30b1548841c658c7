/*
 * Does nothing when either the car or the HUD is missing, so it belongs after the steps that bring
 * them.
 */
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Frontend;

/// <summary>Hands the player's car to the HUD.</summary>
internal sealed class SetUIVehicleStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        if (LevelManager.Instance.PlayerCar.Alive is { } car)
            LevelManager.Instance.UI.Alive?.SetVehicle(car);
        return Task.CompletedTask;
    }
}
