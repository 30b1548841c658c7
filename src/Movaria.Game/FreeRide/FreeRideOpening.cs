using Movaria.Engine.Playing;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.FreeRide;

/// <summary>Takes the player through the garage into a map. The engine is off, as in every free ride.</summary>
public sealed class FreeRideOpening : Opening
{
    public string Map { get; init; } = LevelManager.DEFAULT_MAP_NAME;

    public DayTime DayTime { get; init; } = DayTime.Sunset;

    /// <summary>The id of any car, owned or not; without one the selected car.</summary>
    public string? Car { get; init; }

    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        var (level, states) = (LevelManager.Instance, GameStateManager.Instance);
        level.SetMap(Map);
        level.SetTimeOfDay(DayTime);
        if (Car is not null)
            states.Plan = states.Plan with { GivenCar = Car };

        states.Enter<FreeRoamGameState>();
        await SceneLoaderManager.Settled();
        if (states.CurrentState is not FreeRoamGameState)
            throw new LoadException("The free ride could not be loaded; the log says why");
    }
}
