namespace Movaria.Physics.Vehicles.Specs;

/// <summary>
/// Everything that makes one car drive unlike another. Measured from an origin on the ground, midway between the axles.
/// </summary>
public sealed record VehicleSpec
{
    public required string Name { get; init; }
    public required string Category { get; init; }
    public required ChassisSpec Chassis { get; init; }
    public required AxleSpec Front { get; init; }
    public required AxleSpec Rear { get; init; }
    public required EngineSpec Engine { get; init; }
    public required GearboxSpec Gearbox { get; init; }
    public required DriveSpec Drive { get; init; }
    public BrakeSpec Brakes { get; init; } = new();
    public SteeringSpec Steering { get; init; } = new();
    public AeroSpec Aero { get; init; } = new();
}

/// <param name="Mass">Ready to drive, driver included, in kg.</param>
/// <param name="Size">Width, height and length of the body in m.</param>
/// <param name="FrontWeight">Share of the weight on the front axle.</param>
public sealed record ChassisSpec(float Mass, Vector3 Size, float Wheelbase, float GroundClearance, float CenterOfMassHeight, float FrontWeight)
{
    /// <summary>Distance from the middle of the body back to the middle of the wheelbase: long tails give negative values.</summary>
    public float BodyOffset { get; init; }

    /// <summary>Metres that a lorry's frame and load reach further back than its body, which is the cab.</summary>
    public float BehindBody { get; init; }
}

public sealed record AxleSpec
{
    /// <summary>Between the middles of the left and the right tyre, in m.</summary>
    public required float Track { get; init; }
    public required TyreSpec Tyre { get; init; }

    /// <summary>Natural frequency of the body on this axle in Hz: 1.2 soft, 2 sporty, 3 racing.</summary>
    public float RideFrequency { get; init; } = 1.4f;

    /// <summary>Damping ratio: 0.3 comfortable, 0.6 sporty.</summary>
    public float Damping { get; init; } = 0.4f;

    public float BumpTravel { get; init; } = 0.09f;
    public float DroopTravel { get; init; } = 0.10f;

    /// <summary>Extra force per metre of height difference between the two wheels, in N/m.</summary>
    public float AntiRoll { get; init; } = 12000;

    /// <summary>Of one wheel with its hub, in kg m².</summary>
    public float WheelInertia { get; init; } = 1.3f;
}

public sealed record TyreSpec(float Radius, float Width)
{
    /// <summary>Peak friction on dry asphalt at the axle's normal load.</summary>
    public float Grip { get; init; } = 1.05f;

    /// <summary>Lateral grip as a share of the longitudinal.</summary>
    public float LateralGrip { get; init; } = 0.95f;

    /// <summary>Slip angle in degrees at which the tyre holds best.</summary>
    public float PeakSlipAngle { get; init; } = 8;

    /// <summary>Slip ratio at which the tyre pulls and brakes best.</summary>
    public float PeakSlipRatio { get; init; } = 0.085f;

    /// <summary>Grip lost when the load doubles.</summary>
    public float LoadSensitivity { get; init; } = 0.12f;

    /// <summary>Grip left when sliding, as a share of the peak.</summary>
    public float SlideGrip { get; init; } = 0.8f;

    public float RollingResistance { get; init; } = 0.012f;
}

public sealed record EngineSpec
{
    /// <summary>Full-throttle torque at the flywheel: pairs of rpm and Nm.</summary>
    public required IReadOnlyList<float[]> Torque { get; init; }
    public float IdleRpm { get; init; } = 800;
    public required float RedlineRpm { get; init; }
    public float StallRpm { get; init; } = 450;
    public float Inertia { get; init; } = 0.14f;

    /// <summary>Drag torque with closed throttle: at standstill, and added per 1000 rpm.</summary>
    public float Friction { get; init; } = 12;
    public float FrictionPer1000 { get; init; } = 7;

    /// <summary>Share of the torque that needs boost, and the time the boost takes to build up.</summary>
    public float TurboShare { get; init; }
    public float TurboSeconds { get; init; } = 0.6f;

    /// <summary>Without idling, exhaust and limiter, for whoever shows or sounds it.</summary>
    public bool IsElectric { get; init; }
}

public sealed record GearboxSpec
{
    public required float[] Ratios { get; init; }
    public float Reverse { get; init; } = 3.4f;
    public required float FinalDrive { get; init; }
    public float ShiftSeconds { get; init; } = 0.25f;

    /// <summary>Torque that the closed clutch can carry, in Nm.</summary>
    public required float ClutchTorque { get; init; }

    /// <summary>Engine speed to which an automatic clutch lets the engine rise at a full-throttle start.</summary>
    public float LaunchRpm { get; init; } = 2600;

    /// <summary>The electronics stop pulling here, in km/h; 0 for no limit.</summary>
    public float SpeedLimit { get; init; }
}

/// <param name="FrontShare">Torque share of the front axle: 1 front-wheel drive, 0 rear-wheel drive.</param>
/// <param name="FrontLock">Torque in Nm that the differential carries over to the slower wheel.</param>
public sealed record DriveSpec(float FrontShare, float FrontLock = 20, float RearLock = 20, float CenterLock = 150);

public sealed record BrakeSpec
{
    /// <summary>Strongest deceleration the brakes could give on endless grip, in g.</summary>
    public float Strength { get; init; } = 1.5f;
    public float FrontShare { get; init; } = 0.66f;

    /// <summary>Hand brake on the rear wheels, in g.</summary>
    public float HandBrake { get; init; } = 0.95f;
    public bool Abs { get; init; } = true;
}

public sealed record SteeringSpec
{
    public float MaxAngle { get; init; } = 36;

    /// <summary>Seconds from the middle to full lock.</summary>
    public float Seconds { get; init; } = 0.4f;
}

/// <param name="DragArea">Drag coefficient times frontal area in m².</param>
/// <param name="FrontDownforce">Downforce coefficient times area at the front axle in m²; negative for lift.</param>
public sealed record AeroSpec(float DragArea = 0.66f, float FrontDownforce = -0.03f, float RearDownforce = -0.04f);
