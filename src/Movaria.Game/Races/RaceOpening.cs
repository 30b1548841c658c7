using Movaria.Engine.Playing;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Races;

/// <summary>Takes the player through the garage to the grid of a race track.</summary>
public sealed class RaceOpening : Opening
{
    public string Map { get; init; } = SceneNames.RACE_TRACK_01;

    /// <summary>0 for driving without end.</summary>
    public int Laps { get; init; } = 2;

    public DayTime DayTime { get; init; } = DayTime.Day;

    /// <summary>The id of any car, owned or not; without one the selected car.</summary>
    public string? Car { get; init; }

    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        var (level, states) = (LevelManager.Instance, GameStateManager.Instance);
        level.SetMap(Map);
        level.SetTimeOfDay(DayTime);
        level.SetRaceMode(Laps == 0 ? RaceMode.FreeRide : RaceMode.Classic);
        level.SetRaceLaps(Laps);
        if (Car is not null)
            states.Plan = states.Plan with { GivenCar = Car };

        states.Enter<RaceGameState>();
        await SceneLoaderManager.Settled();
        if (states.CurrentState is not RaceGameState)
            throw new LoadException("The race could not be loaded; the log says why");
    }
}
