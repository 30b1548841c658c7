using Movaria.Physics.Bodies;
using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Physics.Vehicles.Wheels;

/// <summary>The running state of one wheel, its tyre and its suspension.</summary>
public sealed class Wheel
{
    internal Wheel(AxleSpec axle, Vector3 hub, bool isFront, float staticLoad)
    {
        Axle = axle;
        Hub = hub;
        IsFront = isFront;
        StaticLoad = staticLoad;
        float mass = staticLoad / 9.81f;
        float omega = 2 * MathF.PI * axle.RideFrequency;
        SpringRate = omega * omega * mass;
        DamperRate = 2 * axle.Damping * omega * mass;
    }

    public AxleSpec Axle { get; }
    public bool IsFront { get; }

    /// <summary>Where the hub sits on level ground, measured from the vehicle's origin.</summary>
    public Vector3 Hub { get; }

    /// <summary>How far the hub is pushed up into the body, in m; negative when hanging down.</summary>
    public float Travel { get; internal set; }

    /// <summary>Steering angle in degrees, positive to the right.</summary>
    public float Steer { get; internal set; }

    /// <summary>Radians per second, positive when rolling forwards.</summary>
    public float SpinSpeed { get; internal set; }

    /// <summary>Total turn in radians, wrapped, for drawing.</summary>
    public float SpinAngle { get; internal set; }

    /// <summary>Force that presses the tyre on the ground, in N; 0 in the air.</summary>
    public float Load { get; internal set; }
    public bool IsGrounded => Load > 0;
    public Surface Surface { get; internal set; }
    public bool IsOnPaving => Surface <= Surface.Kerb;
    public Vector3 ContactPoint { get; internal set; }
    public Vector3 ContactNormal { get; internal set; } = Vector3.UnitY;

    /// <summary>Slip ratio and slip angle (degrees) at the contact patch.</summary>
    public float SlipRatio { get; internal set; }
    public float SlipAngle { get; internal set; }

    /// <summary>Use of the tyre's grip: up to 1 it holds, above 1 it slides. Drives skid marks and squeal.</summary>
    public float GripUse { get; internal set; }

    /// <summary>Speed at which rubber slides over the road, in m/s.</summary>
    public float SlideSpeed { get; internal set; }

    internal float StaticLoad { get; }
    internal float SpringRate { get; }
    internal float DamperRate { get; }

    private float _lastTravel,
        _lastSteer,
        _lastSpin;

    // Scratch values of the current slice.
    internal PhysicsBody? GroundBody;
    internal Vector3 Forward,
        Side;
    internal float ForwardSpeed,
        SideSpeed;
    internal float BrakeTorque;
    internal TyreState Tyre;
    internal Plane GroundPlane;
    internal bool HasGroundPlane;

    /// <summary>How to draw it, so far (0 to 1) between the last two steps.</summary>
    public WheelStance InterpolatedStance(float amount) =>
        new(
            float.Lerp(_lastTravel, Travel, amount),
            float.Lerp(_lastSteer, Steer, amount),
            _lastSpin + MathF.IEEERemainder(SpinAngle - _lastSpin, MathF.Tau) * amount
        );

    internal void RememberPose() => (_lastTravel, _lastSteer, _lastSpin) = (Travel, Steer, SpinAngle);
}

/// <param name="Travel">Metres up into the body.</param>
/// <param name="Steer">Degrees to the right.</param>
/// <param name="Spin">Radians forwards.</param>
public readonly record struct WheelStance(float Travel, float Steer, float Spin);
