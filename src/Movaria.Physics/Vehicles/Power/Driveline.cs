using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Physics.Vehicles.Power;

/// <summary>Engine, clutch and gearbox, from the pedal to the wheels.</summary>
internal sealed class Driveline(VehicleSpec spec)
{
    public Engine Engine { get; } = new(spec.Engine);
    public Gearbox Gearbox { get; } = new(spec.Gearbox, spec.Engine);
    public bool TractionActive { get; private set; }

    /// <summary>
    /// Against the power on record. Wind takes power by the cube of the speed, so top speed and gears follow the cube
    /// root; a weaker engine keeps its clutch.
    /// </summary>
    public float Strength
    {
        get => Engine.Strength;
        set => (Engine.Strength, Gearbox.Stretch) = (value, MathF.Cbrt(value));
    }

    /// <summary>In km/h; 0 for no limit.</summary>
    public float SpeedLimit => spec.Gearbox.SpeedLimit * Gearbox.Stretch;

    private float FullClutchTorque => spec.Gearbox.ClutchTorque * MathF.Max(1, Strength);

    public float ClutchEngagement { get; private set; }

    /// <summary>Torque at the driven wheels together, in Nm; negative when pulling backwards.</summary>
    public float WheelTorque { get; private set; }

    /// <summary>Speed of the driven wheels together, in rad/s.</summary>
    public float WheelSpeed(Wheel[] wheels)
    {
        float front = (wheels[0].SpinSpeed + wheels[1].SpinSpeed) / 2,
            rear = (wheels[2].SpinSpeed + wheels[3].SpinSpeed) / 2;
        return spec.Drive.FrontShare * front + (1 - spec.Drive.FrontShare) * rear;
    }

    /// <summary>Gear and revs as if the car had been rolling at this speed for a while.</summary>
    public void Match(float wheelSpeed)
    {
        Gearbox.Match(wheelSpeed);
        if (Engine.IsRunning)
            Engine.Speed = MathF.Max(spec.Engine.IdleRpm * MathF.Tau / 60, wheelSpeed * Gearbox.Ratio);
    }

    public void Slice(Wheel[] wheels, in DriveCommand command, float dt)
    {
        float clutch = ClutchTorque(command, WheelSpeed(wheels) * Gearbox.Ratio * 60 / MathF.Tau);
        ClutchEngagement = clutch / FullClutchTorque;
        float throttle = Gearbox.IsShifting ? 0 : command.Throttle;
        float torque = Engine.TorqueAt(throttle, command is { Transmission: Transmission.Manual, CanStall: true }, dt);

        TractionActive = false;
        if (command.TractionSlip > 0 && Gearbox.Gear != 0 && torque > 0)
        {
            float limit = TorqueTheRoadTakes(wheels) * command.TractionSlip;
            // A little too much torque would hardly spin the wheels.
            TractionActive = MathF.Min(torque, clutch) > 1.5f * limit && throttle > 0.1f;
            torque = MathF.Min(torque, limit);
            clutch = MathF.Min(clutch, limit);
        }

        Engine.Speed = MathF.Max(0, Engine.Speed + torque / spec.Engine.Inertia * dt);
        var shaft = new SpinSolver.Shaft
        {
            EngineSpeed = Engine.Speed,
            EngineInertia = spec.Engine.Inertia,
            Ratio = Gearbox.Ratio,
            ClutchTorque = clutch,
            Drive = spec.Drive,
        };
        SpinSolver.Solve(wheels, ref shaft, dt);
        Engine.Speed = MathF.Max(0, shaft.EngineSpeed);
        WheelTorque = shaft.CarriedTorque * Gearbox.Ratio;
    }

    /// <summary>Only the engine, for a car that sleeps.</summary>
    public void Idle(in DriveCommand command, float dt) =>
        Engine.Speed = MathF.Max(0, Engine.Speed + Engine.TorqueAt(command.Throttle, false, dt) / spec.Engine.Inertia * dt);

    private float ClutchTorque(in DriveCommand command, float gearboxRpm)
    {
        GearboxSpec box = spec.Gearbox;
        if (Gearbox.IsShifting || Gearbox.Gear == 0)
            return 0;
        if (command.Transmission == Transmission.Manual)
        {
            float closed = 1 - Math.Clamp((command.ClutchPedal - 0.15f) / 0.7f, 0, 1);
            // For beginners the clutch opens by itself before it would choke the engine.
            float rescue = command.CanStall
                ? 1
                : Math.Clamp((Engine.Rpm - spec.Engine.StallRpm) / (spec.Engine.IdleRpm - spec.Engine.StallRpm), 0, 1);
            return FullClutchTorque * closed * closed * rescue * rescue;
        }
        if (!Engine.IsRunning)
            return 0;

        // Like a torque converter: carries more the faster the engine turns, and locks once the car is rolling.
        // Under load it locks later, or the engine would fall out of its torque.
        float idle = spec.Engine.IdleRpm;
        float launch = Math.Clamp((Engine.Rpm - idle * 1.03f) / (box.LaunchRpm - idle), 0, 1);
        float lockRpm = idle * 1.05f + command.Throttle * MathF.Max(0, 0.75f * box.LaunchRpm - idle * 1.05f);
        float rolling = Math.Clamp((gearboxRpm - lockRpm) / (0.35f * idle), 0, 1);
        float creep = command.MayCreep ? 0.045f : 0;
        return FullClutchTorque * MathF.Max(creep, MathF.Max(launch * launch, rolling));
    }

    private float TorqueTheRoadTakes(Wheel[] wheels)
    {
        float front = 2 * MathF.Min(RoadTorque(wheels[0]), RoadTorque(wheels[1])) + spec.Drive.FrontLock;
        float rear = 2 * MathF.Min(RoadTorque(wheels[2]), RoadTorque(wheels[3])) + spec.Drive.RearLock;
        float share = spec.Drive.FrontShare;
        float total =
            share <= 0 ? rear
            : share >= 1 ? front
            : MathF.Min(front + rear, MathF.Min(front / share, rear / (1 - share)) + spec.Drive.CenterLock);
        return total / MathF.Abs(Gearbox.Ratio);
    }

    private static float RoadTorque(Wheel wheel)
    {
        if (!wheel.IsGrounded)
            return 0;
        float side = Math.Clamp(wheel.SlipAngle / wheel.Axle.Tyre.PeakSlipAngle, -0.95f, 0.95f);
        return wheel.Tyre.PeakForce * wheel.Axle.Tyre.Radius * MathF.Sqrt(1 - side * side);
    }
}

/// <summary>The driver's wishes after the electronics had their say.</summary>
internal record struct DriveCommand(float Throttle, float ClutchPedal, Transmission Transmission, float TractionSlip, bool MayCreep, bool CanStall);
