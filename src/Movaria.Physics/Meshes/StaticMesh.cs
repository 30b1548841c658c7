/*
 * Answers ray casts, sweeps and overlap tests against a fixed triangle mesh, and makes contacts
 * for the bodies that touch it. Queries go through _bvh, which hands candidate triangles to a
 * visitor by slot; the visitor does the exact test and keeps the result. A slot is a place in the
 * tree, while surfaces, parts, active edges and contact ids go by triangle number, so TriangleOf
 * has to translate first. Vertices are used as world coordinates, which is why triangles get an
 * identity rotation and zero position.
 */
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Movaria.Physics.Meshes;

/// <summary>
/// Fixed ground and buildings as one entry of the collision tree. The engine's own way, a shape object a triangle,
/// costs about 300 bytes each and makes every wheel ray walk a tree of hundreds of thousands of objects.
/// </summary>
public sealed class StaticMesh : IDynamicTreeProxy
{
    private readonly TriangleBvh _bvh;
    private readonly byte[] _activeEdges;
    private readonly byte[]? _surfaces;
    private readonly World _world;
    private readonly RigidBody _anchor;
    /// <summary>
    /// Start of a block of ids, one for each triangle, so a triangle keeps the same contact id from
    /// step to step.
    /// </summary>
    private readonly ulong _firstContactId;

    internal StaticMesh(World world, StaticMeshDefinition definition, int id)
    {
        (_world, Id) = (world, id);
        Definition = definition;
        (_activeEdges, _bvh) = definition.Tree ?? MeshTree.Of(definition);
        _surfaces = definition.Surfaces;
        WorldBoundingBox = new JBoundingBox(_bvh.Min.ToJitter(), _bvh.Max.ToJitter());
        _firstContactId = World.RequestId(_activeEdges.Length).Item1;
        // Contacts need a body on the mesh's side. This one has no shapes; it supplies the
        // friction, and its tag leads contact reports back to the mesh.
        _anchor = world.CreateRigidBody();
        _anchor.MotionType = MotionType.Static;
        _anchor.Friction = definition.Friction;
        _anchor.Tag = this;
    }

    public StaticMeshDefinition Definition { get; }
    public int Layer => Definition.Layer;
    public object? Owner => Definition.Owner;

    public int SetIndex { get; set; } = -1;
    public int NodePtr { get; set; }
    public JVector Velocity => JVector.Zero;
    public JBoundingBox WorldBoundingBox { get; }
    internal int Id { get; }
    internal RigidBody Anchor => _anchor;

    /// <summary>
    /// On a miss, normal is zero and triangle is 0, which is also a valid number, so look at the
    /// result first.
    /// </summary>
    internal bool RayCast(Vector3 origin, Vector3 direction, ref float distance, out Vector3 normal, out int triangle)
    {
        normal = default;
        triangle = 0;
        if (!_bvh.RayCast(origin, direction, ref distance, out int slot))
            return false;
        triangle = _bvh.TriangleOf(slot);
        normal = _bvh.NormalOf(slot);
        // A ray can hit a face from behind; the normal is turned to point against the ray either
        // way.
        if (Vector3.Dot(normal, direction) > 0)
            normal = -normal;
        return true;
    }

    /// <summary>
    /// On entry fraction is the part of motion to search, on return that of the earliest hit.
    /// Without a hit it keeps its value and triangle is -1. The reach is how far the shape extends
    /// from its position along each axis.
    /// </summary>
    internal bool Sweep<T>(
        in T support,
        Quaternion rotation,
        Vector3 position,
        Vector3 reach,
        Vector3 motion,
        ref float fraction,
        out Vector3 point,
        out Vector3 normal,
        out int triangle
    )
        where T : struct, ISupportMappable
    {
        var sweep = new SweepVisitor<T>(this, support, rotation, position, motion, fraction);
        // The box spans the whole path: from X 0 with motion 10, fraction 0.5 and reach 1 it runs
        // from -1 to 6.
        Vector3 end = position + motion * fraction;
        _bvh.Query(Vector3.Min(position, end) - reach, Vector3.Max(position, end) + reach, ref sweep);
        (point, normal, triangle) = (sweep.Point, sweep.Normal, sweep.Triangle);
        fraction = sweep.Fraction;
        return sweep.Triangle >= 0;
    }

    internal bool Overlaps(RigidBodyShape shape)
    {
        var overlap = new OverlapVisitor(this, shape);
        // The visitor is a struct and goes in by reference, or Found would be set on a copy.
        _bvh.Query(shape.WorldBoundingBox.Min.ToNumerics(), shape.WorldBoundingBox.Max.ToNumerics(), ref overlap);
        return overlap.Found;
    }

    /// <summary>Called by the broad phase.</summary>
    internal void Collide(RigidBodyShape shape)
    {
        // Sleeping, static and kinematic bodies, and shapes without a body, get no contacts from
        // the mesh.
        if (shape.RigidBody is not { MotionType: MotionType.Dynamic, IsActive: true } body)
            return;
        var contacts = new ContactVisitor(this, shape, body);
        _bvh.Query(shape.WorldBoundingBox.Min.ToNumerics(), shape.WorldBoundingBox.Max.ToNumerics(), ref contacts);
    }

    internal byte SurfaceOf(int triangle) => _surfaces is null ? (byte)0 : _surfaces[triangle];

    internal ushort PartOf(int triangle) => Definition.Parts is { } parts ? parts[triangle] : (ushort)0;

    private TriangleSupport SupportOf(int slot)
    {
        ReadOnlySpan<Vector3> c = _bvh.CornersOf(slot);
        return new TriangleSupport(c[0], c[1], c[2]);
    }

    private readonly ref struct ContactVisitor(StaticMesh mesh, RigidBodyShape shape, RigidBody body) : ITriangleVisitor
    {
        /// <summary>A body deeper than this behind a face is on its other side, not in it.</summary>
        private const float DeepestPush = 1.0f;

        public void Visit(int slot)
        {
            TriangleSupport triangle = mesh.SupportOf(slot);
            ref RigidBodyData data = ref body.Data;
            if (
                !NarrowPhase.MprEpa(
                    triangle,
                    shape,
                    JQuaternion.Identity,
                    data.Orientation,
                    JVector.Zero,
                    data.Position,
                    out JVector onMesh,
                    out JVector onShape,
                    out JVector normal,
                    out float depth
                )
            )
                return;

            int id = mesh._bvh.TriangleOf(slot);
            Vector3 face = mesh._bvh.NormalOf(slot);
            float facing = Vector3.Dot(normal.ToNumerics(), face);
            // A normal along the face is kept. One from behind is always replaced, and a tilted
            // one is kept only at an active edge: a facing of 0.7 on a flat seam becomes a push
            // along the face.
            if (facing < 0.99999f && (facing < 0 || !TouchesActiveEdge(slot, id, onMesh.ToNumerics())))
            {
                // Push along the face instead, from the shape's deepest point below it.
                JVector down = JVector.ConjugatedTransform((-face).ToJitter(), data.Orientation);
                // SupportMap works in the body's frame, so the direction is turned into it and the
                // point found is turned back.
                shape.SupportMap(down, out JVector deepest);
                onShape = JVector.Transform(deepest, data.Orientation) + data.Position;
                // Any corner will do, as all lie in the face's plane. With a depth of 0.02 the
                // limit below is 0.09, so a point 0.3 under the face gives no contact here.
                float depthBelowFace = Vector3.Dot(mesh._bvh.CornersOf(slot)[0] - onShape.ToNumerics(), face);
                // Much deeper this way than the other? Then the way out is through a neighbouring face, which pushes by itself.
                if (depthBelowFace <= 0 || depthBelowFace > MathF.Min(DeepestPush, 2 * depth + 0.05f))
                    return;
                depth = depthBelowFace;
                normal = face.ToJitter();
                // Lifts the point back onto the plane, so that both points, normal and depth agree
                // again for the manifold.
                onMesh = onShape + normal * depth;
            }

            var manifold = new CollisionManifold();
            manifold.BuildManifold(triangle, shape, JQuaternion.Identity, data.Orientation, JVector.Zero, data.Position, onMesh, onShape, normal);
            mesh._world.RegisterContact(mesh._firstContactId + (ulong)id, shape.ShapeId, mesh._anchor, body, normal, ref manifold);
        }

        private bool TouchesActiveEdge(int slot, int id, Vector3 point)
        {
            // Bit 0 stands for corner 0 to 1, so the corners must come in the order the mask was
            // made with.
            byte edges = mesh._activeEdges[id];
            if (edges == 0)
                return false;
            ReadOnlySpan<Vector3> c = mesh._bvh.CornersOf(slot);
            for (int edge = 0; edge < 3; edge++)
            {
                if ((edges & (1 << edge)) == 0)
                    continue;
                Vector3 from = c[edge],
                    along = c[(edge + 1) % 3] - from;
                // Clamping gives the nearest point on the edge itself and not on its endless line.
                float t = Math.Clamp(Vector3.Dot(point - from, along) / along.LengthSquared(), 0, 1);
                // Squared distance: 0.0004 is 0.02 times 0.02, so the point must be within 0.02 of
                // the edge.
                if (Vector3.DistanceSquared(point, from + along * t) < 0.0004f)
                    return true;
            }
            return false;
        }
    }

    private struct OverlapVisitor(StaticMesh mesh, RigidBodyShape shape) : ITriangleVisitor
    {
        public bool Found { get; private set; }

        public void Visit(int slot)
        {
            // One hit settles it; the remaining candidates skip the costly test.
            if (Found)
                return;
            (JQuaternion rotation, JVector position) = shape.RigidBody is { } body
                ? (body.Orientation, body.Position)
                : (JQuaternion.Identity, JVector.Zero);
            Found = NarrowPhase.Overlap(mesh.SupportOf(slot), shape, rotation, position);
        }
    }

    private struct SweepVisitor<T>(StaticMesh mesh, T support, Quaternion rotation, Vector3 position, Vector3 motion, float fraction)
        : ITriangleVisitor
        where T : struct, ISupportMappable
    {
        /// <summary>
        /// Starts at the caller's limit and only shrinks, so later triangles must be hit earlier to
        /// count.
        /// </summary>
        public float Fraction { get; private set; } = fraction;
        public Vector3 Point { get; private set; }
        public Vector3 Normal { get; private set; }
        public int Triangle { get; private set; } = -1;

        public void Visit(int slot)
        {
            if (
                !NarrowPhase.Sweep(
                    mesh.SupportOf(slot),
                    support,
                    rotation.ToJitter(),
                    position.ToJitter(),
                    motion.ToJitter(),
                    out JVector onMesh,
                    out _,
                    out JVector normal,
                    out float at
                )
                || at >= Fraction
            )
                return;
            Fraction = at;
            // At 0 the shape touches the triangle before it moves, so the start position and the
            // face normal stand in for the sweep's own results.
            Point = at > 0 ? onMesh.ToNumerics() : position;
            Triangle = mesh._bvh.TriangleOf(slot);
            Normal = at > 0 ? normal.ToNumerics() : mesh._bvh.NormalOf(slot);
        }
    }
}
