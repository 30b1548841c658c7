using Jitter2.LinearMath;
using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;
using Movaria.Physics.Queries;

namespace Movaria.Physics.Vehicles.Wheels;

/// <summary>Carries a body on its wheels in the slices of a step: suspension, tyres, brakes. Traffic and the player's car share it.</summary>
internal sealed class WheelSet
{
    private const float FastestBump = 1.6f,
        FastestRebound = 4;

    private readonly PhysicsWorld _world;
    private readonly PhysicsBody _body;
    private readonly float _reach;
    private CastFilter _ground;
    private Vector3 _force,
        _torque;

    public WheelSet(PhysicsWorld world, PhysicsBody body, Wheel[] wheels, LayerMask ground)
    {
        _world = world;
        _body = body;
        Wheels = wheels;
        _ground = new CastFilter(ground, Ignore: body);
        _reach = wheels.Max(w => w.Hub.Length() + w.Axle.Tyre.Radius);
    }

    public Wheel[] Wheels { get; }

    /// <summary>0 dry, 1 heavy rain.</summary>
    public float Wetness { get; set; }

    /// <summary>One ray a wheel and step instead of seven a slice.</summary>
    public bool IsSimple { get; set; }

    public bool HasAbs { get; set; } = true;

    /// <summary>Makes the suspension firmer or softer than the record says.</summary>
    public float DamperScale { get; set; } = 1;

    /// <summary>Presses the wheels on the ground and measures how it moves below them.</summary>
    public void BeginSlice(float dt, bool isFirstSlice)
    {
        _force = _torque = Vector3.Zero;
        Pose pose = _body.Pose;
        if (isFirstSlice)
            LookForBodiesBelow(pose.Position);
        Vector3 up = Vector3.Transform(Vector3.UnitY, pose.Rotation);
        foreach (Wheel wheel in Wheels)
        {
            float steer = float.DegreesToRadians(wheel.Steer);
            Vector3 heading = Vector3.Transform(new Vector3(MathF.Sin(steer), 0, MathF.Cos(steer)), pose.Rotation);
            Vector3 hub = pose.ToWorld(wheel.Hub);
            float? ground =
                !IsSimple ? WheelProbe.FindTravel(wheel, _world.Queries, _ground, hub, up, heading)
                : isFirstSlice ? WheelProbe.FindTravelSimply(wheel, _world.Queries, _ground, hub, up)
                : WheelProbe.GuessTravel(wheel, hub, up);
            wheel.Forward = heading;
            wheel.Load = ground.HasValue ? 1 : 0;
            // A hanging wheel needs a moment to drop.
            wheel.Travel = ground ?? MathF.Max(-wheel.Axle.DroopTravel, wheel.Travel - 2.5f * dt);
        }

        for (int i = 0; i < Wheels.Length; i++)
        {
            Wheel wheel = Wheels[i];
            if (wheel.Load > 0)
                PressOnGround(wheel, Wheels[i ^ 1], up, dt);
            else
                wheel.Tyre = default;
        }
    }

    public void EndSlice(float dt)
    {
        foreach (Wheel wheel in Wheels)
        {
            wheel.SpinAngle = (wheel.SpinAngle + wheel.SpinSpeed * dt) % MathF.Tau;
            if (!wheel.IsGrounded)
            {
                wheel.SlipRatio = wheel.SlipAngle = wheel.GripUse = wheel.SlideSpeed = 0;
                continue;
            }
            float rim = wheel.SpinSpeed * wheel.Axle.Tyre.Radius;
            float slip = wheel.ForwardSpeed - rim;
            wheel.Tyre.Settle(slip, out float forwardForce, out float sideForce, out float use);
            AddForce(wheel.Forward * forwardForce + wheel.Side * sideForce, wheel.ContactPoint);

            wheel.GripUse = use;
            wheel.SlipRatio = -slip / MathF.Max(MathF.Abs(wheel.ForwardSpeed), 1);
            wheel.SlipAngle = float.RadiansToDegrees(MathF.Atan2(wheel.SideSpeed, MathF.Max(MathF.Abs(wheel.ForwardSpeed), 1)));
            wheel.SlideSpeed = use > 1 ? MathF.Sqrt(slip * slip + wheel.SideSpeed * wheel.SideSpeed) : 0;
        }
        Apply(dt);
    }

    public void AddForce(Vector3 force, Vector3 worldPoint)
    {
        _force += force;
        _torque += Vector3.Cross(worldPoint - _body.WorldCenterOfMass, force);
    }

    public void AddForce(Vector3 force) => _force += force;

    /// <summary>
    /// Sets the wish of the brakes; anti-lock brakes then give no more than the road can take.
    /// </summary>
    public void Brake(Wheel wheel, float torque, float handBrakeTorque)
    {
        float rolling =
            wheel.Load * wheel.Axle.Tyre.Radius * (wheel.Axle.Tyre.RollingResistance + SurfaceTraits.Of(wheel.Surface).DragAt(wheel.ForwardSpeed));
        if (HasAbs && wheel.IsGrounded && MathF.Abs(wheel.ForwardSpeed) > 1.5f)
        {
            float side = Math.Clamp(MathF.Abs(wheel.GripUse > 0 ? wheel.SlipAngle / wheel.Axle.Tyre.PeakSlipAngle : 0), 0, 0.9f);
            float limit = wheel.Tyre.PeakForce * wheel.Axle.Tyre.Radius * MathF.Sqrt(1 - side * side) * 0.985f;
            if (wheel.GripUse > 1.15f)
                limit *= 0.6f;
            torque = MathF.Min(torque, limit);
        }
        wheel.BrakeTorque = torque + handBrakeTorque + rolling;
    }

    /// <summary>Wheels as they are on level ground at a given speed, so that a new place gives no jolt.</summary>
    public void Reset(float forwardSpeed)
    {
        foreach (Wheel wheel in Wheels)
        {
            wheel.Travel = 0;
            wheel.Tyre = default;
            wheel.SpinSpeed = forwardSpeed / wheel.Axle.Tyre.Radius;
        }
    }

    /// <summary>Wheels mostly roll on meshes; only near other bodies must their rays look for those too.</summary>
    private void LookForBodiesBelow(Vector3 position)
    {
        Vector3 way = _body.Velocity * _world.FixedStep;
        Vector3 reach = new Vector3(_reach, 1, _reach) + Vector3.Abs(way);
        _ground = _ground with { MeshesOnly = !_world.Queries.HasBodiesIn(position - reach, position + reach, _body) };
    }

    private void PressOnGround(Wheel wheel, Wheel opposite, Vector3 up, float dt)
    {
        Vector3 normal = wheel.ContactNormal;
        float lean = MathF.Max(Vector3.Dot(normal, up), 0.4f);
        Vector3 groundVelocity = wheel.GroundBody?.VelocityAt(wheel.ContactPoint) ?? Vector3.Zero;
        Vector3 velocity = _body.VelocityAt(wheel.ContactPoint) - groundVelocity;

        float closing = Math.Clamp(-Vector3.Dot(velocity, normal) / lean, -FastestRebound, FastestBump);
        float damper = wheel.DamperRate * DamperScale * (closing > 0 ? 0.8f : 1.2f) * closing;
        float spring = wheel.StaticLoad + wheel.SpringRate * wheel.Travel;
        float antiRoll = wheel.Axle.AntiRoll * (wheel.Travel - opposite.Travel);
        float intoStop = wheel.Travel - 0.6f * wheel.Axle.BumpTravel;
        float bumpStop = intoStop > 0 ? wheel.SpringRate * intoStop * (3 + 60 * intoStop) : 0;
        if (closing < 0)
            bumpStop *= 0.3f; // rubber gives back little of what it took
        // The last centimetres of droop let go gently.
        float letGo = Math.Clamp((wheel.Travel + wheel.Axle.DroopTravel) / 0.03f, 0, 1);
        float load = Math.Clamp((spring + damper + antiRoll + bumpStop) * letGo, 0, 14 * wheel.StaticLoad) / lean;
        wheel.Load = load;
        if (load <= 0)
        {
            wheel.Tyre = default;
            return;
        }
        AddForce(normal * load, wheel.ContactPoint);

        wheel.Forward = Vector3.Normalize(wheel.Forward - normal * Vector3.Dot(wheel.Forward, normal));
        wheel.Side = Vector3.Cross(normal, wheel.Forward);
        wheel.ForwardSpeed = Vector3.Dot(velocity, wheel.Forward);
        wheel.SideSpeed = Vector3.Dot(velocity, wheel.Side);

        // Rubber that slides holds less than rubber that rolls.
        float sliding = Math.Clamp((wheel.GripUse - 1.2f) / 4, 0, 1);
        float slideFactor = 1 + (wheel.Axle.Tyre.SlideGrip - 1) * sliding;
        float grip = SurfaceTraits.Of(wheel.Surface).GripWhen(Wetness);
        wheel.Tyre.Prepare(
            wheel.Axle.Tyre,
            load,
            wheel.StaticLoad,
            grip,
            slideFactor,
            wheel.ForwardSpeed,
            wheel.SideSpeed,
            wheel.SpinSpeed * wheel.Axle.Tyre.Radius,
            dt
        );
    }

    private void Apply(float dt)
    {
        ref var data = ref _body.Rigid.Data;
        data.Velocity += (_force * (dt / _body.Mass)).ToJitter();
        data.AngularVelocity += JVector.Transform((_torque * dt).ToJitter(), data.InverseInertiaWorld);
    }
}
