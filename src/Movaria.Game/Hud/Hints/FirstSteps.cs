using Movaria.Game.Driving.Keys;
using static Movaria.Game.Driving.Keys.DrivingAction;

namespace Movaria.Game.Hud.Hints;

/// <summary>What a drive is like, as far as it decides which keys are worth knowing.</summary>
/// <param name="CanShiftDown">By hand, into a lower forward gear.</param>
/// <param name="IsTogether">Other players are there.</param>
/// <param name="IsEngineOff">Then hardly any of the keys does anything but ask for the engine.</param>
internal readonly record struct DriveKind(
    bool IsLesson,
    bool HasServices,
    bool HasClutch,
    bool CanShiftDown,
    bool IsDark,
    bool IsRaining,
    bool IsTogether,
    bool IsEngineOff,
    bool UsesPad
);

/// <summary>
/// Teaches the keys that everybody needs, a few at a time. One that the player has used is never taught again, nor is
/// one that he has let pass in two drives.
/// </summary>
public sealed class FirstSteps
{
    private const float PageSeconds = 10,
        PauseSeconds = 2,
        LingerSeconds = 0.8f;
    private const int Chances = 2;

    private readonly Preferences _preferences;
    private readonly Step[][] _pages =
    [
        [
            new("ACTION_THROTTLE", [Throttle]),
            new("HINT_BRAKE_REVERSE", [Brake], drive => !drive.HasClutch),
            new("ACTION_BRAKE", [Brake], drive => drive.HasClutch),
            new("HINT_STEER", [SteerLeft, SteerRight]),
        ],
        [new("ACTION_CLUTCH", [Clutch], drive => drive.HasClutch), new("ACTION_SHIFT_UP", [ShiftUp], drive => drive.HasClutch)],
        [
            new("ACTION_CHAT", [Chat], drive => drive is { IsTogether: true, UsesPad: false }),
            new("ACTION_EMOTES", [Emotes], drive => drive.IsTogether),
            new("ACTION_PLAYERS_LIST", [PlayersList], drive => drive.IsTogether),
        ],
        // In a lesson the instructor names belt, lights and indicators when they are due.
        [
            new("ACTION_SEAT_BELT", [SeatBelt], drive => !drive.IsLesson),
            new("ACTION_LIGHTS", [Lights], drive => drive is { IsLesson: false, IsDark: true }),
            new("ACTION_WIPERS", [Wipers], drive => drive.IsRaining),
        ],
        [
            new("HINT_BLINKERS", [BlinkerLeft, BlinkerRight], drive => !drive.IsLesson),
            new("ACTION_CAMERA", [Camera]),
            new("ACTION_MAP", [Map], drive => !drive.IsLesson),
        ],
        [
            new("ACTION_RESPAWN", [Respawn], drive => !drive.IsLesson),
            new("ACTION_SERVICE", [Service], drive => drive.HasServices),
            new("ACTION_ON_SCREEN_CONTROLS", [OnScreenControls], drive => drive is { IsLesson: false, UsesPad: false }),
        ],
        // Waits for the second gear: in neutral, the same key selects reverse. As the last page it keeps no other waiting.
        [new("ACTION_SHIFT_DOWN", [ShiftDown])],
    ];
    private Step[] _open = [];
    private bool _hasSetOff;
    private int _nextPage;
    private float _secondsLeft;

    internal FirstSteps(Preferences preferences)
    {
        _preferences = preferences;
        foreach (var step in _pages.SelectMany(page => page))
            step.ChancesLeft = preferences.Get(step.PreferenceKey, Chances);
    }

    /// <summary>Null between two pages and after the last.</summary>
    internal Hint[]? Page { get; private set; }

    /// <summary>Keeps in how many more drives a key is taught.</summary>
    public static string PreferenceKeyOf(DrivingAction action) => $"Teach{action}";

    internal bool IsLearnt(Hint hint)
    {
        foreach (var step in _open)
        {
            if (step.Hint == hint)
                return step.ChancesLeft == 0;
        }
        return false;
    }

    /// <summary>Whether it was taught or found by himself.</summary>
    internal void NoteUse(DrivingAction action)
    {
        foreach (var page in _pages)
        {
            foreach (var step in page)
            {
                if (step.ChancesLeft > 0 && step.Hint.Actions.AsSpan().Contains(action))
                    Keep(step, chancesLeft: 0);
            }
        }
    }

    /// <param name="isMoving">Until the car has first moved, a page waits: the player may not be there yet.</param>
    internal void Advance(in DriveKind drive, bool isMoving, float seconds)
    {
        bool isDone = Array.TrueForAll(_open, static step => step.ChancesLeft == 0);
        if (Page is not null && isDone)
            _secondsLeft = MathF.Min(_secondsLeft, LingerSeconds);
        _hasSetOff |= isMoving;
        if (_hasSetOff || isDone)
            _secondsLeft -= seconds;
        if (_secondsLeft > 0)
            return;

        if (Page is not null)
            ClosePage();
        else if (_nextPage < (drive.CanShiftDown ? _pages.Length : _pages.Length - 1) && (_nextPage == 0 || !drive.IsEngineOff))
            Open(_pages[_nextPage++], drive);
    }

    private void Open(Step[] page, DriveKind drive)
    {
        _open = Array.FindAll(page, step => step.ChancesLeft > 0 && step.Suits(drive));
        if (_open.Length > 0)
            (Page, _secondsLeft) = (Array.ConvertAll(_open, step => step.Hint), PageSeconds);
    }

    private void ClosePage()
    {
        foreach (var step in _open)
            Keep(step, Math.Max(0, step.ChancesLeft - 1));
        (_open, Page, _secondsLeft) = ([], null, PauseSeconds);
    }

    private void Keep(Step step, int chancesLeft) => _preferences.Set(step.PreferenceKey, step.ChancesLeft = chancesLeft);

    private sealed class Step(string textKey, DrivingAction[] actions, Func<DriveKind, bool>? suits = null)
    {
        public Hint Hint { get; } = new(textKey, actions);
        public string PreferenceKey { get; } = PreferenceKeyOf(actions[0]);
        public int ChancesLeft { get; set; }

        public bool Suits(DriveKind drive) => suits?.Invoke(drive) ?? true;
    }
}
