/*
 * Splits the triangles of the skin along the zero line of a scalar field, so that a material or
 * panel can end on a curve instead of on the mesh's own edges. Each operation measures the field
 * at the mesh points, replaces the affected facets with smaller ones and appends the rest, then
 * settles the new points on the surface. The edge table and corner lists are scratch state shared
 * between calls, so one operation must finish before the next starts.
 */
using System.Runtime.InteropServices;

namespace Movaria.Cars.Body;

// Dividing triangles along curves.
public sealed partial class Skin
{
    /// <summary>
    /// New point by edge key. Cleared at the start of each operation, since the same edge may get a
    /// midpoint in one and a crossing in another.
    /// </summary>
    private readonly Dictionary<long, int> _splits = [];
    private readonly List<int> _inside = [],
        _outside = [];
    private readonly List<Facet> _pieces = [];

    public delegate void Mark(ref Facet facet);

    /// <summary>Splits along field = 0 and marks the triangles where the field is negative.</summary>
    public void Cut(Func<Vector3, float> field, Mark mark)
    {
        var values = Measure(field);
        if (Array.TrueForAll(values, value => value >= 0f))
            return;

        _splits.Clear();
        _pieces.Clear();
        int first = Positions.Count;
        // Nothing may be added to Facets while this span is in use, as growing the list would
        // leave the span on the old storage; new facets therefore wait in _pieces.
        var facets = CollectionsMarshal.AsSpan(Facets);
        for (int i = 0; i < facets.Length; i++)
        {
            ref var facet = ref facets[i];
            float a = values[facet.A],
                b = values[facet.B],
                c = values[facet.C];
            // Touching the line from outside is not a reason to split. A facet with all three
            // values at zero also ends here, unmarked.
            if (a >= 0f && b >= 0f && c >= 0f)
                continue;

            if (a <= 0f && b <= 0f && c <= 0f)
            {
                mark(ref facet);
                continue;
            }

            _inside.Clear();
            _outside.Clear();
            Walk(facet.A, facet.B, a, b, field);
            Walk(facet.B, facet.C, b, c, field);
            Walk(facet.C, facet.A, c, a, field);
            Fan(_outside, facet, _pieces, null);
            Fan(_inside, facet, _pieces, mark);
            // The last piece takes the place of the whole, the others join at the end.
            facet = _pieces[^1];
            _pieces.RemoveAt(_pieces.Count - 1);
        }

        Facets.AddRange(_pieces);
        Settle(first);
    }

    /// <summary>Halves the mesh where small shapes need round outlines; edges shared with neighbours split once.</summary>
    public void Refine(Func<Vector3, float> field)
    {
        var values = Measure(field);
        _splits.Clear();
        int first = Positions.Count;
        // Looks only at the two ends of the edge, so both neighbours decide alike and no gap opens
        // between them. Returns -1 where either end lies outside.
        int Middle(int a, int b)
        {
            if (values[a] > 0f || values[b] > 0f)
                return -1;

            long key = EdgeKey(a, b);
            if (!_splits.TryGetValue(key, out int middle))
            {
                _splits[key] = middle = Positions.Count;
                Positions.Add((Positions[a] + Positions[b]) / 2f);
            }

            return middle;
        }

        for (int i = 0, count = Facets.Count; i < count; i++)
        {
            var f = Facets[i];
            int ab = Middle(f.A, f.B),
                bc = Middle(f.B, f.C),
                ca = Middle(f.C, f.A);
            // Two inner edges mean three inner corners, so a facet has none, one or three
            // midpoints, never two. Three give four facets, one gives two.
            if (ab >= 0 && bc >= 0 && ca >= 0)
            {
                Divide(i, f.With(f.A, ab, ca), f.With(ab, f.B, bc), f.With(ca, bc, f.C), f.With(ab, bc, ca));
            }
            else if (ab >= 0)
            {
                Divide(i, f.With(f.A, ab, f.C), f.With(ab, f.B, f.C));
            }
            else if (bc >= 0)
            {
                Divide(i, f.With(f.B, bc, f.A), f.With(bc, f.C, f.A));
            }
            else if (ca >= 0)
            {
                Divide(i, f.With(f.C, ca, f.B), f.With(ca, f.A, f.B));
            }
        }

        Settle(first);

        void Divide(int whole, Facet one, params ReadOnlySpan<Facet> others)
        {
            Facets[whole] = one;
            Facets.AddRange(others);
        }
    }

    /// <summary>Marks a narrow band along field = 0.</summary>
    public void CutLine(Func<Vector3, float> field, float width, Mark mark)
    {
        // The first cut puts corners on the line itself; a thin band would fall between the mesh points.
        Cut(field, (ref Facet _) => { });
        Cut(p => Outline.Line(Distance(field, p), width), mark);
    }

    /// <summary>Close to its line, a field becomes a true distance along the surface, so a band keeps one width.</summary>
    private float Distance(Func<Vector3, float> field, Vector3 p)
    {
        const float H = 0.003f;
        float f = field(p);
        if (MathF.Abs(f) > 0.03f)
            return f;

        // Dividing by the slope turns the value into a length: at slope 0.5, a value of 0.01
        // becomes 0.02. The clamp keeps a flat field from dividing by zero.
        var normal = surface.Normal(p);
        // The second axis avoids a cross product of nearly parallel vectors, which has no usable
        // direction.
        var along = Vector3.Normalize(Vector3.Cross(normal, MathF.Abs(normal.Z) > 0.8f ? Vector3.UnitX : Vector3.UnitZ));
        float a = (field(p + along * H) - f) / H,
            b = (field(p + Vector3.Cross(normal, along) * H) - f) / H;
        return f / Math.Clamp(MathF.Sqrt(a * a + b * b), 0.1f, 1.5f);
    }

    /// <summary>Puts the corners made by a cut onto the surface and gives them their true normals.</summary>
    private void Settle(int first)
    {
        // Expects Normals to end where the new positions begin, as both lists share their indices.
        // The work is done on an array because a local function cannot capture a span.
        var positions = CollectionsMarshal.AsSpan(Positions)[first..].ToArray();
        var normals = new Vector3[positions.Length];
        void One(int i)
        {
            bool centre = positions[i].X == 0f;
            positions[i] = surface.Project(positions[i]);
            // Projection might push a corner off the centre plane, so X is set back to exactly
            // zero.
            if (centre)
                positions[i].X = 0f;

            normals[i] = surface.Normal(positions[i]);
        }

        ForEach(positions.Length, lot: 128, One);
        positions.CopyTo(CollectionsMarshal.AsSpan(Positions)[first..]);
        Normals.AddRange(normals);
    }

    private float[] Measure(Func<Vector3, float> field)
    {
        var values = new float[Positions.Count];
        // Points that nearly lie on the line count as on it, or the cut would leave slivers.
        ForEach(values.Length, lot: 2048, i => values[i] = field(Positions[i]) is var value && MathF.Abs(value) < 6e-4f ? 0f : value);
        return values;
    }

    /// <summary>
    /// Corners are added in the facet's own order, which keeps its winding. With values -1, 2 and 0
    /// at A, B and C and a crossing X, inside becomes A, X, C and outside X, B, C.
    /// </summary>
    private void Walk(int from, int to, float a, float b, Func<Vector3, float> field)
    {
        if (a <= 0f)
            _inside.Add(from);

        if (a >= 0f)
            _outside.Add(from);

        if (a * b < 0f)
        {
            int corner = Split(from, to, a, b, field);
            _inside.Add(corner);
            _outside.Add(corner);
        }
    }

    private int Split(int from, int to, float a, float b, Func<Vector3, float> field)
    {
        long key = EdgeKey(from, to);
        if (_splits.TryGetValue(key, out int known))
            return known;

        // A fixed direction makes the crossing independent of which facet reaches the edge first.
        if (from > to)
            (from, to, a, b) = (to, from, b, a);

        Positions.Add(Crossing(field, Positions[from], Positions[to], a, b));
        return _splits[key] = Positions.Count - 1;
    }

    /// <summary>Where a field is zero between two points, at which it has the values a and b.</summary>
    private static Vector3 Crossing(Func<Vector3, float> field, Vector3 start, Vector3 end, float a, float b)
    {
        // First guess as if the field were linear: -0.01 and 0.03 give t = 0.25. Three rounds then
        // narrow the bracket for curved fields. Just one end may be negative, or a - b could be
        // zero.
        float lo = 0f,
            hi = 1f,
            t = a / (a - b);
        for (int i = 0; i < 3; i++)
        {
            float f = field(Vector3.Lerp(start, end, t));
            if (f * a > 0f)
            {
                (lo, a) = (t, f);
            }
            else
            {
                (hi, b) = (t, f);
            }

            t = a == b ? t : lo + (hi - lo) * (a / (a - b));
        }

        return Vector3.Lerp(start, end, t);
    }

    private void Fan(List<int> corners, Facet source, List<Facet> result, Mark? mark)
    {
        if (corners.Count < 3)
            return;

        int first = 0;
        if (corners.Count == 4)
        {
            float d02 = Vector3.DistanceSquared(Positions[corners[0]], Positions[corners[2]]);
            float d13 = Vector3.DistanceSquared(Positions[corners[1]], Positions[corners[3]]);
            // Cuts a quad along its shorter diagonal, which avoids needlessly thin triangles.
            // Starting at corner 1 gives 1, 2, 3 and 1, 3, 0.
            first = d13 < d02 ? 1 : 0;
        }

        for (int i = 1; i + 1 < corners.Count; i++)
        {
            var facet = source.With(corners[first], corners[(first + i) % corners.Count], corners[(first + i + 1) % corners.Count]);
            mark?.Invoke(ref facet);
            result.Add(facet);
        }
    }
}
