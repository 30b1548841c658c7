using Movaria.Game.Driving;
using Movaria.Game.Loading;
using Movaria.Game.States;

namespace Movaria.Game.Races;

/// <summary>Holds the player's car on the grid until the race starts.</summary>
public sealed class RaceTrackCarDecorator : Component
{
    private IDisposable _hold = null!;

    protected override void OnCreated()
    {
        _hold = Object.GetRequired<VehicleController>().OnGrid.Take(UntilDestroyed);
        Listen(Topics.Racing.START_RACE, LetGo);
    }

    private void LetGo() => _hold.Dispose();
}

internal sealed class AddRaceTrackCarDecoratorStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        LevelManager.Instance.PlayerCar.Alive?.Object.Add(new RaceTrackCarDecorator());
        return Task.CompletedTask;
    }
}
