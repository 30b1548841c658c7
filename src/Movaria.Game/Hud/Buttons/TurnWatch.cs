namespace Movaria.Game.Hud.Buttons;

/// <summary>Tells when the turn that an indicator announced lies behind the car.</summary>
internal sealed class TurnWatch
{
    private const float NEEDED_ROTATION_FOR_TURN = 88,
        DELAY_FOR_BLINKER_OFF = 2.5f;

    private float? _initialHeading,
        _sinceTurn;

    /// <summary>Ask in every frame while the indicator is on.</summary>
    public bool IsOver(float heading, float seconds)
    {
        _initialHeading ??= heading;
        if (_sinceTurn is not null)
            _sinceTurn += seconds;
        else if (MathF.Abs(Degrees.Between(_initialHeading.Value, heading)) > NEEDED_ROTATION_FOR_TURN)
            _sinceTurn = 0;
        return _sinceTurn >= DELAY_FOR_BLINKER_OFF;
    }

    public void Forget() => _initialHeading = _sinceTurn = null;
}
