using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Physics.Vehicles.Assists;

/// <summary>Compares how the car turns with how its driver steers, and brakes single wheels when they disagree.</summary>
internal sealed class StabilityControl(VehicleSpec spec)
{
    /// <summary>Brake torque for each wheel in Nm.</summary>
    public float[] Braking { get; } = new float[4];

    /// <summary>What is left of the driver's throttle.</summary>
    public float ThrottleFactor { get; private set; } = 1;

    /// <summary>Whether it catches a slide, not just steadies the car after a touch on the steering.</summary>
    public bool IsActive { get; private set; }

    /// <param name="turnRate">Radians per second, positive to the right.</param>
    /// <param name="slideAngle">Angle in degrees between heading and direction of travel.</param>
    public void Step(float strength, float speed, float steerAngle, float turnRate, float slideAngle, float grip)
    {
        Array.Clear(Braking);
        ThrottleFactor = 1;
        IsActive = false;
        if (strength <= 0 || speed < 6)
            return;

        float steer = float.DegreesToRadians(steerAngle);
        float wanted = speed * steer / (spec.Chassis.Wheelbase * (1 + speed * speed / 900));
        float possible = 0.95f * 9.81f * grip / speed;
        wanted = Math.Clamp(wanted, -possible, possible);
        float tooMuch = turnRate - wanted;
        bool tailSteps = turnRate * tooMuch > 0 || MathF.Abs(slideAngle) > 7;
        float allowed = 0.09f + 0.1f * (1 - strength);
        float error = MathF.Abs(tooMuch) - allowed;
        if (error <= 0 || !tailSteps)
            return;

        // Braking the outer front wheel turns the nose back.
        int outerFront = tooMuch > 0 ? 0 : 1;
        float weight = spec.Chassis.Mass * 9.81f * spec.Front.Tyre.Radius;
        Braking[outerFront] = MathF.Min(error * 2.2f, 0.5f) * weight * strength;
        Braking[outerFront + 2] = Braking[outerFront] * 0.25f;
        ThrottleFactor = Math.Clamp(1 - 3 * error * strength, 0, 1);
        // In a fast bend the tail runs a few degrees wide without sliding; in a tight one it cuts the corner.
        IsActive = -slideAngle * MathF.Sign(turnRate) > 5;
    }
}
