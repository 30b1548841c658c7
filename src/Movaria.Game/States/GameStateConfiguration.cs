namespace Movaria.Game.States;

/// <summary>What is being played. Menus don't write here but into <see cref="GameStateManager.Plan"/>; nothing of it is saved.</summary>
public sealed class GameStateConfiguration
{
    public GameStateID GameStateID { get; private set; }

    public Journey Journey { get; private set; } = new();

    public int MoneyOnLevelStart { get; private set; }

    public int CoinsOnLevelStart { get; private set; }

    public int StarsOnLevelStart { get; private set; }

    /// <inheritdoc cref="Journey.GivenCar"/>
    public string GivenCar => Journey.GivenCar;

    /// <inheritdoc cref="Journey.Mission"/>
    public int Mission => Journey.Mission;

    public int MissionIndex => Journey.MissionIndex;

    public int NumberOfMissions => Journey.NumberOfMissions;

    public string MapName => Journey.MapName;

    public string SceneName => Journey.SceneName;

    public DayTime DayTime => Journey.DayTime;

    public MultiplayerConfiguration Multiplayer => Journey.Multiplayer;

    public DragRaceConfiguration DragRaceConfiguration => Journey.DragRaceConfiguration;

    public VehicleType VehicleType => Journey.VehicleType;

    public RaceTrackConfiguration RaceTrackConfiguration => Journey.RaceTrackConfiguration;

    public bool IsRaining => DayTime == DayTime.Rain;

    public void EnterMode(GameStateID mode) => GameStateID = mode;

    /// <summary>Called at each start of a level, and when the player has come into a room and its city is known.</summary>
    public void Play(Journey journey) => Journey = journey;

    /// <summary>The player goes on in a car of his own.</summary>
    public void LeaveGivenCar() => Play(Journey with { GivenCar = "" });

    /// <summary>Notes what the player has before the drive. The result screen counts up from there.</summary>
    public void NoteBalances(int money, int coins, int stars) => (MoneyOnLevelStart, CoinsOnLevelStart, StarsOnLevelStart) = (money, coins, stars);
}
