using Movaria.Game.Driving.Keys;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Options;
using static Movaria.Game.Driving.Keys.DrivingAction;

namespace Movaria.Game.Tutorial.Panels;

/// <summary>Explains the chosen controls: which keys drive, and what is on the screen for the mouse.</summary>
public sealed class TutorialControlInfo : TutorialPanelContinue
{
    private static readonly (Symbol Symbol, string TextKey, DrivingAction[] Actions)[] Basics =
    [
        (Symbol.Gauge, "ACTION_THROTTLE", [Throttle]),
        (Symbol.CarBrakeAlert, "HINT_BRAKE_REVERSE", [Brake]),
        (Symbol.Steering, "HINT_STEER", [SteerLeft, SteerRight]),
        (Symbol.Seatbelt, "ACTION_SEAT_BELT", [SeatBelt]),
        (Symbol.HazardLights, "HINT_BLINKERS", [BlinkerLeft, BlinkerRight]),
    ];
    private static readonly (Symbol Symbol, string TextKey, DrivingAction[] Actions)[] Shifting =
    [
        (Symbol.CarShiftPattern, "ACTION_CLUTCH", [Clutch]),
        (Symbol.CarShiftPattern, "ACTION_SHIFT_UP", [ShiftUp]),
        (Symbol.CarShiftPattern, "ACTION_SHIFT_DOWN", [ShiftDown]),
    ];

    [Inject]
    private DrivingKeys _keys;

    [Inject]
    private SettingsEditor _settings;

    private bool _isForPad;

    // When the player takes up the other device, its buttons are shown.
    protected override void OnFrame()
    {
        if (IsOpen && _isForPad != _keys.UsesPad)
            Rebuild();
    }

    protected override Element Build()
    {
        _isForPad = _keys.UsesPad;
        bool isManual = _settings.Current.Controls == (int)ControlsType.ManualGearbox;
        var rows = new Column(10);
        foreach (var (symbol, textKey, actions) in isManual ? [.. Basics, .. Shifting] : Basics)
        {
            // With a gear stick the brake only brakes.
            string title = isManual && actions is [Brake] ? "ACTION_BRAKE" : textKey;
            var caps = actions.Select(_keys.NameOf).Where(name => name.Length > 0).Distinct().Select(name => new KeyCap(name));
            var line = new Row(Space.M).Holding([
                symbol.Icon(28, Palette.Signal),
                new Label(Text(title), TypeScale.Subheading).Shrinking().Grows(),
                .. caps,
            ]);
            rows.Add(
                new Panel(PanelLook.Veil) { Edge = false }
                    .Holding(line.Packs(Align.Center))
                    .Pad(Space.M, 0)
                    .High(46)
            );
        }

        var notes = new Column(Space.M);
        // What the mouse needs is of no use to a gamepad.
        if (!_isForPad)
        {
            var preview = new SettingsControlInfo { Zoom = 1.45f };
            preview.UpdateActiveControl(_settings.Current.Controls);
            notes.Add(preview.Gap(top: 40, bottom: 36));
            notes.Add(Note("TUTORIAL_MOUSE_NOTE", _keys.NameOf(OnScreenControls)));
        }
        notes.Add(Note("TUTORIAL_PAUSE_NOTE"));
        var content = new Row(Space.Xl) { rows.Grows(1.3f), notes.Grows() };
        return new TutorialPage(Place, Text("TUTORIAL_KEYS"), null, content, ContinueButton("TUTORIAL_DRIVE_OFF"), Strings);

        Label Note(string key, params ReadOnlySpan<object?> values) => new Label(Text(key, values), TypeScale.Body, Palette.Mist).Wraps();
    }
}
