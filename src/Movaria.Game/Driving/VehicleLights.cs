namespace Movaria.Game.Driving;

public enum LightsState
{
    Off,
    LowBeamLights,
    HighBeamLights,
    FogLights,
}

public enum BlinkerState
{
    None,
    Left,
    Right,
}

/// <summary>The switches of the lamps, and which lamps burn because of them. <see cref="CarLamps"/> shows it.</summary>
public sealed class VehicleLights
{
    private const float BlinkSeconds = 0.76f;

    private readonly IDrivenCar _car;
    private float _blinking;

    internal VehicleLights(IDrivenCar car) => _car = car;

    public LightsState Beam { get; set; }

    /// <summary>While held, the high beams are the other way round: on if they were off, dipped if they were on.</summary>
    public bool IsFlashing { get; set; }

    public BlinkerState Indicator
    {
        get;
        set
        {
            // A signal begins with its lit phase.
            if (field != value)
                _blinking = 0;
            field = value;
        }
    }

    /// <summary>While true, the indicator doesn't end by itself. Whoever judges a turn says how long it takes.</summary>
    public bool IsInTurn { get; set; }

    /// <summary>What the driver has been told to show next. It doesn't end by itself either, be it still lit from the last turn.</summary>
    public BlinkerState Announced { get; set; }

    public bool Hazard
    {
        get;
        set
        {
            if (field != value)
                _blinking = 0;
            field = value;
        }
    }

    public bool IsLeftBlinkerLit => IsLit(BlinkerState.Left);

    public bool IsRightBlinkerLit => IsLit(BlinkerState.Right);

    public bool IsLowBeamOn => Beam != LightsState.Off;

    public bool IsHighBeamOn => (Beam == LightsState.HighBeamLights) != IsFlashing;

    public bool IsBraking => _car.Readings.Brakes > 0.03f;

    public bool IsReversing => _car.Readings is { Gear: < 0, Ignition: true };

    /// <summary>Whether that side blinks, be it lit or dark just now.</summary>
    public bool Blinks(BlinkerState side) => Hazard || (Indicator == side && _car.Readings.Ignition);

    internal void Step(float seconds) => _blinking = (_blinking + seconds) % BlinkSeconds;

    private bool IsLit(BlinkerState side) => Blinks(side) && _blinking < BlinkSeconds / 2;
}
