using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Puts the player's car to sleep before its level goes.</summary>
internal sealed class DisableSystem : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        LevelManager.Instance.PlayerCar.Alive?.Sleep();
        return Task.CompletedTask;
    }
}
