using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;
using Movaria.Game.Tutorial.Panels;
using static Movaria.Game.Driving.Keys.DrivingAction;

namespace Movaria.Game.Tutorial.Objectives;

/// <summary>The list of what the first drive is for, in the corner of the driving display. What is done sinks to its end.</summary>
public sealed class TutorialObjectivesPanel : Component
{
    private const float MoveOnePositionDuration = 0.25f,
        RestSeconds = 0.9f,
        OpenSeconds = 4,
        MoneyScale = 1,
        MoneySpawnRadiusPixels = 80,
        PanelWidth = 356;

    [Inject]
    private DrivingKeys _keys;

    private readonly Column _list = new(2);
    private TutorialObjective[] _objectives = [];
    private HudPlate _view = null!;
    private readonly Label _earned = new("0", TypeScale.BodyStrong);
    private Routine? _sinking,
        _folding;
    private bool _isFolded;

    public required UIInGameBase Hud { get; init; }

    public required TutorialObjectivesTracker Tracker { get; init; }

    /// <summary>Can be looked up again from here.</summary>
    public required TutorialControlInfo ControlInfo { get; init; }

    public static string TextKeyOf(TutorialObjectiveType type) => $"TUTORIAL_{type.ToString().ToUpperInvariant()}";

    public void Show()
    {
        _view.Opacity = 0;
        _view.Visible = true;
        _view.ShiftX = -30;
        _view.FadeTo(1, Tempo.Panel);
        _view.SlideTo(0, 0, Tempo.Panel);
        PointAtNext();
    }

    public void InstantHide() => (_view.Opacity, _view.Visible) = (0, false);

    protected override void OnCreated()
    {
        _objectives =
        [
            Line(TutorialObjectiveType.Seatbelt, [SeatBelt]),
            Line(TutorialObjectiveType.Reverse, [Brake], [GearReverse]),
            Line(TutorialObjectiveType.Blinkers, [BlinkerLeft, BlinkerRight]),
            Line(TutorialObjectiveType.TrafficLight, []),
            Line(TutorialObjectiveType.Parking, []),
        ];
        _view = new HudPlate
        {
            new Column(Space.S)
            {
                new Row(Space.Xs)
                {
                    new Handle(Symbol.ChevronDown).Named("FoldObjectives").OnClick(() => Fold(_list.Visible)),
                    Localized.Label("TUTORIAL_TITLE", TypeScale.Label, Palette.Mist).Grows(),
                    new Handle(Symbol.HelpCircleOutline).Named("ControlInfo").OnClick(ControlInfo.Open).Gap(right: Space.S),
                    CurrencyLook.Money.Icon(18),
                    _earned,
                }.Packs(Align.Center),
                _list.Holding(_objectives),
            }.Wide(PanelWidth),
        };
        Hud.Places.LessonHint.Add(_view.Named("Objectives").Pad(Space.M, 10));
        InstantHide();
        Tracker.ObjectiveCompleted += OnObjectiveCompleted;
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, Restart);

        TutorialObjective Line(TutorialObjectiveType type, DrivingAction[] actions, DrivingAction[]? manual = null) =>
            new(type, TextKeyOf(type), Tracker.Configuration.GetObjectiveData(type).RewardAmount, _keys, actions) { Manual = manual };
    }

    protected override void OnFrame()
    {
        foreach (var objective in _objectives)
            objective.ShowKeys(Hud.Driver.HasManualGearbox);
    }

    protected override void OnDestroyed() => _view.RemoveFromParent();

    private void OnObjectiveCompleted(TutorialObjectiveType type)
    {
        if (Array.Find(_objectives, line => line.TutorialObjectiveType == type) is not { } done)
            return;

        done.Complete();
        OpenForAMoment();
        ShowEarned();
        PointAtNext();
        Publish(
            Topics.UI.PLAY_MONEY_SIZED,
            (MoneyEffectManager.CentreOf(done.Reward), MoneyEffectManager.CentreOf(_earned), new Vector2(MoneyScale, MoneySpawnRadiusPixels))
        );
        if (_sinking is not { IsRunning: true })
            _sinking = StartRoutine(SinkDone());
    }

    private void Fold(bool isFolded)
    {
        _folding?.Stop();
        _list.Visible = !(_isFolded = isFolded);
    }

    /// <summary>Who has folded the list sees all the same what has been ticked off.</summary>
    private void OpenForAMoment()
    {
        if (!_isFolded)
            return;

        _folding?.Stop();
        _list.Visible = true;
        _folding = Invoke(() => _list.Visible = false, OpenSeconds);
    }

    private void ShowEarned() =>
        _earned.Text = NumberFormatter.Format(
            _objectives
                .Where(objective => objective.Completed)
                .Sum(objective => Tracker.Configuration.GetObjectiveData(objective.TutorialObjectiveType).RewardAmount)
        );

    private void PointAtNext()
    {
        bool isFound = false;
        foreach (var objective in _objectives)
        {
            objective.IsNext = !objective.Completed && !isFound;
            isFound |= objective.IsNext;
        }
    }

    // One place at a time, until all that is open stands above all that is done.
    private IEnumerator<Wait> SinkDone()
    {
        yield return Wait.Seconds(RestSeconds);
        for (int i = 0; i < _list.Children.Count - 1; i++)
        {
            if (_list.Children[i] is not TutorialObjective { Completed: true } done || _list.Children[i + 1] is TutorialObjective { Completed: true })
                continue;

            _list.Insert(i + 1, done);
            yield return Wait.Seconds(MoveOnePositionDuration);
            i = -1;
        }
    }

    private void Restart()
    {
        _sinking?.Stop();
        foreach (var objective in _objectives)
        {
            objective.Setup();
            _list.Add(objective);
        }
        ShowEarned();
        PointAtNext();
    }

    /// <summary>For the mouse alone: who drives by keys must not land on it.</summary>
    private sealed class Handle : ClickControl
    {
        public Handle(Symbol symbol)
        {
            (Width, Height) = (20, 20);
            Add(symbol.Icon(18, Palette.Mist));
        }

        public override bool Focusable => false;
    }
}
