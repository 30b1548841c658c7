using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Texts;

namespace Movaria.Game.Races.Readouts;

/// <summary>The race's corner of the driving display: time, lap, the times for the stars, and the laps so far.</summary>
public sealed class RaceReadouts : Component
{
    private const int MostLaps = 10;

    [Inject]
    private Strings _strings;

    [Inject]
    private DrivingKeys _keys;

    private readonly RaceClock _raceTime = new();
    private readonly Label _lapIndicator = new Label("", TypeScale.FigureMedium).Named("LapIndicator");
    private readonly Label _lapIsCut = Localized.Label("RACE_LAP_CUT", TypeScale.BodyStrong, Palette.Brake).Named("LapIsCut");
    private readonly Column _targets = new(2);
    private readonly LapCounter[] _lapCounters = [.. Enumerable.Range(1, MostLaps).Select(lap => new LapCounter(lap))];
    private readonly List<TimeSpan> _lapsCompleted = new(MostLaps + 1);
    private readonly HudPlate _panel = new HudPlate().Pad(Space.M, 12).Named("RacePanel");
    private int _numberOfLaps;

    public void UpdateNumberOfLaps(int laps)
    {
        _numberOfLaps = laps;
        _lapIndicator.Text = $"1/{laps}";
        ShowTopPartsRaceTrack(true);
    }

    public void UpdateRaceTimer(TimeSpan time) => _raceTime.Show(time);

    public void UpdateTimeAttack((TimeSpan OneStar, TimeSpan TwoStars, TimeSpan ThreeStars) times)
    {
        _targets.Clear();
        foreach (var (stars, time) in (ReadOnlySpan<(int, TimeSpan)>)[(3, times.ThreeStars), (2, times.TwoStars), (1, times.OneStar)])
            _targets.Add(
                new Row(Space.S) { new Stars(stars, 14), new Label(TimeFormatter.Race(time), TypeScale.BodyStrong, Palette.Mist) }.Packs(Align.Center)
            );
    }

    /// <summary>The eleventh lap starts the list anew.</summary>
    public void LapCompleted(TimeSpan lap)
    {
        _lapsCompleted.Add(lap);
        if (_lapsCompleted.Count > MostLaps)
            _lapsCompleted.RemoveRange(0, _lapsCompleted.Count - 1);
        ShowLaps();
        if (_lapsCompleted.Count < _numberOfLaps)
            _lapIndicator.Text = $"{_lapsCompleted.Count + 1}/{_numberOfLaps}";
    }

    public void ShowTopPartsRaceTrack(bool show) => _panel.FadeTo(show ? 1 : 0, Tempo.Panel);

    /// <summary>Without a race there is nothing to read: each lap's time is shown as it ends.</summary>
    public void SetFreeRide() => ShowTopPartsRaceTrack(false);

    protected override void OnCreated()
    {
        var lap = new Column(0) { Localized.Label("RACE_LAP", TypeScale.Label, Palette.Mist), _lapIndicator, _lapIsCut };
        var time = new Column(0) { Localized.Label("RACE_TIME", TypeScale.Label, Palette.Mist), _raceTime };
        var laps = new Column(2).Holding(_lapCounters);
        _panel.Add(
            new Column(Space.S)
            {
                new Row(Space.L) { time, lap },
                new Row(Space.L) { _targets, laps },
            }
        );
        Object.GetRequired<UIInGameBase>().Places.LessonHint.Add(_panel);
        Listen(Topics.Level.LEVEL_INIT_COMPLETE, ForgetLaps);
        Listen(Topics.Racing.UPDATE_NUMBER_OF_LAPS, UpdateNumberOfLaps);
        Listen(Topics.Racing.UPDATE_TIME_ATTACK, UpdateTimeAttack);
        Listen(Topics.Racing.UPDATE_RACE_TIME, UpdateRaceTimer);
        Listen(Topics.Racing.LAP_COMPLETED, LapCompleted);
        Listen(Topics.Racing.SET_FREE_RIDE, SetFreeRide);
        Listen(Topics.Racing.CHECKPOINT_MISSED, TellOfMiss);
        Listen(Topics.Racing.RACE_COMPLETED, () => ShowTopPartsRaceTrack(false));
    }

    protected override void OnFrame()
    {
        _lapIsCut.Visible = RaceTrackManager.InstanceOrNull is { IsLapCut: true };
        _lapIndicator.Color = _lapIsCut.Visible ? Palette.Brake : Palette.Paper;
    }

    private void ForgetLaps()
    {
        _lapsCompleted.Clear();
        ShowLaps();
        UpdateRaceTimer(TimeSpan.Zero);
    }

    private void ShowLaps()
    {
        for (int lap = 0; lap < MostLaps; lap++)
        {
            _lapCounters[lap].Visible = lap < _lapsCompleted.Count;
            if (lap < _lapsCompleted.Count)
                _lapCounters[lap].SetLapTime(_lapsCompleted[lap]);
        }
    }

    private void TellOfMiss()
    {
        string text = _strings.Get(
            RaceTrackManager.Instance.IsPastBesideLine ? "RACE_LINE_MISSED" : "RACE_CORNER_CUT",
            _keys.NameOf(DrivingAction.Respawn)
        );
        Object.GetRequired<UISinglePlayer>().Notification.Show(text, isPositive: false);
    }
}
