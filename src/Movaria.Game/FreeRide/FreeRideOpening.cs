using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.FreeRide;

/// <summary>Takes the player through the garage into a map. The engine is off, as in every free ride.</summary>
public sealed class FreeRideOpening : ModeOpening<FreeRoamGameState>
{
    public string Map { get; init; } = LevelManager.DEFAULT_MAP_NAME;

    public DayTime DayTime { get; init; } = DayTime.Sunset;

    protected override Journey Prepare(Journey plan) => plan with { MapName = Map, SceneName = Map, DayTime = DayTime };
}
