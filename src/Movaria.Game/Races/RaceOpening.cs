using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Races;

/// <summary>Takes the player through the garage to the grid of a race track.</summary>
public sealed class RaceOpening : ModeOpening<RaceGameState>
{
    public string Map { get; init; } = SceneNames.RACE_TRACK_01;

    /// <summary>0 for driving without end.</summary>
    public int Laps { get; init; } = 2;

    public DayTime DayTime { get; init; } = DayTime.Day;

    protected override Journey Prepare(Journey plan) =>
        plan with
        {
            MapName = Map,
            SceneName = Map,
            DayTime = DayTime,
            RaceTrackConfiguration = new(Laps == 0 ? RaceMode.FreeRide : RaceMode.Classic, Laps),
        };
}
