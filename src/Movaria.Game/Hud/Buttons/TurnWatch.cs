namespace Movaria.Game.Hud.Buttons;

/// <summary>Tells when the turn that an indicator announced lies behind the car.</summary>
internal sealed class TurnWatch
{
    private const float NEEDED_ROTATION_FOR_TURN = 88,
        DELAY_FOR_BLINKER_OFF = 2.5f;

    /// <summary>Degrees a second.</summary>
    private const float Turning = 8;

    private float? _initialHeading,
        _sinceTurn;
    private float _lastHeading;

    /// <summary>Ask in every frame while the indicator is on.</summary>
    public bool IsOver(float heading, float seconds)
    {
        _initialHeading ??= heading;
        if (_sinceTurn is not null)
            _sinceTurn += seconds;
        else if (MathF.Abs(Degrees.Between(_initialHeading.Value, heading)) > NEEDED_ROTATION_FOR_TURN)
            _sinceTurn = 0;
        // Never in the middle of the next turn to the same side: the driver would be blamed for it.
        bool isTurning = MathF.Abs(Degrees.Between(_lastHeading, heading)) >= Turning * seconds;
        _lastHeading = heading;
        return _sinceTurn >= DELAY_FOR_BLINKER_OFF && !isTurning;
    }

    public void Forget() => _initialHeading = _sinceTurn = null;
}
