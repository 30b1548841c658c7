namespace Movaria.Game.States;

/// <summary>
/// Where, when and how somebody drives. <see cref="GameStateManager.Plan"/> is what he wants to do, which menus and results
/// change; <see cref="GameStateConfiguration"/> has the one that is being played.
/// </summary>
public sealed partial record Journey
{
    public string MapName { get; init; } = "";

    public string SceneName { get; init; } = LevelManager.DEFAULT_MAP_NAME;

    /// <summary>Time of day and weather in one: there is a time called <see cref="DayTime.Rain"/>.</summary>
    public DayTime DayTime { get; init; } = DayTime.Day;

    public VehicleType VehicleType { get; init; }

    /// <summary>Counted from 1; 0 for none.</summary>
    public int Mission { get; init; }

    public int NumberOfMissions { get; init; }

    public RaceTrackConfiguration RaceTrackConfiguration { get; init; }

    public MultiplayerConfiguration Multiplayer { get; init; }

    public DragRaceConfiguration DragRaceConfiguration { get; init; }

    /// <summary>A car that the level brings in place of the player's own; empty for his own, which his records name.</summary>
    public string GivenCar { get; init; } = "";

    /// <summary>A mode has been chosen, and the garage is there to pick the car for it.</summary>
    public bool IsInModeSelection { get; init; }

    public int MissionIndex => Math.Max(0, Mission - 1);
}
