/*
 * Answers casts and overlap questions about the static meshes and bodies of a world. Casts go
 * through the mesh list first and then search the engine's tree for bodies within the distance
 * that is left, so a body found there replaces the mesh hit. The engine's tree holds the static
 * meshes as well, and BodyOf tells them from bodies by giving null. Casts share one ProxyFilter,
 * whose Filter is set just before the tree is searched, so two casts on the same instance must not
 * overlap in time.
 */
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.DataStructures;
using Jitter2.LinearMath;
using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;
using Movaria.Physics.Meshes;

namespace Movaria.Physics.Queries;

/// <summary>Asks the world what is where.</summary>
public sealed class PhysicsQueries
{
    private readonly World _world;
    /// <summary>
    /// The list of PhysicsWorld itself, so meshes added or removed there count from the next query
    /// on.
    /// </summary>
    private readonly List<StaticMesh> _meshes;
    private readonly ProxyFilter _proxies = new();

    internal PhysicsQueries(World world, List<StaticMesh> meshes)
    {
        _world = world;
        _meshes = meshes;
    }

    /// <param name="direction">Must have length 1.</param>
    public bool RayCast(Vector3 origin, Vector3 direction, float distance, in CastFilter filter, out CastHit hit)
    {
        hit = default;
        bool found = false;
        foreach (StaticMesh mesh in _meshes)
        {
            // The distance goes in by reference and each success overwrites the last hit, which
            // relies on a mesh reporting only what is nearer than the current distance and
            // lowering it. With a limit of 50 and a wall at 12, later meshes and bodies have to be
            // nearer than 12.
            if (!filter.Layers.Contains(mesh.Layer) || !mesh.RayCast(origin, direction, ref distance, out Vector3 normal, out int triangle))
                continue;
            found = true;
            hit = new CastHit(origin + direction * distance, normal, distance, mesh.SurfaceOf(triangle), mesh.PartOf(triangle), null, mesh);
        }

        // The mesh result is final here, which saves the search of the tree.
        if (filter.MeshesOnly)
            return found;
        _proxies.Filter = filter;
        if (
            _world.DynamicTree.RayCast(
                origin.ToJitter(),
                direction.ToJitter(),
                distance,
                _proxies.BeforeRay,
                _proxies.AfterRay,
                out IDynamicTreeProxy? proxy,
                out JVector bodyNormal,
                out float at
            )
        )
        {
            found = true;
            hit = new CastHit(origin + direction * at, bodyNormal.ToNumerics(), at, 0, 0, BodyOf(proxy), null);
        }

        return found;
    }

    /// <summary>Moves a sphere until it touches something. Starting inside something counts as a hit at distance 0.</summary>
    public bool SphereCast(Vector3 centre, float radius, Vector3 direction, float distance, in CastFilter filter, out CastHit hit)
    {
        hit = default;
        bool found = false;
        var sphere = SupportPrimitives.CreateSphere(radius);
        // Counts in lengths of direction, despite the name, so it is a distance when direction has
        // length 1. Each mesh that is hit lowers it, and the body sweep below starts from what
        // remains.
        float fraction = distance;
        foreach (StaticMesh mesh in _meshes)
        {
            if (
                !filter.Layers.Contains(mesh.Layer)
                || !mesh.Sweep(
                    sphere,
                    Quaternion.Identity,
                    centre,
                    new Vector3(radius),
                    direction,
                    ref fraction,
                    out Vector3 point,
                    out Vector3 normal,
                    out int triangle
                )
            )
                continue;
            found = true;
            hit = new CastHit(point, normal, fraction, mesh.SurfaceOf(triangle), mesh.PartOf(triangle), null, mesh);
        }

        // No filter runs after the sweep, unlike for rays: a body that the sphere already touches
        // at the start must be reported, with distance 0.
        _proxies.Filter = filter;
        if (
            _world.DynamicTree.SweepCastSphere(
                radius,
                centre.ToJitter(),
                direction.ToJitter(),
                fraction,
                _proxies.BeforeSweep,
                null,
                out IDynamicTreeProxy? proxy,
                out _,
                out JVector onBody,
                out JVector away,
                out float at
            )
        )
        {
            found = true;
            // At distance 0 there is no first point of touch to report, so the sphere's own centre
            // stands in. The normal is turned round to match the direction used for the other
            // hits.
            hit = new CastHit(at > 0 ? onBody.ToNumerics() : centre, -away.ToNumerics(), at, 0, 0, BodyOf(proxy), null);
        }

        return found;
    }

    /// <summary>Whether any other body's bounds reach into a box. Much cheaper than many casts that would find nothing.</summary>
    public bool HasBodiesIn(Vector3 min, Vector3 max, PhysicsBody except)
    {
        // The sink is passed by reference because it is a struct: a copy would keep the result to
        // itself.
        var search = new BodySearch(except);
        _world.DynamicTree.Query(ref search, new JBoundingBox(min.ToJitter(), max.ToJitter()));
        return search.Found;
    }

    /// <summary>Collects the bodies that touch a shape, in order of their ids.</summary>
    public void Overlap(ColliderShape shape, in Pose pose, in CastFilter filter, List<PhysicsBody> results)
    {
        results.Clear();
        TransformedShape probe = shape.CreateInWorld(pose);
        // The box has to be brought up to date first, as the tree is searched with it.
        probe.UpdateWorldBoundingBox();
        var candidates = new List<IDynamicTreeProxy>();
        _world.DynamicTree.Query(candidates, probe.WorldBoundingBox);
        foreach (IDynamicTreeProxy candidate in candidates)
        {
            // The tree compares bounds only, so candidates may still miss the shape. The exact
            // test comes last because it costs most, and a body with several shapes is listed
            // once, by the first that touches.
            if (
                candidate is RigidBodyShape other
                && BodyOf(other) is { } body
                && filter.Layers.Contains(body.Layer)
                && body != filter.Ignore
                && !results.Contains(body)
                && NarrowPhase.Overlap(probe, other, other.RigidBody!.Orientation, other.RigidBody.Position)
            )
                results.Add(body);
        }
        // The order in which the tree yields candidates depends on its layout; sorting makes the
        // result repeatable.
        results.Sort((a, b) => a.Id.CompareTo(b.Id));
    }

    /// <summary>Whether any static mesh touches a shape: to find a free place for a car, say.</summary>
    public bool OverlapsGround(ColliderShape shape, in Pose pose, LayerMask layers)
    {
        TransformedShape probe = shape.CreateInWorld(pose);
        probe.UpdateWorldBoundingBox();
        // The layer is checked before the costly overlap, and the search ends at the first mesh
        // that touches.
        return _meshes.Any(mesh => layers.Contains(mesh.Layer) && mesh.Overlaps(probe));
    }

    /// <summary>
    /// Null for a static mesh, for a shape without a body and for a body whose tag is not a
    /// PhysicsBody.
    /// </summary>
    private static PhysicsBody? BodyOf(IDynamicTreeProxy? proxy) => (proxy as RigidBodyShape)?.RigidBody?.Tag as PhysicsBody;

    private struct BodySearch(PhysicsBody except) : ISink<IDynamicTreeProxy>
    {
        public bool Found { get; private set; }

        /// <summary>
        /// Once true it stays true, whatever the rest of the query adds.
        /// </summary>
        public void Add(in IDynamicTreeProxy item) => Found |= BodyOf(item) is { } body && body != except;
    }

    /// <summary>Keeps its delegates, so that casts allocate nothing.</summary>
    private sealed class ProxyFilter
    {
        public ProxyFilter()
        {
            BeforeRay = Accepts;
            BeforeSweep = Accepts;
            AfterRay = hit => hit.Lambda > 0; // a ray that starts inside a body looks out of it
        }

        public CastFilter Filter { get; set; }
        public DynamicTree.RayCastFilterPre BeforeRay { get; }
        public DynamicTree.RayCastFilterPost AfterRay { get; }
        public DynamicTree.SweepCastFilterPre BeforeSweep { get; }

        /// <summary>
        /// Unless is asked last, about bodies that passed the other checks. Without a delegate the
        /// call gives null, which differs from true, so the body is accepted.
        /// </summary>
        private bool Accepts(IDynamicTreeProxy proxy) =>
            BodyOf(proxy) is { } body && Filter.Layers.Contains(body.Layer) && body != Filter.Ignore && Filter.Unless?.Invoke(body) != true;
    }
}
