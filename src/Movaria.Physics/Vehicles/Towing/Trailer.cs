using Jitter2.Dynamics.Constraints;
using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;
using Movaria.Physics.Vehicles.Power;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Physics.Vehicles.Towing;

/// <summary>A trailer that rolls on the same wheels and tyres as the cars and hangs on a ball.</summary>
public sealed class Trailer
{
    private readonly PhysicsWorld _world;
    private readonly WheelSet _wheels;
    private VehicleSimulation? _car;
    private BallSocket? _ball;
    private bool _isFirstSlice;

    internal Trailer(PhysicsWorld world, TrailerSpec spec, in Pose pose, int layer, LayerMask ground)
    {
        _world = world;
        Spec = spec;
        Vector3 size = spec.Size;
        Body = world.AddBody(
            new BodyDefinition
            {
                Colliders = [new BoxCollider(size) { Offset = new Vector3(0, spec.FloorHeight + size.Y / 2, 0) }],
                Layer = layer,
                Pose = pose,
                Mass = spec.Mass,
                CenterOfMass = new Vector3(0, spec.CenterOfMassHeight, spec.DrawbarLength * spec.NoseWeight),
                Inertia =
                    spec.Mass
                    / 12
                    * new Vector3(size.Y * size.Y + size.Z * size.Z, size.X * size.X + size.Z * size.Z, size.X * size.X + size.Y * size.Y)
                    * 0.85f,
                Friction = 0.35f,
                Owner = this,
            }
        );
        Body.Rigid.DeactivationThreshold = (0.03f, 0.03f);
        float load = spec.Mass * 9.81f * (1 - spec.NoseWeight) / 2;
        float x = spec.Axle.Track / 2,
            y = spec.Axle.Tyre.Radius;
        _wheels = new WheelSet(
            world,
            Body,
            [new Wheel(spec.Axle, new Vector3(-x, y, 0), false, load), new Wheel(spec.Axle, new Vector3(x, y, 0), false, load)],
            ground
        );
    }

    public TrailerSpec Spec { get; }
    public PhysicsBody Body { get; }
    public IReadOnlyList<Wheel> Wheels => _wheels.Wheels;
    public VehicleSimulation? Car => _car;

    /// <summary>Puts the trailer straight behind a car and hooks it on.</summary>
    public void AttachTo(VehicleSimulation car)
    {
        Detach();
        _car = car;
        Pose pose = car.Body.Pose;
        ChassisSpec chassis = car.Spec.Chassis;
        Vector3 hitch = new(0, Spec.HitchHeight, chassis.BodyOffset - chassis.Size.Z / 2 - 0.12f);
        Body.Teleport(new Pose(pose.ToWorld(hitch - new Vector3(0, Spec.HitchHeight, Spec.DrawbarLength)), pose.Rotation));
        Body.Velocity = car.Body.Velocity;
        Body.AngularVelocity = Vector3.Zero;
        _wheels.Reset(car.State.Speed);
        _ball = _world.Engine.CreateConstraint<BallSocket>(car.Body.Rigid, Body.Rigid);
        _ball.Initialize(pose.ToWorld(hitch).ToJitter());
        _ball.Softness = 0;
        Body.Wake();
    }

    public void Detach()
    {
        if (_ball is not null)
            _world.Engine.Remove(_ball);
        (_ball, _car) = (null, null);
    }

    internal void BeginStep()
    {
        _isFirstSlice = true;
        foreach (Wheel wheel in _wheels.Wheels)
            wheel.RememberPose();
        if (_car is { Body.IsAwake: true })
            Body.Wake();
    }

    internal void Slice(float dt)
    {
        if (!Body.IsAwake)
            return;
        _wheels.BeginSlice(dt, _isFirstSlice);
        _isFirstSlice = false;
        // Left alone, a trailer stands on its hand brake.
        float pedal =
            _car is null ? 1
            : Spec.HasBrakes ? _car.Input.Brake
            : 0;
        foreach (Wheel wheel in _wheels.Wheels)
            _wheels.Brake(wheel, pedal * Spec.Mass * 9.81f * wheel.Axle.Tyre.Radius / 2, 0);
        SpinSolver.SolveFree(_wheels.Wheels, dt);
        _wheels.EndSlice(dt);
    }
}
