/*
 * Simulates a towed body on two wheel sets: the road wheels, and a stand ahead of the axles that
 * works only while no car is attached. AttachTo and Detach switch between these states; the car,
 * the ball joint and the angle limit are set and cleared together. BeginStep has to run before the
 * slices of a step, since it raises the flag that tells the wheel sets which slice is the first.
 * Teleport and AttachTo both move the body through Place, which also resets the wheels.
 */
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;
using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;
using Movaria.Physics.Queries;
using Movaria.Physics.Vehicles.Power;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Physics.Vehicles.Towing;

/// <summary>A trailer that rolls on the same wheels and tyres as the cars, and hangs on a ball or stands by itself.</summary>
public sealed class Trailer
{
    private const float Gravity = 9.81f;

    private readonly PhysicsWorld _world;
    private readonly LayerMask _ground;
    private readonly WheelSet _wheels,
        _stand;
    private BallSocket? _ball;
    private ConeLimit? _turn;
    private bool _isFirstSlice;

    internal Trailer(PhysicsWorld world, TrailerSpec spec, in Pose pose, int layer, LayerMask ground)
    {
        (_world, _ground, Spec) = (world, ground, spec);
        Vector3 size = spec.Size,
            squared = size * size;
        // Lever rule about the axles: for the coupling to carry NoseWeight of the weight, the
        // centre of mass lies that share of the drawbar ahead. With 4 m and 0.07 that is 0.28 m.
        float ahead = spec.DrawbarLength * spec.NoseWeight;
        Body = world.AddBody(
            new BodyDefinition
            {
                Colliders = [new BoxCollider(size) { Offset = new Vector3(0, spec.FloorHeight + size.Y / 2, spec.BodyOffset) }],
                Layer = layer,
                Pose = pose,
                Mass = spec.Mass,
                CenterOfMass = new Vector3(0, spec.CenterOfMassHeight, ahead),
                Inertia = spec.Mass / 12 * new Vector3(squared.Y + squared.Z, squared.X + squared.Z, squared.X + squared.Y) * 0.85f,
                Friction = 0.35f,
            }
        );
        Body.Rigid.DeactivationThreshold = (0.03f, 0.03f);

        // The road wheels share what the coupling leaves over: 1000 kg with a nose weight of 0.07
        // on one axle gives about 4560 N per wheel.
        float weight = spec.Mass * Gravity,
            load = weight * (1 - spec.NoseWeight) / (2 * spec.Axles);
        _wheels = new WheelSet(world, Body, [.. Enumerable.Range(0, spec.Axles).SelectMany(axle => Pair(spec.Axle, AxleAt(axle), load))], ground);
        var foot = new AxleSpec
        {
            Track = 0.2f,
            Tyre = new TyreSpec(0.1f, 0.1f),
            RideFrequency = 3,
            Damping = 1,
            AntiRoll = 0,
        };
        // The same moment, weight times ahead, now held up at StandAt and halved for two feet:
        // 9810 N at 0.28 m with a stand at 2.8 m gives 490.5 N each.
        _stand = new WheelSet(world, Body, Pair(foot, spec.StandAt, weight * ahead / spec.StandAt / 2), ground);

        // Spreads the axles evenly about the origin, foremost first: two axles 0.8 m apart lie at
        // 0.4 and -0.4.
        float AxleAt(int axle) => ((spec.Axles - 1) / 2f - axle) * spec.AxleSpacing;
    }

    public TrailerSpec Spec { get; }

    public PhysicsBody Body { get; }

    /// <summary>Left and right of each axle, from the front.</summary>
    public IReadOnlyList<Wheel> Wheels => _wheels.Wheels;

    /// <summary>The end of its body, from the car's origin, while it stands straight behind the car.</summary>
    public float TailZ => Hitch.Z - Spec.DrawbarLength + Spec.BodyOffset - Spec.Size.Z / 2;

    /// <summary>The car that tows it.</summary>
    public VehicleSimulation? Car { get; private set; }

    /// <summary>The car's ball, from the car's origin.</summary>
    public Vector3 Hitch { get; private set; }

    /// <summary>A trailer that is locked stays where it is, whatever runs into it.</summary>
    public bool IsLocked
    {
        get => Body.Motion == BodyMotion.Static;
        set
        {
            if (value == IsLocked)
                return;
            if (value)
                Body.Velocity = Body.AngularVelocity = Vector3.Zero;
            Body.Motion = value ? BodyMotion.Static : BodyMotion.Dynamic;
            if (!value)
                Body.Wake();
        }
    }

    /// <summary>Sets it down on the ground at or below a pose, on its wheels and its stand.</summary>
    public void Teleport(in Pose pose)
    {
        Detach();
        // Probing the ground below both axles and stand lets the trailer take on the slope between
        // them.
        Vector3 axles = OnGround(pose.Position),
            nose = OnGround(pose.ToWorld(Vector3.UnitZ * Spec.StandAt));
        Place(Pose.Along(axles, Vector3.Normalize(nose - axles), Vector3.UnitY), 0);
    }

    /// <summary>Hooks it on where it stands, which must be close to the car's ball, or else straight behind the car.</summary>
    public void AttachTo(VehicleSimulation car, Vector3 hitch, bool inLine)
    {
        Detach();
        // Has to come before Place, which neither clears the speeds nor wakes the body while it is
        // locked.
        IsLocked = false;
        (Car, Hitch, car.Trailer) = (car, hitch, this);
        Pose tug = car.Body.Pose;
        Vector3 ball = tug.ToWorld(hitch);
        Quaternion heading = Body.Rotation;
        if (inLine)
        {
            // Over a crest or through a dip, the axles find their own height.
            Vector3 axles = OnGround(ball - Vector3.Transform(Spec.Coupling, tug.Rotation));
            // The coupling sits HitchHeight above the trailer's base line, so the line from the
            // axles is aimed that far below the ball.
            heading = Pose.Along(default, Vector3.Normalize(ball - Vector3.UnitY * Spec.HitchHeight - axles), Vector3.UnitY).Rotation;
        }

        // Puts the coupling exactly on the ball, so the rigid joint starts without a gap to close.
        // The car's velocity is copied afterwards because Place sets it to zero.
        Place(new Pose(ball - Vector3.Transform(Spec.Coupling, heading), heading), car.State.Speed);
        Body.Velocity = car.Body.Velocity;
        (car.Body.Partner, Body.Partner) = (Body, car.Body);
        _ball = _world.Engine.CreateConstraint<BallSocket>(car.Body.Rigid, Body.Rigid);
        _ball.Initialize(ball.ToJitter());
        _ball.Softness = 0;
        // Limits the angle between the two forward axes, from 0 to LargestAngle, which the ball
        // joint alone leaves free.
        _turn = _world.Engine.CreateConstraint<ConeLimit>(car.Body.Rigid, Body.Rigid);
        _turn.Initialize(
            Vector3.Transform(Vector3.UnitZ, tug.Rotation).ToJitter(),
            Vector3.Transform(Vector3.UnitZ, heading).ToJitter(),
            new AngularLimit(JAngle.FromDegree(0), JAngle.FromDegree(Spec.LargestAngle))
        );
        _turn.Softness = 0;
    }

    public void Detach()
    {
        // Makes a second call harmless, and guarantees that both constraints exist below, as they
        // are only set along with Car.
        if (Car is null)
            return;

        (Car.Body.Partner, Body.Partner, Car.Trailer) = (null, null, null);
        _world.Engine.Remove(_ball!);
        _world.Engine.Remove(_turn!);
        (_ball, _turn, Car) = (null, null, null);
        // The stand was not simulated during the tow, so it starts afresh.
        _stand.Reset(0);
    }

    internal void BeginStep()
    {
        _isFirstSlice = true;
        foreach (Wheel wheel in _wheels.Wheels)
            wheel.RememberPose();
        // Slice skips a sleeping body, so a car that is awake has to wake its trailer first.
        if (Car is { Body.IsAwake: true, IsFrozen: false })
            Body.Wake();
    }

    internal void Slice(float dt)
    {
        if (IsLocked || !Body.IsAwake)
            return;

        // Left alone, a trailer stands on its brakes.
        Roll(
            _wheels,
            Car is null ? 1
                : Spec.HasBrakes ? Car.Input.Brake
                : 0,
            dt
        );
        if (Car is null)
            Roll(_stand, 1, dt);
        // Cleared only after both wheel sets have run, so that the stand sees the first slice too.
        _isFirstSlice = false;
    }

    private void Roll(WheelSet wheels, float pedal, float dt)
    {
        wheels.BeginSlice(dt, _isFirstSlice);
        // At full pedal the wheels together can brake with the trailer's whole weight, or 1 g:
        // 1000 kg on two wheels of 0.3 m radius gives about 1470 Nm each.
        foreach (Wheel wheel in wheels.Wheels)
            wheels.Brake(wheel, pedal * Spec.Mass * Gravity * wheel.Axle.Tyre.Radius / wheels.Wheels.Length, 0);
        // Brake torques must be set by now, as the solver balances them against the ground's pull
        // to find each wheel's speed.
        SpinSolver.SolveFree(wheels.Wheels, dt);
        wheels.EndSlice(dt);
    }

    private void Place(in Pose pose, float speed)
    {
        Body.Teleport(pose);
        _wheels.Reset(speed);
        _stand.Reset(0);
        if (IsLocked)
            return;

        Body.Velocity = Body.AngularVelocity = Vector3.Zero;
        Body.Wake();
    }

    /// <summary>
    /// Casts from 2 m above the place to 4 m below it, ignoring the trailer itself; where nothing
    /// is hit, the place is returned unchanged.
    /// </summary>
    private Vector3 OnGround(Vector3 place) =>
        _world.Queries.RayCast(place + 2 * Vector3.UnitY, -Vector3.UnitY, 6, new CastFilter(_ground, Ignore: Body), out CastHit ground)
            ? ground.Point
            : place;

    private static Wheel[] Pair(AxleSpec axle, float z, float load)
    {
        // Hubs lie one tyre radius above the origin, so the tyres just touch the ground plane
        // there.
        float x = axle.Track / 2,
            y = axle.Tyre.Radius;
        return [new Wheel(axle, new Vector3(-x, y, z), false, load), new Wheel(axle, new Vector3(x, y, z), false, load)];
    }
}
