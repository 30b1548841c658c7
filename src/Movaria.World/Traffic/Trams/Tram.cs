using Movaria.Roads.Network;

namespace Movaria.Traffic.Trams;

/// <summary>
/// A tram on its round. It drives by the same rules as all others, so it heeds lamps, people and cars; this decides
/// when it stops for passengers, and what its doors and lamps do.
/// </summary>
public sealed class Tram
{
    public enum TramState
    {
        Moving,
        Brake,
        Braking,
        DoorsMoving,
        WaitForPassengers,
        Accelerate,
        Accelerating,
        Idle,
    }

    public enum StoppingPurpose
    {
        Passengers,
        Accident,
    }

    /// <summary>In m/s.</summary>
    internal const float MaxSpeed = 15;

    /// <summary>Both in km/h for each second: a tram's passengers stand.</summary>
    internal const float AccelerateSpeed = 5 / 3.6f,
        BrakeSpeed = 5 / 3.6f;

    private const float WaitingForPassengers = 10,
        SecondsForDoors = 1.5f;

    /// <summary>Metres from the place where it should stand within which its doors open.</summary>
    private const float Reached = 1.5f;

    /// <summary>Share of the speed that the street allows, from which it no longer signals that it moves off.</summary>
    private const float UnderWay = 0.8f;

    private readonly float[] _stops;
    private float _waitingForPassengersTimer;
    private int _next;
    private float _place,
        _placeBefore;

    internal Tram(Vehicle vehicle, TramLine line)
    {
        (Vehicle, Line) = (vehicle, line);
        // In the middle of the platform.
        _stops = vehicle.Type.StopsForPassengers ? [.. line.Stops.Select(stop => line.PlaceOf(stop.Lane, stop.Along) + vehicle.Length / 2)] : [];
    }

    public Vehicle Vehicle { get; }

    public TramLine Line { get; }

    public TramState State { get; private set; }

    public StoppingPurpose Purpose { get; private set; }

    /// <summary>From 0, shut, to 1.</summary>
    public float DoorsOpen { get; private set; }

    /// <summary>Its driver drives off: he rings the bell.</summary>
    public event Action? MovedOff;

    /// <summary>Metres to where it has to stand; null while it may drive on.</summary>
    internal float? ToStand =>
        State switch
        {
            TramState.Moving or TramState.Accelerate or TramState.Accelerating => null,
            TramState.Braking when Purpose == StoppingPurpose.Passengers => ToStop(_next),
            _ => 0,
        };

    internal Indicator Indicator =>
        State switch
        {
            TramState.Moving => Indicator.Off,
            TramState.Accelerate or TramState.Accelerating => Indicator.Left,
            TramState.Idle => Indicator.Hazard,
            _ => Indicator.Right,
        };

    /// <summary>It has run into something, and drives no more.</summary>
    public void TramCollision() => (State, Purpose) = State == TramState.Idle ? (State, Purpose) : (TramState.Brake, StoppingPurpose.Accident);

    /// <summary>Where one of its cars is, counted from the front; a little later than the last step, if asked.</summary>
    /// <param name="share">From the step before (0) to the last one (1).</param>
    public VehiclePose PoseOf(int car, float share = 1)
    {
        var length = Vehicle.Type.CarLength;
        var middle = float.Lerp(_placeBefore, _place, share) - (car + 0.5f) * length;
        Vector3 front = Line.At(middle + length * 0.28f),
            back = Line.At(middle - length * 0.28f);
        return new VehiclePose((front + back) / 2, Vector3.Normalize(front - back));
    }

    internal void Step(float seconds)
    {
        switch (State)
        {
            case TramState.Moving:
                if (_stops.Length > 0 && ToStop(_next) < Vehicle.Speed * Vehicle.Speed / (2 * BrakeSpeed) + Vehicle.Speed)
                    BrakingTram();
                break;
            case TramState.Brake:
                State = TramState.Braking;
                break;
            case TramState.Braking when Vehicle.Speed < 0.05f:
                if (Purpose == StoppingPurpose.Accident)
                    State = TramState.Idle;
                else if (ToStop(_next) < Reached)
                    State = TramState.DoorsMoving;
                break;
            case TramState.DoorsMoving:
                MoveDoors(seconds);
                break;
            case TramState.WaitForPassengers:
                _waitingForPassengersTimer += seconds;
                if (_waitingForPassengersTimer > WaitingForPassengers)
                    State = TramState.DoorsMoving;
                break;
            case TramState.Accelerate:
                State = TramState.Accelerating;
                break;
            case TramState.Accelerating:
                if (Vehicle.Speed > UnderWay * MathF.Min(MaxSpeed, Vehicle.Lane.SafeSpeedAt(Vehicle.Along)))
                    State = TramState.Moving;
                break;
        }
    }

    /// <summary>Tells it where its vehicle has come to.</summary>
    internal void Follow(bool isNew = false)
    {
        var place = Line.PlaceOf(Vehicle.Lane, Vehicle.Along);
        // Over the end of the round the numbers begin anew.
        _placeBefore =
            isNew ? place
            : _place > place + Line.Length / 2 ? _place - Line.Length
            : _place;
        _place = place;
        if (isNew)
            _next = Math.Max(0, Array.FindIndex(_stops, stop => stop == _stops.MinBy(Ahead)));
    }

    private void BrakingTram() => (State, Purpose) = (TramState.Brake, StoppingPurpose.Passengers);

    private void AccelerateTram()
    {
        State = TramState.Accelerate;
        _next = (_next + 1) % _stops.Length;
        MovedOff?.Invoke();
    }

    private void MoveDoors(float seconds)
    {
        var isOpening = _waitingForPassengersTimer == 0;
        DoorsOpen = Math.Clamp(DoorsOpen + (isOpening ? seconds : -seconds) / SecondsForDoors, 0, 1);
        if (isOpening && DoorsOpen == 1)
            State = TramState.WaitForPassengers;
        else if (!isOpening && DoorsOpen == 0)
        {
            _waitingForPassengersTimer = 0;
            AccelerateTram();
        }
    }

    /// <summary>A little past the place counts as there.</summary>
    private float ToStop(int stop) => Ahead(_stops[stop]) is var way && way > Line.Length - Reached ? way - Line.Length : way;

    private float Ahead(float place) => ((place - _place) % Line.Length + Line.Length) % Line.Length;
}
