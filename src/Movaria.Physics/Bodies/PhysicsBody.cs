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
    private const float Bounce = 0.05f;

    private readonly PhysicsWorld _world;
    private readonly RigidBodyShape[] _shapes;
    private Vector3 _previousVelocity;

    internal PhysicsBody(PhysicsWorld world, BodyDefinition definition)
    {
        _world = world;
        Layer = definition.Layer;
        Owner = definition.Owner;
        CenterOfMass = definition.CenterOfMass ?? AverageOffset(definition.Colliders);
        _shapes = [.. definition.Colliders.Select(collider => collider.Create(CenterOfMass))];

        Rigid = world.Engine.CreateRigidBody();
        Rigid.MotionType = MotionType.Static;
        Rigid.Tag = this;
        Rigid.Friction = definition.Friction;
        Rigid.Restitution = Bounce;
        Rigid.Damping = (0, 0);
        Rigid.BeginCollide += MixFriction;
        if (definition.Motion != BodyMotion.Dynamic)
            return;

        if (definition.Inertia is { } inertia)
            Rigid.SetMassInertia(new JSymmetricMatrix(inertia.X, 0, 0, inertia.Y, 0, inertia.Z), definition.Mass);
        else
        {
            Rigid.AddShapes(_shapes, MassInertiaUpdateMode.Preserve);
            Rigid.SetMassInertia(definition.Mass);
            Rigid.ClearShapes(MassInertiaUpdateMode.Preserve);
        }
    }

    internal RigidBody Rigid { get; }

    /// <summary>Grows with every body that enters the world: callbacks come in this order.</summary>
    public int Id { get; private set; }

    public int Layer { get; }
    public object? Owner { get; set; }
    public Vector3 CenterOfMass { get; }
    public bool IsInWorld { get; private set; }
    public bool IsAwake => IsInWorld && Rigid.IsActive;
    public float Mass => Rigid.Mass;

    /// <summary>Raised once a step and other body, after the step, in a fixed order. Costs nothing without a listener.</summary>
    public event Action<CollisionReport>? Collided;

    /// <summary>Others can push it, but it never pushes them upwards: a car that runs over it stays on the ground.</summary>
    public bool LiftsNothing { get; set; }

    /// <summary>The one other body that it passes through.</summary>
    internal PhysicsBody? Partner { get; set; }

    /// <summary>Put elsewhere since the triggers last looked; a sleeping body may be.</summary>
    internal bool HasJumped { get; set; }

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
            if (value == Motion)
                return;
            if (Motion == BodyMotion.Static)
                _world.Movers.Add(this);
            else if (value == BodyMotion.Static)
                _world.Movers.Remove(this);
            Rigid.MotionType = value switch
            {
                BodyMotion.Static => MotionType.Static,
                BodyMotion.Kinematic => MotionType.Kinematic,
                _ => MotionType.Dynamic,
            };
        }
    }

    public Quaternion Rotation => Rigid.Orientation.ToNumerics();
    public Vector3 WorldCenterOfMass => Rigid.Position.ToNumerics();
    public Pose Pose => IsInWorld ? new Pose(WorldCenterOfMass - Vector3.Transform(CenterOfMass, Rotation), Rotation) : PreviousPose;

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

    internal void Enter(int id, in Pose pose, BodyMotion motion)
    {
        (Id, IsInWorld, _previousVelocity) = (id, true, Vector3.Zero);
        Teleport(pose);
        foreach (RigidBodyShape shape in _shapes)
            Rigid.AddShape(shape, MassInertiaUpdateMode.Preserve);
        Motion = motion;
    }

    internal void Leave()
    {
        RememberPose(); // late callbacks may still ask where it was
        foreach (RigidBodyShape shape in _shapes)
            Rigid.RemoveShape(shape, MassInertiaUpdateMode.Preserve);
        (Motion, IsInWorld) = (BodyMotion.Static, false);
    }

    internal void RememberPose() => (PreviousPose, _previousVelocity) = (Pose, Velocity);

    /// <summary>Before the latest step: what a collision in it had not yet taken away.</summary>
    internal Vector3 PreviousVelocity => Motion == BodyMotion.Dynamic ? _previousVelocity : Velocity;

    internal void RaiseCollided(in CollisionReport report) => Collided?.Invoke(report);

    /// <summary>
    /// The engine takes the rougher of two surfaces, so smooth car bodies would stick to walls. The geometric mean
    /// lets both sides have their say.
    /// </summary>
    private static void MixFriction(Arbiter arbiter) => arbiter.Handle.Data.Friction = MathF.Sqrt(arbiter.Body1.Friction * arbiter.Body2.Friction);

    private static Vector3 AverageOffset(IReadOnlyList<ColliderShape> colliders) =>
        colliders.Aggregate(Vector3.Zero, (sum, c) => sum + c.Offset) / colliders.Count;
}
