namespace Movaria.Physics.Vehicles;

/// <summary>What the rest of the game can see of a vehicle; renewed after every fixed step.</summary>
public sealed class VehicleState
{
    /// <summary>m/s along the vehicle, negative in reverse.</summary>
    public float Speed { get; internal set; }
    public float SpeedKmh => MathF.Abs(Speed) * 3.6f;
    public float Rpm { get; internal set; }
    public int Gear { get; internal set; }
    public bool IsShifting { get; internal set; }
    public bool IsEngineRunning { get; internal set; }
    public bool IsLimiting { get; internal set; }

    /// <summary>Throttle as the engine sees it, after the electronics; for the engine's sound.</summary>
    public float Throttle { get; internal set; }

    /// <summary>Share of its full torque that the engine gives, 0 to 1.</summary>
    public float Load { get; internal set; }

    /// <summary>What the engine gives, in kW.</summary>
    public float Power { get; internal set; }

    /// <summary>Revs on the gearbox's side of the clutch.</summary>
    public float ClutchRpm { get; internal set; }

    /// <summary>0 open, 1 closed.</summary>
    public float ClutchEngagement { get; internal set; }
    public float Boost { get; internal set; }

    /// <summary>Steering angle of the front wheels in degrees.</summary>
    public float SteerAngle { get; internal set; }

    /// <summary>The steering angle that full input gives at this speed: lets a script steer by angle.</summary>
    public float SteerLimit { get; internal set; } = 1;

    /// <summary>Whether traction control holds back wheels that would clearly spin.</summary>
    public bool TractionActive { get; internal set; }

    /// <summary>Whether stability control catches a slide.</summary>
    public bool StabilityActive { get; internal set; }

    /// <summary>Felt by the driver, in g: X to the right, Y up, Z forwards.</summary>
    public Vector3 Acceleration { get; internal set; }

    /// <summary>Metres driven since the vehicle was made.</summary>
    public double Odometer { get; internal set; }
    public int GroundedWheels { get; internal set; }
}
