using Movaria.Physics.Bodies;
using Movaria.Physics.Contacts;
using Movaria.Physics.Filters;
using Movaria.Physics.Queries;
using Movaria.Physics.Vehicles.Power;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Physics.Vehicles.Traffic;

/// <summary>
/// A car that nobody drives. Far from the player it runs on rails and costs next to nothing. Close by it becomes a
/// real body on four wheels that steers after the same target, so it can be pushed, dodge and spin.
/// </summary>
public sealed class TrafficCar
{
    private const float RailBlendSeconds = 0.6f;

    /// <summary>A blow that changes its speed by so many m/s ends its drive.</summary>
    private const float CrashFrom = 1.5f;

    /// <summary>Metres in one step.</summary>
    private const float LeastMove = 0.002f;

    private readonly PhysicsWorld _world;
    private readonly CastFilter _ground;
    private readonly WheelSet _wheels;
    private Vector3 _railOffset,
        _lastForward,
        _lastPlace;
    private float _lean,
        _bend,
        _lastSpeed,
        _drive,
        _brake;
    private float _sinceTouch;
    private bool _isFirstSlice;

    internal TrafficCar(PhysicsWorld world, VehicleSpec spec, int layer, LayerMask ground)
    {
        (_world, Spec) = (world, spec);
        Body = new PhysicsBody(world, Chassis.Define(spec.Chassis, Chassis.Box(spec.Chassis), Pose.Origin, layer));
        Body.Collided += NoteBlow;
        _ground = new CastFilter(ground, Ignore: Body);
        _wheels = new WheelSet(world, Body, WheelLayout.FourWheels(spec), ground) { IsSimple = true };
    }

    public VehicleSpec Spec { get; }
    public PhysicsBody Body { get; }
    public TrafficTarget Target { get; set; }

    /// <summary>A real body at the moment, not on rails.</summary>
    public bool IsPhysical { get; private set; }

    /// <summary>Has been in a crash, and stands still for the rest of this drive.</summary>
    public bool IsCrashed { get; private set; }

    /// <summary>Stands still as after a crash.</summary>
    public void GiveUp() => IsCrashed = true;

    internal void Start(TrafficTarget start)
    {
        (Target, IsPhysical, IsCrashed) = (start, false, false);
        (_railOffset, _lastForward, _lastSpeed, _lean, _bend, _sinceTouch) = (Vector3.Zero, start.Forward, start.Speed, 0, 0, float.MaxValue);
        _world.PutBack(Body, PoseOnGround(start.Position, start.Forward, start.Position.Y), BodyMotion.Kinematic);
    }

    internal void BeginStep(bool isNearPlayer)
    {
        _isFirstSlice = true;
        float driven = Target.Speed * _world.FixedStep;
        if (MathF.Abs(driven) > 0.005f)
            _bend += (Vector3.Cross(_lastForward, Target.Forward).Y / driven - _bend) * 0.2f;
        _lastForward = Target.Forward;
        if (isNearPlayer && !IsPhysical)
            LeaveRails();
        else if (!isNearPlayer && IsPhysical && !IsCrashed)
            ReturnToRails();

        if (IsPhysical)
            FollowOnWheels();
        else
            FollowOnRails();
    }

    internal void Slice(float dt)
    {
        if (!IsPhysical || !Body.IsAwake)
            return;
        _wheels.BeginSlice(dt, _isFirstSlice);
        _isFirstSlice = false;
        float weight = Spec.Chassis.Mass * 9.81f;
        foreach (Wheel wheel in _wheels.Wheels)
        {
            wheel.SpinSpeed += _drive * weight * wheel.Axle.Tyre.Radius / 4 / wheel.Axle.WheelInertia * dt;
            _wheels.Brake(wheel, _brake * weight * wheel.Axle.Tyre.Radius * (wheel.IsFront ? 0.3f : 0.2f), 0);
        }
        SpinSolver.SolveFree(_wheels.Wheels, dt);
        _wheels.EndSlice(dt);
    }

    private void LeaveRails()
    {
        IsPhysical = true;
        Vector3 velocity = Target.Forward * Target.Speed;
        Body.Motion = BodyMotion.Dynamic;
        Body.Velocity = velocity;
        _wheels.Reset(Target.Speed);
        Body.Wake();
    }

    private void ReturnToRails()
    {
        IsPhysical = false;
        _railOffset = Body.Pose.Position - Target.Position;
        Body.Motion = BodyMotion.Kinematic;
    }

    private void FollowOnRails()
    {
        float dt = _world.FixedStep;
        _railOffset *= MathF.Exp(-dt / RailBlendSeconds);
        Pose pose = PoseOnGround(Target.Position + _railOffset with { Y = 0 }, Target.Forward, Body.Pose.Position.Y);
        // Just enough nodding under brake and throttle to look alive.
        float acceleration = (Target.Speed - _lastSpeed) / dt;
        _lastSpeed = Target.Speed;
        _lean += (Math.Clamp(-acceleration * 0.005f, -0.03f, 0.03f) - _lean) * MathF.Min(1, dt * 6);
        Body.MoveTo(pose with { Rotation = pose.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitX, _lean) });
    }

    private void FollowOnWheels()
    {
        Pose pose = Body.Pose;
        float speed = Vector3.Dot(Body.Velocity, Vector3.Transform(Vector3.UnitZ, pose.Rotation));
        if (IsCrashed)
        {
            (_drive, _brake) = (0, 1);
            return;
        }
        float wheelbase = Spec.Chassis.Wheelbase;
        Vector3 ahead = pose.ToLocal(Target.Position + Target.Forward * MathF.Max(2 * wheelbase, Target.Speed * 0.6f));
        float way = Target.Speed < 0 ? -1 : 1;
        float steer = way < 0 ? 0 : MathF.Atan(2 * ahead.X / MathF.Max(ahead.X * ahead.X + ahead.Z * ahead.Z, 1) * wheelbase);
        // Aiming straight ahead of the target alone would run wide in every bend.
        steer += MathF.Atan(_bend * wheelbase);
        float limit = float.DegreesToRadians(35);
        _wheels.Wheels[0].Steer = _wheels.Wheels[1].Steer = float.RadiansToDegrees(Math.Clamp(steer, -limit, limit));

        float behind = Vector3.Dot(Target.Position - pose.Position, Target.Forward);
        bool stands = MathF.Abs(Target.Speed) < 0.1f;
        float missing = stands ? -MathF.Abs(speed) - 1 : way * (Target.Speed + Math.Clamp(behind * 0.5f, -3, 3) - speed);
        _drive = way * Math.Clamp(missing * 0.3f, 0, 0.35f);
        _brake = Math.Clamp(-missing * 0.3f, 0, 0.9f);
        bool isMoved = Vector3.DistanceSquared(Target.Position, _lastPlace) > LeastMove * LeastMove;
        _lastPlace = Target.Position;
        // A car that has stopped half-way into a lane is still moved into it, to let others pass.
        if (stands && !isMoved)
            return;
        Body.Wake();
        _sinceTouch += _world.FixedStep;
        if (_sinceTouch > 2)
            Guide(pose);
    }

    /// <summary>Tyres alone stray by a metre or two in tight turns, so a car that nobody pushes is led along its line.</summary>
    private void Guide(in Pose pose)
    {
        const float firmness = 4;
        Vector3 velocity =
            Target.Forward * Target.Speed + (Target.Position - Target.Forward * Target.Speed * _world.FixedStep - pose.Position) * firmness;
        float askew = Vector3.Cross(Vector3.Transform(Vector3.UnitZ, pose.Rotation), Target.Forward).Y;
        Body.Velocity = Vector3.Lerp(Body.Velocity, velocity with { Y = Body.Velocity.Y }, 0.3f);
        Body.AngularVelocity = Body.AngularVelocity with { Y = _bend * Target.Speed + askew * firmness };
    }

    private void NoteBlow(CollisionReport report)
    {
        if (report.Other is not null)
            _sinceTouch = 0;
        IsCrashed |= IsPhysical && report.Impulse / Body.Mass >= CrashFrom && report.Normal.Y <= 0.7f;
    }

    /// <param name="height">Where the car has been: the ground is looked for from above both that and the target.</param>
    private Pose PoseOnGround(Vector3 position, Vector3 forward, float height)
    {
        Vector3 reach = forward * (Spec.Chassis.Wheelbase / 2);
        Vector3 front = Ground(position + reach, height),
            rear = Ground(position - reach, height);
        return Pose.Along((front + rear) / 2, front - rear, Vector3.UnitY);
    }

    private Vector3 Ground(Vector3 point, float height)
    {
        Vector3 from = point with { Y = MathF.Max(point.Y, height) + 1.5f };
        return _world.Queries.RayCast(from, -Vector3.UnitY, 6, _ground, out CastHit hit) ? hit.Point : point;
    }
}
