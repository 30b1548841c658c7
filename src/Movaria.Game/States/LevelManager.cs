using Movaria.Game.Progress;
using Movaria.Game.Saving;

namespace Movaria.Game.States;

/// <summary>Holds what is being played for the whole run. This part takes the player's choices down for his next drive.</summary>
public sealed partial class LevelManager : Manager<LevelManager>
{
    public const string DEFAULT_MAP_NAME = SceneNames.WASHINGTON_DC;

    private bool _firstComplete;

    public GameStateConfiguration GameStateConfiguration { get; } = new();

    private static GameStateManager States => GameStateManager.Instance;

    public void SetMap(string mapName)
    {
        States.Plan = States.Plan with { MapName = mapName, SceneName = mapName };
        Publish(Topics.SelectionScreen.MAP_CHANGED, mapName);
    }

    /// <param name="mission">Counted from 1.</param>
    public void SetMission(int mission) => States.Plan = States.Plan with { Mission = mission };

    public void SetNumberOfMissions(int numberOfMissions) => States.Plan = States.Plan with { NumberOfMissions = numberOfMissions };

    public void SetTimeOfDay(DayTime dayTime) => States.Plan = States.Plan with { DayTime = dayTime };

    public void SetRaceMode(RaceMode raceMode) =>
        States.Plan = States.Plan with { RaceTrackConfiguration = States.Plan.RaceTrackConfiguration with { RaceMode = raceMode } };

    public void SetRaceLaps(int laps)
    {
        States.Plan = States.Plan with { RaceTrackConfiguration = States.Plan.RaceTrackConfiguration with { Laps = laps } };
        Publish(Topics.SelectionScreen.LAPS_CHANGED, laps);
    }

    public void SetFirstComplete(bool firstComplete) => _firstComplete = firstComplete;

    /// <summary>Whether the running mission has never been completed before.</summary>
    public bool IsFirstComplete() => _firstComplete;

    public bool IsRaining() => GameStateConfiguration.IsRaining;

    /// <summary>The id of the car that the player drives, or will drive: the one that he has selected, unless the level brings another.</summary>
    public string SelectedCarName() =>
        GameStateConfiguration.GivenCar is { Length: > 0 } given
            ? given
            : PersistentDataManager.Instance.GetDataHandler<ProgressDataHandler>().GetSelectedCarName();

    protected override void OnCreated()
    {
        if (Instance != this)
            Destroy();
    }
}
