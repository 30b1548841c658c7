using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Plays.Driving;
using Movaria.Roads.Network;

namespace Movaria.Plays.Races;

/// <summary>
/// Drives laps with some reserve to the limit of its car. It decides anew in each physics step, so that its times don't
/// depend on the frame rate.
/// </summary>
internal sealed class RacingDriver : IDrivingInput
{
    private const float LookAhead = 320,
        LookStep = 5,
        Gravity = 9.81f;

    /// <summary>Share of the tyres' grip that it uses.</summary>
    private const float Courage = 0.78f;

    private readonly VehicleController _car;
    private readonly Circuit _circuit;
    private readonly RacingLine _line;
    private readonly float _grip,
        _braking;
    private float _along,
        _throttle,
        _brake,
        _worstOffset,
        _worstAt;
    private int _knocks;

    public RacingDriver(VehicleController car)
    {
        _car = car;
        var (tyre, size) = (car.Spec.Front.Tyre, car.Design.Size);
        // What is tall falls over before it slides.
        float slides = tyre.Grip * tyre.LateralGrip,
            tips = 0.8f * car.Spec.Front.Track / 2 / car.Spec.Chassis.CenterOfMassHeight;
        (_grip, _braking) = (Courage * Gravity * MathF.Min(slides, tips), 0.72f * Gravity * tyre.Grip);
        _circuit = Circuit.Of(CityMap.Instance.Network)!;
        _line = new RacingLine(_circuit, margin: size.Width / 2 + 0.7f);
        _along = _circuit.Line.Project(car.Transform.Position).Along;
        car.InputSource = this;
        car.Collided += _ => _knocks++;
    }

    public bool HasKnocked => _knocks > 0;

    /// <summary>How cleanly it has driven so far.</summary>
    public string Trouble => $"{_knocks} knocks, at most {_worstOffset:0.0} m off its line, {_worstAt:0} m after the start line";

    /// <summary>Metres from the start line.</summary>
    public float Along => _along;

    public Vector3 Place(float along) => _line.At(along);

    float IDrivingInput.Steering()
    {
        _along = Follow();
        Pedals();
        return ScriptedDriver.SteerTo(_car, _line.At(_along + MathF.Max(0.5f * _car.Design.Size.Wheelbase + 4, _car.Speed * 0.42f)));
    }

    float IDrivingInput.Throttle() => _throttle;

    float IDrivingInput.Brakes() => _brake;

    private float Follow()
    {
        // Only a few metres of the track can have gone by since the last step.
        var (best, least) = (_along, float.MaxValue);
        for (float ahead = -6; ahead <= 12; ahead += 0.5f)
            if (Vector3.DistanceSquared(_line.At(_along + ahead), _car.Transform.Position) is var distance && distance < least)
                (best, least) = (_along + ahead, distance);
        if (MathF.Sqrt(least) > _worstOffset)
            (_worstOffset, _worstAt) = (MathF.Sqrt(least), _along);
        return (best + _line.Length) % _line.Length;
    }

    private void Pedals()
    {
        float allowed = float.MaxValue;
        for (float ahead = 0; ahead < LookAhead; ahead += LookStep)
            allowed = MathF.Min(allowed, MathF.Sqrt(_grip * _line.RadiusNear(_along + ahead) + 2 * _braking * MathF.Max(0, ahead - 8)));

        float missing = allowed - _car.Speed;
        _throttle = Math.Clamp(missing * 0.6f + 0.2f, 0, 1);
        _brake = Math.Clamp(-missing * 0.4f, 0, 1);
        if (_brake > 0)
            _throttle = 0;
    }
}
