using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Plays.Driving;
using Movaria.Roads.Network;

namespace Movaria.Plays.Races;

/// <summary>
/// Drives laps near the limit of a car. It decides anew in each physics step, so that its times don't depend on the frame rate.
/// </summary>
internal sealed class RacingDriver : IDrivingInput
{
    private const float LookAhead = 260,
        LookStep = 6;

    private readonly VehicleController _car;
    private readonly Circuit _circuit;
    private readonly RacingLine _line;
    private float _along,
        _throttle,
        _brake;

    /// <param name="grip">Sideways, in m/s².</param>
    public RacingDriver(VehicleController car, float grip)
    {
        (_car, Grip) = (car, grip);
        _circuit = Circuit.Of(CityMap.Instance.Network)!;
        _line = new RacingLine(_circuit, margin: car.Design.Size.Width / 2 + 0.5f);
        _along = _circuit.Line.Project(car.Transform.Position).Along;
        car.InputSource = this;
    }

    public float Grip { get; set; }

    /// <summary>In m/s², with what the driver keeps in reserve.</summary>
    private float Braking => Grip * 0.75f;

    float IDrivingInput.Steering()
    {
        _along = Follow();
        Pedals();
        var target = _line.At(_along + MathF.Max(7, _car.Speed * 0.45f));
        return ScriptedDriver.SteerTo(_car, target);
    }

    float IDrivingInput.Throttle() => _throttle;

    float IDrivingInput.Brakes() => _brake;

    private float Follow()
    {
        // Only a few metres of the track can have gone by since the last step.
        var (best, least) = (_along, float.MaxValue);
        for (float ahead = -4; ahead <= 8; ahead += 0.5f)
            if (
                Vector3.DistanceSquared(_circuit.Line.At((_along + ahead + _line.Length) % _line.Length), _car.Transform.Position) is var distance
                && distance < least
            )
                (best, least) = ((_along + ahead + _line.Length) % _line.Length, distance);
        return best;
    }

    private void Pedals()
    {
        float allowed = float.MaxValue;
        for (float ahead = 0; ahead < LookAhead; ahead += LookStep)
        {
            float bend = Grip * _line.RadiusNear(_along + ahead);
            allowed = MathF.Min(allowed, MathF.Sqrt(bend + 2 * Braking * MathF.Max(0, ahead - 4)));
        }

        float missing = allowed - _car.Speed;
        _throttle = Math.Clamp(missing * 0.5f + 0.25f, 0, 1);
        _brake = Math.Clamp(-missing * 0.35f, 0, 1);
        if (_brake > 0)
            _throttle = 0;
    }
}
