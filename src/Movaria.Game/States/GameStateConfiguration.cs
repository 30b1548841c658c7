namespace Movaria.Game.States;

/// <summary>What is being played, or about to be. Menus write their choices here; nothing of it is saved.</summary>
public sealed class GameStateConfiguration(string mapName, string sceneName, DayTime dayTime)
{
    public GameStateID GameStateID { get; set; }

    public string DefaultCarName { get; set; } = "";

    /// <summary>A car that the level brings in place of the player's own; empty for his own, which his records name.</summary>
    public string GivenCar { get; set; } = "";

    /// <summary>Counted from 1; 0 for none.</summary>
    public int Mission { get; set; }

    public int NumberOfMissions { get; set; }

    public string MapName { get; set; } = mapName;

    public string SceneName { get; set; } = sceneName;

    public DayTime DayTime { get; set; } = dayTime;

    public MultiplayerConfiguration Multiplayer { get; set; }

    public DragRaceConfiguration DragRaceConfiguration { get; set; }

    public VehicleType VehicleType { get; set; }

    public RaceTrackConfiguration RaceTrackConfiguration { get; } = new();

    /// <summary>A mode has been chosen, and the garage is there to pick the car for it.</summary>
    public bool IsInModeSelection { get; set; }

    public int MoneyOnLevelStart { get; set; }

    public int CoinsOnLevelStart { get; set; }

    public int StarsOnLevelStart { get; set; }

    public bool IsRaining => DayTime == DayTime.Rain;

    public int MissionIndex => Math.Max(0, Mission - 1);
}
