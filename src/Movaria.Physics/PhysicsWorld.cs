using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Movaria.Physics.Bodies;
using Movaria.Physics.Contacts;
using Movaria.Physics.Filters;
using Movaria.Physics.Meshes;
using Movaria.Physics.Queries;
using Movaria.Physics.Triggers;

namespace Movaria.Physics;

/// <summary>
/// The physical side of a scene. One <see cref="Step"/> is one fixed step. Inside it, contacts are looked for at least
/// every 15 ms, so that fast cars do not sink into walls, and forces, contacts and joints are solved in slices of about
/// 5 ms, so that stiff things like car suspensions behave alike at any fixed step.
/// </summary>
public sealed class PhysicsWorld : IDisposable
{
    private const float LongestSearch = 0.0151f,
        SliceLength = 0.005f;

    private readonly World _world = new();
    private readonly List<PhysicsBody> _bodies = [];
    private readonly List<PhysicsBody> _movers = []; // all that are not static: a city has thousands of static ones
    private readonly List<PhysicsBody> _pushed = [];
    private readonly List<StaticMesh> _meshes = [];
    private readonly ContactReports _contacts;
    private readonly WorkSplitter _splitter = new();
    private readonly int _searches;
    private int _nextId;

    public PhysicsWorld(float fixedStep = 0.02f, bool deterministic = false)
    {
        FixedStep = fixedStep;
        _searches = (int)MathF.Ceiling(fixedStep / LongestSearch);
        _world.SubstepCount = (int)MathF.Ceiling(fixedStep / _searches / SliceLength - 0.01f);
        _world.SolverIterations = (6, 2);
        _world.SolveMode = deterministic ? SolveMode.Deterministic : SolveMode.Regular;
        _world.BroadPhaseFilter = new PairFilter(this);
        _world.PreSubStep += step => BeforeSlice(step.SubstepDt);
        _world.PostSubStep += _ => _contacts!.CollectSlice(_movers);
        _contacts = new ContactReports();
        Queries = new PhysicsQueries(_world, _meshes);
        Triggers = new TriggerSystem(this, _world);
    }

    public float FixedStep { get; }
    public LayerMatrix Layers { get; } = new();
    public PhysicsQueries Queries { get; }
    public TriggerSystem Triggers { get; }

    /// <summary>Spread the work of a step over all cores. Worth it from about a hundred moving bodies.</summary>
    public bool UseAllCores { get; set; }

    public Vector3 Gravity
    {
        get => _world.Gravity.ToNumerics();
        set => _world.Gravity = value.ToJitter();
    }

    /// <summary>Before each fixed step, on the stepping thread: move kinematic bodies, read inputs.</summary>
    public event Action? Stepping;

    /// <summary>Before each slice of a step, with its length: apply stiff forces here by changing velocities.</summary>
    public event Action<float>? Slicing;

    /// <summary>After each fixed step and all its callbacks.</summary>
    public event Action? Stepped;

    internal World Engine => _world;
    internal List<PhysicsBody> Movers => _movers;

    public PhysicsBody AddBody(BodyDefinition definition)
    {
        var body = new PhysicsBody(this, _world.CreateRigidBody(), definition, _nextId++);
        _bodies.Add(body);
        return body;
    }

    public void Remove(PhysicsBody body)
    {
        if (body.IsRemoved)
            return;
        body.RememberPose(); // late callbacks may still ask where it was
        body.IsRemoved = true;
        _bodies.Remove(body);
        ListMover(body, false);
        _pushed.Remove(body);
        _world.Remove(body.Rigid);
    }

    public StaticMesh AddStaticMesh(StaticMeshDefinition definition)
    {
        var mesh = new StaticMesh(_world, definition);
        _meshes.Add(mesh);
        _world.DynamicTree.AddProxy(mesh, active: false);
        return mesh;
    }

    public void Remove(StaticMesh mesh)
    {
        _meshes.Remove(mesh);
        _world.DynamicTree.RemoveProxy(mesh);
        _world.Remove(mesh.Anchor);
    }

    public void Step()
    {
        foreach (PhysicsBody body in _movers)
            body.RememberPose();
        Stepping?.Invoke();
        for (int i = 0; i < _searches; i++)
            _world.Step(FixedStep / _searches, UseAllCores);
        foreach (PhysicsBody body in _pushed)
            body.ClearPendingForce();
        _pushed.Clear();
        _contacts.Publish();
        Triggers.Update();
        Stepped?.Invoke();
    }

    /// <summary>
    /// Does independent pieces of work, on all cores if the world uses them. For handlers of <see cref="Stepping"/> and
    /// <see cref="Slicing"/>; each piece may only change its own body.
    /// </summary>
    public void ForEach(int count, int smallestPart, Action<int> work)
    {
        if (UseAllCores)
            _splitter.Run(count, smallestPart, work);
        else
            for (int i = 0; i < count; i++)
                work(i);
    }

    public void Dispose() => _world.Dispose();

    internal void RegisterPendingForce(PhysicsBody body) => _pushed.Add(body);

    internal void ListMover(PhysicsBody body, bool moves)
    {
        if (body.IsListedAsMover == moves)
            return;
        body.IsListedAsMover = moves;
        if (moves)
            _movers.Add(body);
        else
            _movers.Remove(body);
    }

    private void BeforeSlice(float dt)
    {
        // The engine applies forces one step late; adding them to the velocity here makes them act at once.
        foreach (PhysicsBody body in _pushed)
            body.ApplyPendingForce(dt);
        Slicing?.Invoke(dt);
    }

    /// <summary>Applies the layer matrix and hands pairs with a static mesh to the mesh itself.</summary>
    private sealed class PairFilter(PhysicsWorld world) : IBroadPhaseFilter
    {
        public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b)
        {
            if (a is StaticMesh || b is StaticMesh)
            {
                (StaticMesh? mesh, IDynamicTreeProxy other) = a is StaticMesh first ? (first, b) : ((StaticMesh)b, a);
                if (other is RigidBodyShape shape && world.Layers.Collides(mesh.Layer, LayerOf(shape)))
                    mesh.Collide(shape);
                return false;
            }
            return a is not RigidBodyShape shapeA || b is not RigidBodyShape shapeB || world.Layers.Collides(LayerOf(shapeA), LayerOf(shapeB));
        }

        private static int LayerOf(RigidBodyShape shape) => (shape.RigidBody?.Tag as PhysicsBody)?.Layer ?? 0;
    }
}
