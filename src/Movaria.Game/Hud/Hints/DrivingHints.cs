using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.States;
using static Movaria.Game.Driving.Keys.DrivingAction;

namespace Movaria.Game.Hud.Hints;

/// <summary>
/// Says which key helps now: why a press did nothing, how to get out of a fix, and in a player's first minutes the
/// keys that everybody needs.
/// </summary>
public sealed class DrivingHints : HudPart
{
    private const string BlinkerHandKey = "LeftRight",
        ReversingKey = "KnowsReversing";
    private const float ExplainSeconds = 2.5f;

    private static readonly Hint[] Belt = [new("HINT_FASTEN_BELT", SeatBelt)],
        PressAgain = [new("HINT_PRESS_AGAIN", Brake)],
        Signal = [new("HINT_BLINKERS", BlinkerLeft, BlinkerRight)];

    [Inject]
    private Preferences _preferences;
    private HintLine _line = null!;
    private FirstSteps _firstSteps = null!;
    private Troubles _troubles = null!;
    private Hint[]? _explanation;
    private double _explainedAt;
    private bool _hasSignalled;

    /// <summary>Whether somebody who stands on the brake may want to reverse. At a red light he doesn't, and mustn't be told how.</summary>
    public bool MayReverse { get; set; } = true;

    internal string? ShownTextKey => _line.Shown?[0].TextKey;

    private DriveKind Drive =>
        new(
            IsLesson: UIInGameBase.Mode.JudgesDriving,
            HasServices: UIInGameBase.Mode.HasServices,
            HasClutch: Hud.Driver.HasManualGearbox,
            CanShiftDown: Hud.Driver.HasManualGearbox && Hud.Vehicle?.Transmission.Gear > 1,
            IsDark: LightingResolver.LastDayTime.NeedsLights,
            IsRaining: Hud.Vehicle?.Wetness > 0,
            IsTogether: !UIInGameBase.Mode.PausesTime,
            IsEngineOff: Hud.Vehicle?.Engine.Ignition == false,
            Keys.UsesPad
        );

    /// <summary>For a moment, says what to press first.</summary>
    public void Explain(string textKey, DrivingAction action)
    {
        if (_explanation?[0].TextKey != textKey)
            _explanation = [new Hint(textKey, action)];
        _explainedAt = Time.Now;
    }

    /// <summary>What was to be pressed first has been pressed.</summary>
    public void StopExplaining() => _explanation = null;

    protected override void OnCreated()
    {
        (_firstSteps, _troubles) = (new FirstSteps(_preferences), new Troubles(Hud));
        _line = new HintLine(Keys) { Opacity = 0 }
            .Named("Hint")
            .Pad(12, 0)
            .High(36);
        Hud.Layout.Bottom.Add(_line);
        Listen(Topics.UI.SHOW_BLINKER_HAND_ANIMATIONS_LEFT_RIGHT, ToggleHandAnimationsControlScheme);
        Listen(Topics.Controls.SET_BLINKER_STATE, OnBlinkerStateChanged);
        // What was said about the car's old place needn't be true of the new one.
        Listen(Topics.Respawn.RESPAWN_CAR, StopExplaining);
    }

    protected override void OnFrame(VehicleController car)
    {
        for (var action = Throttle; action <= Emotes; action++)
        {
            if (Keys.WasPressed(action) || Keys.Analog(action) > 0.1f)
                _firstSteps.NoteUse(action);
        }

        // Once is enough: after that a foot on the brake is somebody waiting at a light.
        if (_line.Shown == PressAgain && !Hud.Driver.Pedals.WaitsForFreshPress)
            _preferences.Set(ReversingKey, true);

        var buttons = Hud.CarControlButtonsPanel;
        bool handPoints = buttons.SeatBelt.IsReminding || buttons.LeftBlinkerToggle.View.AsksForAttention;
        _line.Margin = new Edges(0, 0, 0, handPoints && !buttons.View.Inert ? Space.L : 0);
        // After a map or a menu nobody remembers the press that it was about.
        if (Keys.IsTaken || _explanation is [{ Actions: [DrivingAction.Engine] }] && car.Engine.Ignition)
            StopExplaining();
        if (Keys.IsTaken || Hud.Driver.ForcefulBraking.Any)
            _line.Show(null);
        // On a drag strip the car waits in neutral. All other help would only distract there.
        else if (Hud.Driver.StraightAhead.Any)
            _line.Show(_troubles.FindNeutral(car));
        else if (Pressing(car) is { } hints)
            _line.Show(hints);
        // A mode that teaches them has a place of its own for it.
        else if (Hud.OnScreenControls.AreShown || UIInGameBase.Mode.TeachesControls)
            _line.Show(null);
        else
            Teach(car);
    }

    private Hint[]? Pressing(VehicleController car)
    {
        var (trouble, buttons) = (_troubles.Find(car, Time.Delta), Hud.CarControlButtonsPanel);
        if (_explanation is not null && Time.Now - _explainedAt < ExplainSeconds && !car.Engine.IsBlocked)
            return _explanation;
        if (trouble is not null)
            return trouble;
        if (buttons.SeatBelt.IsReminding && UIInGameBase.Mode is { TeachesControls: false, HasInstructor: false })
            return Belt;
        if (MayReverse && Hud.Driver.Pedals.WaitsForFreshPress && !_preferences.Has(ReversingKey))
            return PressAgain;
        return buttons.LeftBlinkerToggle.View.AsksForAttention ? Signal : null;
    }

    private void Teach(VehicleController car)
    {
        _firstSteps.Advance(Drive, isMoving: car.SpeedKmh > 3, Time.Delta);
        var page = _firstSteps.Page;
        _line.Show(page);
        for (int i = 0; i < page?.Length; i++)
        {
            if (_firstSteps.IsLearnt(page[i]))
                _line.TickOff(i);
        }
    }

    /// <summary>Unless the mode teaches the controls, the hands point at the indicators once, ever.</summary>
    private void ToggleHandAnimationsControlScheme((bool State, bool LeftRight) hint)
    {
        if (_hasSignalled)
            return;
        if (hint.State && !UIInGameBase.Mode.TeachesControls)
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
