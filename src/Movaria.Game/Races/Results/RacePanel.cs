using Movaria.Game.Loading;
using Movaria.Game.Menus.Maps;
using Movaria.Game.States;

namespace Movaria.Game.Races.Results;

/// <summary>A result of a race, with the ways on.</summary>
public abstract class RacePanel : ResultPanel
{
    [Inject]
    private Assets _assets;

    public required RaceTrackManager Race { get; init; }

    protected string TrackName =>
        MapsListsContainer.From(_assets).GetMapData(Configuration.MapName) is { } map ? Text(map.LocalizedStringMapName) : "";

    protected IEnumerable<UILapTime> LapRows() => Race.GetLapTimes().Select((lap, place) => new UILapTime(place + 1).SetLapTime(lap));

    public virtual void RestartMission() => Leave(() => GameStateManager.Mode!.Restart().Forget());

    /// <summary>On the next track, with as many laps.</summary>
    public void NextMission() =>
        Leave(() =>
        {
            LevelManager.Instance.SetMission(Configuration.Mission + 1);
            var tracks = MapsListsContainer.From(_assets).GetMapsList(GameStateID.Race).Where(map => map.Available).ToList();
            int next = tracks.FindIndex(map => map.MapName == Configuration.MapName) + 1;
            if (tracks.Count > 0)
                LevelManager.Instance.SetMap(tracks[next % tracks.Count].MapName);
            var states = GameStateManager.Instance;
            states.SetNextState(nameof(RaceGameState));
            states.CommitNextStateChange();
        });
}
