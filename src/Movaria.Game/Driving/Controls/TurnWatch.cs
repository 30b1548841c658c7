namespace Movaria.Game.Driving.Controls;

/// <summary>Tells when the turn that an indicator announced lies behind the car.</summary>
internal sealed class TurnWatch(BlinkerState side)
{
    private const float NEEDED_ROTATION_FOR_TURN = 88,
        DELAY_FOR_BLINKER_OFF = 2.5f;

    /// <summary>Degrees after which the indicator isn't there for what lies ahead any more.</summary>
    private const float MostOfTurn = 45;

    /// <summary>Degrees a second.</summary>
    private const float Turning = 8;

    private float? _lastHeading,
        _sinceTurn;
    private float _turned;

    public bool HasTurned => _sinceTurn is not null || _turned > MostOfTurn;

    /// <summary>Ask in every frame while the indicator is on.</summary>
    public bool IsOver(float heading, float seconds)
    {
        float turn = Degrees.Between(_lastHeading ?? heading, heading);
        _lastHeading = heading;
        // Round a roundabout's ring the road bends away from the exit that is signalled.
        _turned = MathF.Max(0, _turned + (side == BlinkerState.Right ? turn : -turn));
        if (_sinceTurn is not null)
            _sinceTurn += seconds;
        else if (_turned > NEEDED_ROTATION_FOR_TURN)
            End();
        // Never in the middle of the next turn to the same side: the driver would be blamed for it.
        return _sinceTurn >= DELAY_FOR_BLINKER_OFF && MathF.Abs(turn) < Turning * seconds;
    }

    /// <summary>The turn is over, however far the car has turned.</summary>
    public void End() => _sinceTurn ??= 0;

    public void Forget() => (_lastHeading, _sinceTurn, _turned) = (null, null, 0);
}
