using Movaria.Game.Driving;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Removes the player's car for a restart, and what came with it, such as a trailer.</summary>
internal sealed class UnloadCarStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        if (LevelManager.Instance.PlayerCar.Alive is { } car)
        {
            car.Get<CarContainer>()?.DestroyAdditionalAddedObjects();
            car.Object.DestroyNow();
        }

        return Task.CompletedTask;
    }
}
