using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Movaria.Physics.Bodies;
using Movaria.Physics.Contacts;
using Movaria.Physics.Meshes;
using Movaria.Physics.Queries;
using Movaria.Physics.Triggers;

namespace Movaria.Physics;

/// <summary>
/// The physical side of a scene. One <see cref="Step"/> is one fixed step. Inside it, contacts are looked for at least
/// every 15 ms, so that fast cars do not sink into walls, and forces and contacts are solved in slices of about 5 ms,
/// so that stiff things like car suspensions behave alike at any fixed step.
/// </summary>
public sealed class PhysicsWorld : IDisposable
{
    private const float LongestSearch = 0.0151f,
        SliceLength = 0.005f;

    private readonly List<StaticMesh> _meshes = [];
    private readonly ContactReports _contacts = new();
    private readonly int _searches;
    private int _nextId;

    public PhysicsWorld(float fixedStep = 0.02f)
    {
        FixedStep = fixedStep;
        _searches = (int)MathF.Ceiling(fixedStep / LongestSearch);
        Engine.SubstepCount = (int)MathF.Ceiling(fixedStep / _searches / SliceLength - 0.01f);
        Engine.SolverIterations = (6, 2);
        Engine.BroadPhaseFilter = new MeshPairs();
        Engine.NarrowPhaseFilter = new NoLift();
        Engine.PreSubStep += step => Slicing?.Invoke(step.SubstepDt);
        Engine.PostSubStep += _ => _contacts.CollectSlice(Movers);
        Queries = new PhysicsQueries(Engine, _meshes);
        Triggers = new TriggerSystem(this);
    }

    public float FixedStep { get; }
    public PhysicsQueries Queries { get; }
    public TriggerSystem Triggers { get; }
    public Vector3 Gravity => Engine.Gravity.ToNumerics();

    /// <summary>Before each fixed step: move kinematic bodies, read inputs.</summary>
    public event Action? Stepping;

    /// <summary>Before each slice of a step, with its length: apply stiff forces here by changing velocities.</summary>
    public event Action<float>? Slicing;

    /// <summary>After each fixed step and all its callbacks.</summary>
    public event Action? Stepped;

    internal World Engine { get; } = new();

    /// <summary>All bodies that are not static.</summary>
    internal List<PhysicsBody> Movers { get; } = new(512);

    public PhysicsBody AddBody(BodyDefinition definition)
    {
        var body = new PhysicsBody(this, definition);
        PutBack(body, definition.Pose, definition.Motion);
        return body;
    }

    /// <summary>Nothing meets the body any more, and it costs no time, until <see cref="PutBack"/>. Neither makes garbage.</summary>
    public void TakeOut(PhysicsBody body)
    {
        if (body.IsInWorld)
            body.Leave();
    }

    /// <summary>It comes at rest. To triggers and to those it touches it is a new body.</summary>
    public void PutBack(PhysicsBody body, in Pose pose, BodyMotion motion)
    {
        TakeOut(body);
        body.Enter(_nextId++, pose, motion);
    }

    /// <summary>For good.</summary>
    public void Remove(PhysicsBody body)
    {
        TakeOut(body);
        if (body.Rigid.IsValid)
            Engine.Remove(body.Rigid);
    }

    public StaticMesh AddStaticMesh(StaticMeshDefinition definition)
    {
        var mesh = new StaticMesh(Engine, definition, _nextId++);
        _meshes.Add(mesh);
        Engine.DynamicTree.AddProxy(mesh, active: false);
        return mesh;
    }

    public void Remove(StaticMesh mesh)
    {
        _meshes.Remove(mesh);
        Engine.DynamicTree.RemoveProxy(mesh);
        Engine.Remove(mesh.Anchor);
    }

    public void Step()
    {
        foreach (PhysicsBody body in Movers)
            body.RememberPose();
        Stepping?.Invoke();
        // Skipped where nothing can move, as in the garage: the engine would still look through its whole table of pairs.
        for (int i = 0; i < _searches && Movers.Count > 0; i++)
            Engine.Step(FixedStep / _searches, multiThread: false);
        _contacts.Publish();
        Triggers.Update();
        Stepped?.Invoke();
    }

    public void Dispose() => Engine.Dispose();

    /// <summary>Hands pairs with a static mesh to the mesh itself. A car and its trailer keep apart by their coupling.</summary>
    private sealed class MeshPairs : IBroadPhaseFilter
    {
        public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b)
        {
            if ((a as StaticMesh ?? b as StaticMesh) is not { } mesh)
                return a is not RigidBodyShape { RigidBody.Tag: PhysicsBody { Partner: { } partner } }
                    || b is not RigidBodyShape other
                    || other.RigidBody != partner.Rigid;
            if ((a as RigidBodyShape ?? b as RigidBodyShape) is { } shape)
                mesh.Collide(shape);
            return false;
        }
    }

    /// <summary>Discards the contacts in which a body that <see cref="PhysicsBody.LiftsNothing"/> would push another upwards.</summary>
    private sealed class NoLift : INarrowPhaseFilter
    {
        /// <summary>The vertical part of a push with length 1; what is flatter pushes sideways.</summary>
        private const float Upwards = 0.35f;

        public bool Filter(
            RigidBodyShape shapeA,
            RigidBodyShape shapeB,
            ref JVector pointA,
            ref JVector pointB,
            ref JVector normal,
            ref float penetration
        ) => !(normal.Y > Upwards && LiftsNothing(shapeA)) && !(normal.Y < -Upwards && LiftsNothing(shapeB));

        private static bool LiftsNothing(RigidBodyShape shape) => shape.RigidBody.Tag is PhysicsBody { LiftsNothing: true };
    }
}
