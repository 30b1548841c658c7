using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Hud.Keys;
using Movaria.Game.States;
using static Movaria.Game.Hud.Keys.DrivingAction;

namespace Movaria.Game.Hud.Hints;

/// <summary>
/// Says which key helps now: why a press did nothing, how to get out of a fix, and in a player's first minutes the
/// keys that everybody needs.
/// </summary>
public sealed class DrivingHints : HudPart
{
    private const string TaughtKey = "DrivingHintSeconds",
        BlinkerHandKey = "LeftRight";

    private const float PageSeconds = 30,
        ExplainSeconds = 2.5f,
        StuckSeconds = 3,
        RevvingSeconds = 1.5f;

    private static readonly Hint[][] Pages =
    [
        [new("ACTION_THROTTLE", Throttle), new("HINT_BRAKE_REVERSE", Brake), new("HINT_STEER", SteerLeft, SteerRight)],
        [new("HINT_BLINKERS", BlinkerLeft, BlinkerRight), new("ACTION_CAMERA", Camera), new("ACTION_HANDBRAKE", Handbrake)],
        [new("ACTION_MAP", Map), new("ACTION_RESPAWN", Respawn), new("ACTION_PAUSE", Pause)],
    ];

    private static readonly Hint[] NeedsService = [new("ACTION_SERVICE", Service)],
        Stuck = [new("ACTION_RESPAWN", Respawn)],
        Belt = [new("HINT_FASTEN_BELT", SeatBelt)],
        Parked = [new("HINT_RELEASE_HANDBRAKE", Handbrake)],
        InNeutral = [new("HINT_CLUTCH_FIRST", Clutch), new("HINT_FIRST_GEAR", ShiftUp)],
        WithClutch = [new("ACTION_CLUTCH", Clutch), new("ACTION_SHIFT_UP", ShiftUp), new("ACTION_SHIFT_DOWN", ShiftDown)],
        AtLimiter = [new("ACTION_SHIFT_UP", ShiftUp), new("ACTION_SELECT_DRIVE", SelectDrive)],
        PressAgain = [new("HINT_PRESS_AGAIN", Brake)],
        Signal = [new("HINT_BLINKERS", BlinkerLeft, BlinkerRight)];

    [Inject]
    private Preferences _preferences;

    private HintLine _line = null!;
    private Hint[]? _explanation;
    private double _explainedAt;
    private float _taught,
        _stuckFor,
        _revvingFor;
    private bool _hasSignalled;

    /// <summary>Whether the player is still in the first minutes at the wheel.</summary>
    public bool AreTeaching => _taught < Pages.Length * PageSeconds;

    internal string? ShownTextKey => _line.Shown?[0].TextKey;

    /// <summary>Lets the line take the place of the car's buttons while they are away.</summary>
    internal void MoveDownBy(float distance) => _line.SlideTo(0, distance, distance > 0 ? Tempo.Slow : Tempo.Quick);

    /// <summary>For a moment, says what to press first.</summary>
    public void Explain(string textKey, DrivingAction action)
    {
        if (_explanation?[0].TextKey != textKey)
            _explanation = [new Hint(textKey, action)];
        _explainedAt = Time.Now;
    }

    protected override void OnCreated()
    {
        _taught = _preferences.Get(TaughtKey, 0f);
        _line = new HintLine(Keys) { Opacity = 0, Tint = Palette.Ink.WithAlpha(215) }
            .Named("Hint")
            .Pad(12, 0)
            .High(36);
        Hud.Layout.Bottom.Add(_line);
        Listen(Topics.UI.SHOW_BLINKER_HAND_ANIMATIONS_LEFT_RIGHT, ToggleHandAnimationsControlScheme);
        Listen(Topics.Controls.SET_BLINKER_STATE, OnBlinkerStateChanged);
    }

    protected override void OnFrame(VehicleController car)
    {
        // Only time on the move counts, so that nothing goes by unread.
        if (AreTeaching && car.SpeedKmh > 3)
            _taught += Time.Delta;
        bool isUpturned = car.Transform.Up.Y < 0.5f;
        bool pushesInVain = car.Input is { Throttle: > 0.5f, Handbrake: 0, Brakes: 0, Clutch: 1 } && car.Transmission.Gear != 0;
        _stuckFor = car.SpeedKmh < 2 && (isUpturned || pushesInVain) ? _stuckFor + Time.Delta : 0;
        // One press of a shift button selects M, and not everybody meant it.
        bool forgetsToShift =
            !Hud.HasManualGearbox() && Hud.GearBoxCursor.CurrentGearBoxElement.IsInManual() && car.Engine.Rpm > 0.93f * car.Engine.MaxRpm;
        _revvingFor = forgetsToShift ? _revvingFor + Time.Delta : 0;

        var buttons = Hud.CarControlButtonsPanel;
        bool handPoints = buttons.SeatBelt.IsReminding || buttons.LeftBlinkerToggle.View.AsksForAttention;
        _line.Margin = new Edges(0, 0, 0, handPoints ? 24 : 0);
        _line.Show(Keys.IsTaken ? null : Choose(car));
    }

    protected override void OnDestroyed() => _preferences.Set(TaughtKey, _taught);

    private Hint[]? Choose(VehicleController car)
    {
        var buttons = Hud.CarControlButtonsPanel;
        if (buttons.RepairButton.View.AsksForAttention)
            return NeedsService;
        if (_explanation is not null && Time.Now - _explainedAt < ExplainSeconds)
            return _explanation;
        if (_stuckFor > StuckSeconds)
            return Stuck;
        if (buttons.SeatBelt.IsReminding)
            return Belt;
        if (buttons.HandBrakeToggle.IsOn && car.Input.Throttle > 0.3f)
            return Parked;
        if (Hud.HasManualGearbox() && car.Transmission.Gear == 0 && car.SpeedKmh < 2 && (AreTeaching || car.Input.Throttle > 0.3f))
            return InNeutral;
        if (Hud.Pedals.WaitsForFreshPress && AreTeaching)
            return PressAgain;
        if (buttons.LeftBlinkerToggle.View.AsksForAttention)
            return Signal;
        if (_revvingFor > RevvingSeconds)
            return AtLimiter;
        if (!AreTeaching || Hud.OnScreenControls.AreShown || Hud.CarWashPanel.IsWashing)
            return null;
        int page = (int)(_taught / PageSeconds);
        return page == 0 && Hud.HasManualGearbox() ? WithClutch : Pages[page];
    }

    /// <summary>Outside the tutorial the hands point at the indicators once, ever.</summary>
    private void ToggleHandAnimationsControlScheme((bool State, bool LeftRight) hint)
    {
        if (_hasSignalled)
            return;
        if (hint.State && UIInGameBase.GameState != GameStateID.Tutorial)
        {
            if (_preferences.Get(BlinkerHandKey, 0) != 0)
                return;
            _preferences.Set(BlinkerHandKey, 1);
        }

        PointAtBlinkers(hint.State);
    }

    private void OnBlinkerStateChanged(BlinkerState state)
    {
        if (state == BlinkerState.None)
            return;
        _hasSignalled = true;
        PointAtBlinkers(false);
    }

    private void PointAtBlinkers(bool points)
    {
        var buttons = Hud.CarControlButtonsPanel;
        buttons.LeftBlinkerToggle.View.AsksForAttention = buttons.RightBlinkerToggle.View.AsksForAttention = points;
    }
}
