using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Physics.Vehicles.Assists;

/// <summary>
/// Turns a key press or stick into a steering angle. The faster the car, the smaller the largest angle: full input
/// always asks for what the front tyres can just give, so nobody flings a car off the road with one key.
/// </summary>
internal sealed class SteeringAssist(VehicleSpec spec)
{
    private float _input;

    public float Angle { get; private set; }

    /// <summary>The angle that full input gives now.</summary>
    public float Limit { get; private set; } = spec.Steering.MaxAngle;

    /// <param name="wanted">The driver's input, -1 to 1.</param>
    /// <param name="slideAngle">Degrees from the heading to the direction of travel.</param>
    /// <param name="turnRate">Degrees per second.</param>
    /// <param name="calm">0 leaves the steering to the driver, 1 takes out swings of the tail.</param>
    public void Step(float wanted, float speed, float slideAngle, float turnRate, float quickness, float calm, float dt)
    {
        speed = MathF.Abs(speed);
        float rate = quickness / spec.Steering.Seconds / (1 + speed / 60);
        // Going back to the middle, or over to the other side, is quicker than turning in.
        if (wanted * _input < 0 || MathF.Abs(wanted) < MathF.Abs(_input))
            rate *= 1.8f;
        _input += Math.Clamp(wanted - _input, -rate * dt, rate * dt);

        TyreSpec tyre = spec.Front.Tyre;
        float grip = 9.81f * tyre.Grip * tyre.LateralGrip;
        float curve = float.RadiansToDegrees(MathF.Atan(spec.Chassis.Wheelbase * grip / MathF.Max(speed * speed, 1)));
        Limit = MathF.Min(spec.Steering.MaxAngle, curve + tyre.PeakSlipAngle * 0.95f);
        float angle = _input * Limit;

        if (speed > 4)
        {
            // A car that turns faster than its curve needs is about to swing; a touch less steering calms it.
            // Tyres answer to half an input with more than half their force.
            float share = _input * (1.6f - 0.6f * _input * _input);
            float excess = turnRate - share * float.RadiansToDegrees(grip / speed);
            if (excess * turnRate > 0 && _input * turnRate >= 0)
                angle -= Math.Clamp(excess * 0.2f * calm, -4, 4) * MathF.Min(1, (speed - 4) / 8);

            // When the tail steps out, the wheels may follow the direction of travel to catch it.
            if (_input * slideAngle > 0)
                angle += Math.Clamp(slideAngle, -25, 25) * MathF.Abs(_input);
        }
        Angle = Math.Clamp(angle, -spec.Steering.MaxAngle, spec.Steering.MaxAngle);
    }

    public void Center() => _input = Angle = 0;
}
