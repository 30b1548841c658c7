using Movaria.Roads.Network;

namespace Movaria.Traffic.Junctions;

public enum SignalColour
{
    Green,
    Yellow,
    Red,
}

/// <summary>How long lights take; phases without a time of their own use what the network planned.</summary>
public sealed record SignalTimes
{
    public const float UsualYellow = 3;

    public float? Green { get; set; }
    public float Yellow { get; set; } = UsualYellow;
    public float Clearing { get; init; } = 1.5f;
}

/// <summary>The running lights of one junction.</summary>
public sealed class SignalState
{
    private const float ShortestGreen = 7;
    private readonly Junction _junction;
    private readonly SignalTimes _times;
    private int _phase,
        _next;
    private ulong _green,
        _yellow,
        _coming;
    private bool _isChanging;

    /// <summary>The game wants this green to last, whether cars need it or not.</summary>
    private bool _isHeld;
    private float _elapsed,
        _duration;
    private (ulong Turns, float Seconds) _forced;

    internal SignalState(Junction junction, SignalTimes times)
    {
        (_junction, _times) = (junction, times);
        // Neighbouring junctions must not all change at once.
        _phase = _next = junction.Id % junction.Phases.Count;
        _green = junction.Phases[_phase].Green;
        _duration = times.Green ?? junction.Phases[_phase].Seconds;
        _elapsed = junction.Id * 5 % _duration;
    }

    public SignalColour ColourOf(TurnLane turn) => ColourOf(1ul << turn.Number);

    private SignalColour ColourOf(ulong turns) =>
        (_green & turns) != 0 ? SignalColour.Green
        : (_yellow & turns) != 0 ? SignalColour.Yellow
        : SignalColour.Red;

    public float YellowLeft => MathF.Max(0, _times.Yellow - _elapsed);

    /// <summary>People start together with the cars beside them, and never while only arrows are green.</summary>
    public bool LetsPeopleStart(Arm across)
    {
        if (_isChanging || _elapsed >= 5 || ColourOf(across) != SignalColour.Red)
            return false;
        foreach (var arm in _junction.Arms)
            if (arm.Incoming.Count > 0 && ColourOf(arm) == SignalColour.Green)
                return true;
        return false;
    }

    /// <summary>What the main lamp at a road's end shows; left turns may have an arrow of their own.</summary>
    public SignalColour ColourOf(Arm arm)
    {
        ulong left = 0,
            others = 0;
        foreach (var turn in _junction.Turns)
            if (turn.FromArm != arm)
                continue;
            else if (turn.Direction == TurnDirection.Left)
                left |= 1ul << turn.Number;
            else
                others |= 1ul << turn.Number;
        return ColourOf(others != 0 ? others : left);
    }

    /// <summary>Gives one road's end green as soon as the others are cleared, and keeps it for a while.</summary>
    public void ForceGreen(Arm arm, float seconds)
    {
        var turns = _junction.Turns.Where(turn => turn.FromArm == arm).Aggregate(0ul, (mask, turn) => mask | 1ul << turn.Number);
        _forced = (turns, seconds);
        if (!_isChanging)
            ChangeTo(turns);
    }

    /// <param name="isWanted">Tells whether a car waits for one of these turns; phases that nobody needs are left out.</param>
    internal void Advance(float seconds, Func<ulong, bool> isWanted)
    {
        _elapsed += seconds;
        if (!_isChanging)
        {
            var isIdle = !_isHeld && _elapsed > ShortestGreen && !isWanted(_green);
            if (_elapsed < _duration && !isIdle)
                return;
            _isHeld = false;
            if (_forced.Turns != 0)
                ChangeTo(_forced.Turns);
            else if (FindNextPhase(isWanted) is { } next)
                ChangeTo(_junction.Phases[_next = next].Green);
            return;
        }
        if (_elapsed >= _times.Yellow)
            _yellow = 0;
        if (_elapsed >= _times.Yellow + _times.Clearing)
            StartComing();
    }

    private int? FindNextPhase(Func<ulong, bool> isWanted)
    {
        for (var step = 1; step < _junction.Phases.Count; step++)
        {
            var phase = (_phase + step) % _junction.Phases.Count;
            if (isWanted(_junction.Phases[phase].Green))
                return phase;
        }
        return null;
    }

    private void ChangeTo(ulong coming)
    {
        _coming = coming;
        _yellow = _green & ~coming;
        _green &= coming;
        _isChanging = true;
        _elapsed = 0;
        if (_yellow == 0)
            StartComing();
    }

    private void StartComing()
    {
        if ((_green & ~_forced.Turns) != 0 && _forced.Turns != 0)
        {
            // Asked for during the change, while some turns kept their green: they get yellow first.
            ChangeTo(_forced.Turns);
            return;
        }
        (_isChanging, _elapsed) = (false, 0);
        if (_forced.Turns != 0)
        {
            (_green, _duration, _isHeld) = (_forced.Turns, _forced.Seconds, true);
            _forced = default;
            return;
        }
        (_green, _phase) = (_coming, _next);
        _duration = _times.Green ?? _junction.Phases[_phase].Seconds;
    }
}
