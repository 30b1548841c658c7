using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Movaria.Physics.Contacts;

namespace Movaria.Physics.Bodies;

/// <summary>
/// A rigid body seen from its scene object's origin. The engine underneath measures from the centre of mass;
/// that offset is hidden here.
/// </summary>
public sealed class PhysicsBody
{
    private readonly PhysicsWorld _world;
    private Vector3 _pendingForce,
        _pendingTorque,
        _previousVelocity;

    internal PhysicsBody(PhysicsWorld world, RigidBody rigid, BodyDefinition definition, int id)
    {
        _world = world;
        Rigid = rigid;
        Id = id;
        Layer = definition.Layer;
        Owner = definition.Owner;
        CenterOfMass = definition.CenterOfMass ?? AverageOffset(definition.Colliders);

        RigidBodyShape[] shapes = definition.Colliders.Select(c => c.Create(CenterOfMass)).ToArray();
        rigid.Tag = this;
        rigid.AddShapes(shapes, MassInertiaUpdateMode.Preserve);
        rigid.Friction = definition.Friction;
        rigid.Restitution = definition.Restitution;
        rigid.EnableCcd = definition.Continuous;
        rigid.Damping = (0, 0);
        rigid.BeginCollide += MixFriction;
        if (definition.Motion == BodyMotion.Dynamic)
            SetMass(definition.Mass, definition.Inertia);
        Motion = definition.Motion;
        Teleport(definition.Pose);
    }

    internal RigidBody Rigid { get; }

    /// <summary>Grows with every body made: callbacks come in this order.</summary>
    public int Id { get; }

    public int Layer { get; set; }
    public object? Owner { get; set; }
    public Vector3 CenterOfMass { get; }
    public bool IsRemoved { get; internal set; }
    public bool IsAwake => !IsRemoved && Rigid.IsActive;
    public float Mass => Rigid.Mass;

    /// <summary>Raised once a step and other body, after the step, in a fixed order. Costs nothing without a listener.</summary>
    public event Action<CollisionReport>? Collided;

    /// <summary>Put elsewhere since the triggers last looked; a sleeping body may be.</summary>
    internal bool HasJumped { get; set; }

    internal bool IsListedAsMover { get; set; }

    internal bool ReportsContacts => Collided is not null;

    public BodyMotion Motion
    {
        get =>
            Rigid.MotionType switch
            {
                MotionType.Static => BodyMotion.Static,
                MotionType.Kinematic => BodyMotion.Kinematic,
                _ => BodyMotion.Dynamic,
            };
        set
        {
            Rigid.MotionType = value switch
            {
                BodyMotion.Static => MotionType.Static,
                BodyMotion.Kinematic => MotionType.Kinematic,
                _ => MotionType.Dynamic,
            };
            _world.ListMover(this, value != BodyMotion.Static);
        }
    }

    public Quaternion Rotation => Rigid.Orientation.ToNumerics();
    public Vector3 WorldCenterOfMass => Rigid.Position.ToNumerics();
    public Pose Pose => IsRemoved ? PreviousPose : new Pose(WorldCenterOfMass - Vector3.Transform(CenterOfMass, Rotation), Rotation);

    /// <summary>The pose before the latest step, kept for interpolation.</summary>
    public Pose PreviousPose { get; private set; }

    public Vector3 Velocity
    {
        get => Rigid.Velocity.ToNumerics();
        set => Rigid.Velocity = value.ToJitter();
    }

    public Vector3 AngularVelocity
    {
        get => Rigid.AngularVelocity.ToNumerics();
        set => Rigid.AngularVelocity = value.ToJitter();
    }

    public Vector3 VelocityAt(Vector3 worldPoint) => Velocity + Vector3.Cross(AngularVelocity, worldPoint - WorldCenterOfMass);

    /// <summary>Where to draw the body, <paramref name="amount"/> (0 to 1) of the way from the last step but one to the last.</summary>
    public Pose InterpolatedPose(float amount) => Pose.Lerp(PreviousPose, Pose, amount);

    /// <summary>A force that lasts for the whole next step.</summary>
    public void AddForce(Vector3 force) => AddForce(force, WorldCenterOfMass);

    public void AddForce(Vector3 force, Vector3 worldPoint)
    {
        if (_pendingForce == Vector3.Zero && _pendingTorque == Vector3.Zero)
            _world.RegisterPendingForce(this);
        _pendingForce += force;
        _pendingTorque += Vector3.Cross(worldPoint - WorldCenterOfMass, force);
        Wake();
    }

    /// <summary>Moves at once, without sweeping or smearing the picture between old and new place.</summary>
    public void Teleport(in Pose pose)
    {
        Rigid.Position = pose.ToWorld(CenterOfMass).ToJitter();
        Rigid.Orientation = pose.Rotation.ToJitter();
        Rigid.ClearContactCache();
        HasJumped = true;
        PreviousPose = Pose;
    }

    /// <summary>Brings a kinematic body to a pose by the end of the next step, pushing what is in its way.</summary>
    public void MoveTo(in Pose pose)
    {
        float rate = 1 / _world.FixedStep;
        Velocity = (pose.ToWorld(CenterOfMass) - WorldCenterOfMass) * rate;
        Quaternion turn = pose.Rotation * Quaternion.Conjugate(Rotation);
        if (turn.W < 0)
            turn = -turn;
        var axis = new Vector3(turn.X, turn.Y, turn.Z);
        float sine = axis.Length();
        AngularVelocity = sine < 1e-6f ? Vector3.Zero : axis / sine * (2 * MathF.Atan2(sine, turn.W) * rate);
    }

    public void Wake() => Rigid.SetActivationState(true);

    /// <summary>Sleeps before the next step, not after it: what it overlaps where it stands then doesn't push it.</summary>
    public void SleepAtOnce()
    {
        // All that touch each other sleep together, and a car must not fall asleep against a post.
        if (Rigid.Island.Bodies.Count == 1)
            _world.Engine.ForceSleepIsland(Rigid.Island);
    }

    public void SetMass(float mass, Vector3? inertia = null)
    {
        if (inertia is { } i)
            Rigid.SetMassInertia(new JSymmetricMatrix(i.X, 0, 0, i.Y, 0, i.Z), mass);
        else
            Rigid.SetMassInertia(mass);
    }

    internal void RememberPose() => (PreviousPose, _previousVelocity) = (Pose, IsRemoved ? Vector3.Zero : Velocity);

    /// <summary>Before the latest step: what a collision in it had not yet taken away.</summary>
    internal Vector3 PreviousVelocity => Motion == BodyMotion.Dynamic ? _previousVelocity : Velocity;

    internal void RaiseCollided(in CollisionReport report) => Collided?.Invoke(report);

    internal void ApplyPendingForce(float dt)
    {
        ref RigidBodyData data = ref Rigid.Data;
        data.Velocity += (_pendingForce * (dt / Rigid.Mass)).ToJitter();
        data.AngularVelocity += JVector.Transform((_pendingTorque * dt).ToJitter(), data.InverseInertiaWorld);
    }

    internal void ClearPendingForce() => _pendingForce = _pendingTorque = Vector3.Zero;

    /// <summary>
    /// The engine takes the rougher of two surfaces, so smooth car bodies would stick to walls. The geometric mean
    /// lets both sides have their say.
    /// </summary>
    private static void MixFriction(Arbiter arbiter) => arbiter.Handle.Data.Friction = MathF.Sqrt(arbiter.Body1.Friction * arbiter.Body2.Friction);

    private static Vector3 AverageOffset(IReadOnlyList<ColliderShape> colliders) =>
        colliders.Aggregate(Vector3.Zero, (sum, c) => sum + c.Offset) / colliders.Count;
}
