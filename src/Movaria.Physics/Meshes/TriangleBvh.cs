/*
 * Finds the triangles of a fixed mesh that a ray hits or a box touches, without testing them all.
 * The constructor measures each triangle, lets Build sort the triangle numbers into leaves, then
 * copies the corners in that leaf order. A slot is a place in leaf order: RayCast and Query hand
 * out slots, which CornersOf and NormalOf turn into geometry and TriangleOf into the mesh's own
 * triangle number. Nothing changes after construction and each search has its own stack, so
 * searches share no changing state.
 */
using System.Runtime.CompilerServices;

namespace Movaria.Physics.Meshes;

/// <summary>
/// A compact bounding-volume tree over the triangles of a fixed mesh. Nodes lie depth-first in one array:
/// the left child follows its parent, so walking down touches neighbouring memory.
/// </summary>
public sealed class TriangleBvh
{
    private const int LeafSize = 4;
    /// <summary>
    /// Halving keeps the tree below 32 levels for any array length, and a search holds at most one
    /// waiting node a level, plus one.
    /// </summary>
    private const int StackSize = 64;

    private struct Node
    {
        public Vector3 Min;
        public int RightOrFirst; // right child of an inner node, first triangle of a leaf
        public Vector3 Max;
        public int Count; // 0 for inner nodes
    }

    private readonly List<Node> _nodes = [];
    private readonly Node[] _flat;
    private readonly Vector3[] _corners; // three a triangle, in leaf order
    private readonly int[] _triangleIds; // leaf order to mesh order

    /// <summary>
    /// Indices after the last full three are ignored: 7 of them give 2 triangles.
    /// </summary>
    public TriangleBvh(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indices)
    {
        int count = indices.Length / 3;
        _triangleIds = new int[count];
        var centres = new Vector3[count];
        var min = new Vector3[count];
        var max = new Vector3[count];
        for (int t = 0; t < count; t++)
        {
            Vector3 a = vertices[indices[3 * t]],
                b = vertices[indices[3 * t + 1]],
                c = vertices[indices[3 * t + 2]];
            _triangleIds[t] = t;
            centres[t] = (a + b + c) / 3;
            min[t] = Vector3.Min(a, Vector3.Min(b, c));
            max[t] = Vector3.Max(a, Vector3.Max(b, c));
        }

        // The smallest split, 5 triangles, makes leaves of 2 and 3, so there are never more nodes
        // than triangles and the list need not grow.
        _nodes.Capacity = count;
        if (count > 0)
            Build(0, count, centres, min, max, new float[count]);
        _flat = _nodes.ToArray();
        _nodes = [];

        // Must follow Build, which reorders the numbers. If _triangleIds starts with 2, 0, slot 0
        // gets the corners from indices 6 to 8 and slot 1 those from 0 to 2.
        _corners = new Vector3[count * 3];
        for (int i = 0; i < count; i++)
        for (int corner = 0; corner < 3; corner++)
            _corners[3 * i + corner] = vertices[indices[3 * _triangleIds[i] + corner]];
    }

    public Vector3 Min => _flat.Length > 0 ? _flat[0].Min : Vector3.Zero;
    public Vector3 Max => _flat.Length > 0 ? _flat[0].Max : Vector3.Zero;

    public IEnumerable<(Vector3 A, Vector3 B, Vector3 C)> Triangles => _corners.Chunk(3).Select(corners => (corners[0], corners[1], corners[2]));

    public ReadOnlySpan<Vector3> CornersOf(int slot) => _corners.AsSpan(3 * slot, 3);

    public int TriangleOf(int slot) => _triangleIds[slot];

    /// <summary>Worked out each time: that costs less than the memory for all of them.</summary>
    public Vector3 NormalOf(int slot) => NormalOf(_corners[3 * slot], _corners[3 * slot + 1], _corners[3 * slot + 2]);

    /// <summary>
    /// Corner order decides the side: (0,0,0), (0,0,1), (1,0,0) gives (0,1,0). A triangle with next
    /// to no area has no usable direction and gets straight up.
    /// </summary>
    public static Vector3 NormalOf(Vector3 a, Vector3 b, Vector3 c)
    {
        var cross = Vector3.Cross(b - a, c - a);
        return cross.LengthSquared() > 1e-14f ? Vector3.Normalize(cross) : Vector3.UnitY;
    }

    /// <summary>The nearest hit nearer than <paramref name="distance"/>, from either side of a triangle.</summary>
    public bool RayCast(Vector3 origin, Vector3 direction, ref float distance, out int slot)
    {
        slot = -1;
        if (_flat.Length == 0)
            return false;
        Vector3 inverse = Vector3.One / direction;
        Span<int> stack = stackalloc int[StackSize];
        int depth = 0,
            current = 0;
        if (!HitsBox(_flat[0], origin, inverse, distance, out _))
            return false;

        while (true)
        {
            ref readonly Node node = ref _flat[current];
            if (node.Count > 0)
            {
                for (int i = node.RightOrFirst; i < node.RightOrFirst + node.Count; i++)
                {
                    if (HitsTriangle(i, origin, direction, distance, out float at))
                    {
                        // Each hit shortens the ray, so later boxes and triangles must beat it; of
                        // two equally near triangles the first one tested stays.
                        distance = at;
                        slot = i;
                    }
                }
            }
            else
            {
                int near = current + 1,
                    far = node.RightOrFirst;
                bool nearHit = HitsBox(_flat[near], origin, inverse, distance, out float nearAt);
                bool farHit = HitsBox(_flat[far], origin, inverse, distance, out float farAt);
                if (nearHit && farHit)
                {
                    // The nearer child goes first, as a hit in it can rule out much of the farther
                    // one.
                    if (farAt < nearAt)
                        (near, far) = (far, near);
                    stack[depth++] = far;
                    current = near;
                    continue;
                }
                if (nearHit || farHit)
                {
                    current = nearHit ? near : far;
                    continue;
                }
            }
            if (depth == 0)
                return slot >= 0;
            // The ray may have become shorter since this node was put aside; its children or
            // triangles are tested against the current distance.
            current = stack[--depth];
        }
    }

    /// <summary>Visits every triangle whose surroundings touch the box.</summary>
    public void Query<TVisitor>(Vector3 min, Vector3 max, ref TVisitor visitor)
        where TVisitor : struct, ITriangleVisitor, allows ref struct
    {
        if (_flat.Length == 0)
            return;
        Span<int> stack = stackalloc int[StackSize];
        int depth = 0;
        stack[depth++] = 0;
        while (depth > 0)
        {
            int current = stack[--depth];
            ref readonly Node node = ref _flat[current];
            if (!Overlaps(node.Min, node.Max, min, max))
                continue;
            if (node.Count == 0)
            {
                // Pushed right before left, so the left child is taken first and slots are visited
                // in ascending order.
                stack[depth++] = node.RightOrFirst;
                stack[depth++] = current + 1;
                continue;
            }
            for (int i = node.RightOrFirst; i < node.RightOrFirst + node.Count; i++)
            {
                ReadOnlySpan<Vector3> c = CornersOf(i);
                if (Overlaps(Vector3.Min(c[0], Vector3.Min(c[1], c[2])), Vector3.Max(c[0], Vector3.Max(c[1], c[2])), min, max))
                    visitor.Visit(i);
            }
        }
    }

    /// <summary>
    /// Turns a range of _triangleIds into a subtree and returns its root's index. With ten
    /// triangles the root is node 0, the left five make nodes 1 to 3 and the right five nodes 4 to
    /// 6, so the root's RightOrFirst is 4. The keys are scratch space: children may overwrite them,
    /// since the parent has finished sorting.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Build(int first, int count, Vector3[] centres, Vector3[] min, Vector3[] max, float[] keys)
    {
        var node = new Node { Min = new Vector3(float.MaxValue), Max = new Vector3(float.MinValue) };
        Vector3 centreMin = node.Min,
            centreMax = node.Max;
        for (int i = first; i < first + count; i++)
        {
            int t = _triangleIds[i];
            node.Min = Vector3.Min(node.Min, min[t]);
            node.Max = Vector3.Max(node.Max, max[t]);
            centreMin = Vector3.Min(centreMin, centres[t]);
            centreMax = Vector3.Max(centreMax, centres[t]);
        }

        int index = _nodes.Count;
        _nodes.Add(node);
        if (count <= LeafSize)
        {
            node.RightOrFirst = first;
            node.Count = count;
        }
        else
        {
            // Splitting at the median along the widest side keeps the tree balanced, and so the fixed stacks deep enough.
            Vector3 extent = centreMax - centreMin;
            int axis = extent.X > extent.Y ? (extent.X > extent.Z ? 0 : 2) : (extent.Y > extent.Z ? 1 : 2);
            // Splitting by count, not by position, ends the recursion even where all centres
            // coincide.
            int half = count / 2;
            for (int i = first; i < first + count; i++)
                keys[i] = centres[_triangleIds[i]][axis];
            Array.Sort(keys, _triangleIds, first, count);
            Build(first, half, centres, min, max, keys);
            node.RightOrFirst = Build(first + half, count - half, centres, min, max, keys);
        }
        // The list got a copy of the struct before the children were known, so the finished node
        // must be written back.
        _nodes[index] = node;
        return index;
    }

    private static bool Overlaps(Vector3 minA, Vector3 maxA, Vector3 minB, Vector3 maxB) =>
        minA.X <= maxB.X && maxA.X >= minB.X && minA.Y <= maxB.Y && maxA.Y >= minB.Y && minA.Z <= maxB.Z && maxA.Z >= minB.Z;

    /// <summary>
    /// The ray is in the box from its last entry to its first exit over the three axes. For x from
    /// 2 to 4, direction (1,0,0) and an origin at 0 within the other two slabs, enter is 2 and exit
    /// is 4, or distance if that is less. An origin inside enters at 0.
    /// </summary>
    private static bool HitsBox(in Node node, Vector3 origin, Vector3 inverse, float distance, out float enter)
    {
        Vector3 a = (node.Min - origin) * inverse,
            b = (node.Max - origin) * inverse;
        // MinNative/MaxNative let a zero direction on a slab's border (0 x infinity) pass instead of spoiling the test.
        Vector3 near = Vector3.MinNative(a, b),
            far = Vector3.MaxNative(a, b);
        enter = MathF.Max(0, MathF.Max(near.X, MathF.Max(near.Y, near.Z)));
        float exit = MathF.Min(distance, MathF.Min(far.X, MathF.Min(far.Y, far.Z)));
        // Negated so that NaN, for which comparisons are false, lets the box pass and leaves the
        // decision to the triangles.
        return !(enter > exit);
    }

    private bool HitsTriangle(int slot, Vector3 origin, Vector3 direction, float distance, out float at)
    {
        at = 0;
        Vector3 a = _corners[3 * slot],
            ab = _corners[3 * slot + 1] - a,
            ac = _corners[3 * slot + 2] - a;
        Vector3 p = Vector3.Cross(direction, ac);
        float determinant = Vector3.Dot(ab, p);
        // The ray runs along the plane or the triangle has no area. Ignoring the sign is what
        // allows hits from both sides.
        if (MathF.Abs(determinant) < 1e-12f)
            return false;
        float scale = 1 / determinant;
        Vector3 s = origin - a;
        float u = Vector3.Dot(s, p) * scale;
        // The small margin keeps rounding from letting a ray slip between two triangles at their
        // shared edge.
        if (u < -1e-5f || u > 1.00001f)
            return false;
        Vector3 q = Vector3.Cross(s, ab);
        float v = Vector3.Dot(direction, q) * scale;
        if (v < -1e-5f || u + v > 1.00001f)
            return false;
        at = Vector3.Dot(ac, q) * scale;
        return at >= 0 && at < distance;
    }
}

public interface ITriangleVisitor
{
    /// <summary>
    /// Gets a slot, not a mesh triangle number. Only the bounding boxes are known to touch, so an
    /// exact test is up to the visitor.
    /// </summary>
    void Visit(int slot);
}
