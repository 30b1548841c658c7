using Movaria.Physics.Bodies;
using Movaria.Physics.Contacts;
using Movaria.Physics.Filters;
using Movaria.Physics.Queries;
using Movaria.Physics.Vehicles.Power;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Physics.Vehicles.Traffic;

/// <summary>
/// A car that nobody drives. Far from all players it runs on rails and costs next to nothing. Near one it becomes a
/// real body on four wheels that steers after the same target, so it can be pushed, dodge and spin.
/// </summary>
public sealed class TrafficCar
{
    private const float RailBlendSeconds = 0.6f;

    private readonly PhysicsWorld _world;
    private readonly CastFilter _ground;
    private readonly WheelSet _wheels;
    private Vector3 _railOffset,
        _lastForward;
    private float _lean,
        _bend,
        _lastSpeed,
        _drive,
        _brake;
    private float _sinceTouch = float.MaxValue;
    private bool _isFirstSlice;

    internal TrafficCar(PhysicsWorld world, VehicleSpec spec, TrafficTarget start, int layer, LayerMask ground)
    {
        _world = world;
        Spec = spec;
        Target = start;
        ChassisSpec chassis = spec.Chassis;
        Vector3 size = chassis.Size;
        Body = world.AddBody(
            new BodyDefinition
            {
                Colliders = [Hull(chassis)],
                Layer = layer,
                Mass = chassis.Mass,
                CenterOfMass = new Vector3(0, chassis.CenterOfMassHeight, chassis.Wheelbase * (chassis.FrontWeight - 0.5f)),
                Inertia =
                    chassis.Mass
                    / 12
                    * new Vector3(size.Y * size.Y + size.Z * size.Z, size.X * size.X + size.Z * size.Z, size.X * size.X + size.Y * size.Y)
                    * 0.92f,
                Friction = 0.35f,
                Owner = this,
            }
        );
        Body.Motion = BodyMotion.Kinematic;
        _ground = new CastFilter(ground, Ignore: Body);
        _wheels = new WheelSet(world, Body, WheelLayout.FourWheels(spec), ground) { IsSimple = true };
        Body.Teleport(PoseOnGround(start.Position, start.Forward));
        Body.Collided += NoteBlow;
    }

    public VehicleSpec Spec { get; }
    public PhysicsBody Body { get; }
    public TrafficTarget Target { get; set; }

    /// <summary>A real body at the moment, not on rails.</summary>
    public bool IsPhysical { get; private set; }

    /// <summary>Has been in a crash and stands still until <see cref="Recover"/>.</summary>
    public bool IsCrashed { get; private set; }

    /// <summary>Told the change of speed in m/s of a blow that stopped the car.</summary>
    public event Action<TrafficCar, float>? Crashed;

    /// <summary>Lets the traffic logic drive on, from wherever <see cref="Target"/> now is.</summary>
    public void Recover() => IsCrashed = false;

    /// <summary>Stands still as after a crash.</summary>
    public void GiveUp() => IsCrashed = true;

    internal void BeginStep(bool isNearPlayer)
    {
        _isFirstSlice = true;
        foreach (Wheel wheel in _wheels.Wheels)
            wheel.RememberPose();
        float driven = Target.Speed * _world.FixedStep;
        if (driven > 0.005f)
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

    /// <summary>With upright ends: a car that rams a sloping tail would drive in under it.</summary>
    private static BoxCollider Hull(ChassisSpec chassis)
    {
        float bottom = MathF.Min(chassis.GroundClearance, 0.2f),
            top = chassis.Size.Y * 0.9f;
        return new BoxCollider(new Vector3(chassis.Size.X * 0.96f, top - bottom, chassis.Size.Z * 0.98f))
        {
            Offset = new Vector3(0, (top + bottom) / 2, chassis.BodyOffset),
        };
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
        Pose pose = PoseOnGround(Target.Position + _railOffset with { Y = 0 }, Target.Forward);
        // Just enough nodding under brake and throttle to look alive.
        float acceleration = (Target.Speed - _lastSpeed) / dt;
        _lastSpeed = Target.Speed;
        _lean += (Math.Clamp(-acceleration * 0.005f, -0.03f, 0.03f) - _lean) * MathF.Min(1, dt * 6);
        Body.MoveTo(pose with { Rotation = pose.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitX, _lean) });
        foreach (Wheel wheel in _wheels.Wheels)
        {
            wheel.SpinSpeed = Target.Speed / wheel.Axle.Tyre.Radius;
            wheel.SpinAngle = (wheel.SpinAngle + wheel.SpinSpeed * dt) % MathF.Tau;
        }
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
        float steer = MathF.Atan(2 * ahead.X / MathF.Max(ahead.X * ahead.X + ahead.Z * ahead.Z, 1) * wheelbase);
        // Aiming straight ahead of the target alone would run wide in every bend.
        steer += MathF.Atan(_bend * wheelbase);
        float limit = float.DegreesToRadians(35);
        _wheels.Wheels[0].Steer = _wheels.Wheels[1].Steer = float.RadiansToDegrees(Math.Clamp(steer, -limit, limit));

        float behind = Vector3.Dot(Target.Position - pose.Position, Target.Forward);
        float missing = Target.Speed + Math.Clamp(behind * 0.5f, -3, 3) - speed;
        if (Target.Speed < 0.1f)
            missing = -speed - 1;
        _drive = Math.Clamp(missing * 0.3f, 0, 0.35f);
        _brake = Math.Clamp(-missing * 0.3f, 0, 0.9f);
        if (Target.Speed < 0.1f)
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
        float change = report.Impulse / Body.Mass;
        if (!IsPhysical || IsCrashed || change < 1.5f || report.Normal.Y > 0.7f)
            return;
        IsCrashed = true;
        Crashed?.Invoke(this, change);
    }

    private Pose PoseOnGround(Vector3 position, Vector3 forward)
    {
        float reach = Spec.Chassis.Wheelbase / 2;
        Vector3 front = Ground(position + forward * reach),
            rear = Ground(position - forward * reach);
        Vector3 along = Vector3.Normalize(front - rear);
        Vector3 right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, along)),
            up = Vector3.Cross(along, right);
        var turn = new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, along.X, along.Y, along.Z, 0, 0, 0, 0, 1);
        return new Pose((front + rear) / 2, Quaternion.CreateFromRotationMatrix(turn));
    }

    private Vector3 Ground(Vector3 point)
    {
        Vector3 from = point with { Y = Body.IsRemoved ? point.Y : MathF.Max(point.Y, Body.PreviousPose.Position.Y) + 1.5f };
        return _world.Queries.RayCast(from, -Vector3.UnitY, 6, _ground, out CastHit hit) ? hit.Point : point;
    }
}
