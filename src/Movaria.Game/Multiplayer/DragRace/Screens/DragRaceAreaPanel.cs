using Movaria.Game.Driving;
using Movaria.Game.Hud;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Game.Multiplayer.Nameplates;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.DragRace.Screens;

/// <summary>
/// What a drag strip offers the player who stands behind its start: to wait for somebody to race with, and then to go
/// alone. It takes no focus, since he may drive on.
/// </summary>
internal sealed class DragRaceAreaPanel : HudPart, IOffer
{
    private const float RejectionSeconds = 1.25f;

    [Inject]
    private DragRaces _races;

    [Inject]
    private NameplateOffers _offers;

    private readonly Label _queueCountText = new Label("", TypeScale.Subheading, Palette.Mist).Named("QueueCount");
    private readonly Label _rejection = Localized.Label("DRAG_STRIP_TAKEN", TypeScale.BodyStrong, Palette.Amber);
    private readonly KeyCap _key = new("");
    private Button _raceButton = null!;
    private Element _view = null!;
    private DragRaceSetup? _setup;
    private PanelMode _mode;
    private bool _hasAskedForSoloStart;
    private Routine? _soloStartFeedbackRoutine;
    private int _lastShownQueueCount = -1;

    private enum PanelMode
    {
        JoinQueue,
        StartSolo,
    }

    /// <summary>Whoever takes a walk while he waits may want something else.</summary>
    public bool IsOffered => _setup is not null && !_hasAskedForSoloStart && !Hud.IsOnFoot;

    protected override bool WorksOnFoot => true;

    public void ShowForSetup(DragRaceSetup setup) => Show(setup, PanelMode.JoinQueue);

    public void ShowHostForSetup(DragRaceSetup setup) => Show(setup, PanelMode.StartSolo);

    public bool IsShowingHostForSetup(DragRaceSetup setup) => _setup == setup && _mode == PanelMode.StartSolo;

    public void HideIfForSetup(DragRaceSetup setup)
    {
        if (_setup == setup)
            Close();
    }

    /// <summary>By click, key or gamepad.</summary>
    public void Press()
    {
        if (_setup is not { } setup || _races.Local is not { } racer)
        {
            Close();
            return;
        }

        if (_mode == PanelMode.JoinQueue)
        {
            racer.RequestJoinAreaQueue(setup);
            Close();
        }
        else if (!_hasAskedForSoloStart)
        {
            (_hasAskedForSoloStart, _raceButton.Enabled) = (true, false);
            racer.RequestSoloStartFromQueue(setup);
        }
    }

    protected override void OnCreated()
    {
        _raceButton = new RoadsideButton(Localized.Text("DRAG_JOIN_QUEUE"), ButtonKind.Primary).Named("DragRaceButton").OnClick(Press);
        _view = new HudPlate
        {
            new Row(Space.M)
            {
                Symbol.FlagCheckered.Icon(26, Palette.Signal),
                Localized.Label("DRAG_STRIP", TypeScale.Subheading),
                _queueCountText,
                _rejection,
                new Row(Space.S) { _key, _raceButton }.Packs(Align.Center),
            }.Packs(Align.Center),
        }
            .Pad(Space.M, 10)
            .Named("DragRaceAreaPanel");
        (_view.Visible, _rejection.Visible) = (false, false);
        // Above the chat window, which is open while somebody waits for an opponent, and below the news of rewards.
        Hud.Layout.Upper.Add(_view.Pin(Anchor.Top, top: 96));
        _offers.Panels.Add(this);
    }

    protected override void OnDestroyed() => _offers.Panels.Remove(this);

    protected override void OnFrame(VehicleController car)
    {
        if (_setup is not { } setup)
            return;

        _view.Visible = !Hud.IsOnFoot;
        if (_hasAskedForSoloStart && _races.Local is not { WantsSoloStart: true })
            OnSoloStartAnswered(isGranted: _races.Local is { Busy: true });
        int waiting = Math.Clamp(setup.GetQueuePlayerCount(), 0, 2);
        if (waiting != _lastShownQueueCount)
            _queueCountText.Text = $"{_lastShownQueueCount = waiting}/2";
        if (_key.Text != _offers.KeyName)
            _key.Text = _offers.KeyName;
    }

    private void Show(DragRaceSetup setup, PanelMode mode)
    {
        if (setup == _setup && mode == _mode)
            return;

        StopFeedback();
        (_setup, _mode, _hasAskedForSoloStart) = (setup, mode, false);
        _raceButton.Enabled = true;
        _raceButton.SetLocalizedText(mode == PanelMode.JoinQueue ? "DRAG_JOIN_QUEUE" : "DRAG_START_ALONE");
        _view.Visible = true;
        _view.Opacity = 0;
        _view.FadeTo(1, Tempo.Panel);
    }

    private void OnSoloStartAnswered(bool isGranted)
    {
        (_hasAskedForSoloStart, _raceButton.Enabled) = (false, true);
        if (isGranted)
            Close();
        else
        {
            StopFeedback();
            _soloStartFeedbackRoutine = StartRoutine(TellOfRejection());
        }
    }

    private IEnumerator<Wait> TellOfRejection()
    {
        _rejection.Visible = true;
        yield return Wait.RealSeconds(RejectionSeconds);
        _rejection.Visible = false;
    }

    private void StopFeedback()
    {
        _soloStartFeedbackRoutine?.Stop();
        _rejection.Visible = false;
    }

    private void Close()
    {
        StopFeedback();
        (_setup, _mode, _hasAskedForSoloStart, _lastShownQueueCount) = (null, PanelMode.JoinQueue, false, -1);
        _view.FadeTo(0, Tempo.Leave);
        _view.Visible = false;
    }
}
