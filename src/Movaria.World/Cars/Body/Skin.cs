using System.Runtime.InteropServices;

namespace Movaria.Cars.Body;

public enum UvRegion : byte
{
    Side,
    Top,
    Front,
    Back,
}

public enum Panel : byte
{
    Shell,
    Bonnet,
    FrontBumper,
    RearBumper,
    FrontDoor,
    RearDoor,
    Boot,
    Removed,
}

public struct Facet(int a, int b, int c)
{
    public int A = a,
        B = b,
        C = c;
    public string Material = "BodyPaint";
    public Panel Panel;
    public UvRegion Region;

    public readonly Facet With(int a, int b, int c)
    {
        var copy = this;
        (copy.A, copy.B, copy.C) = (a, b, c);
        return copy;
    }

    public readonly bool IsPaint => Material is "BodyPaint" or "PaintSecond";

    /// <summary>Changes painted skin only: whatever was cut earlier stays.</summary>
    public void Paint(string material)
    {
        if (IsPaint)
        {
            Material = material;
        }
    }
}

/// <summary>Rim walls face outwards: they close the edge of a panel instead of lining a hole.</summary>
public enum StepKind
{
    Push,
    Remove,
    WallsOnly,
    Rim,
}

/// <summary>
/// The right half of the body as triangles that can be cut along any curve. A curve is the zero line of a
/// field over space; new corners land exactly on the curve and on the surface, so shut lines and windows are
/// clean at any density, and shading stays smooth across them.
/// </summary>
public sealed class Skin(BodySurface surface)
{
    private readonly Dictionary<long, int> _splits = [];
    private readonly List<int> _inside = [],
        _outside = [];
    private readonly List<Facet> _layers = [],
        _pieces = [];

    public List<Vector3> Positions { get; } = [];
    public List<Vector3> Normals { get; } = [];
    public List<Facet> Facets { get; private set; } = [];

    public delegate void Mark(ref Facet facet);

    /// <summary>Splits along field = 0 and marks the triangles where the field is negative.</summary>
    public void Cut(Func<Vector3, float> field, Mark mark)
    {
        var values = Measure(field);
        if (!values.Any(v => v < 0f))
        {
            return;
        }

        _splits.Clear();
        _pieces.Clear();
        int first = Positions.Count;
        var facets = CollectionsMarshal.AsSpan(Facets);
        for (int i = 0; i < facets.Length; i++)
        {
            ref var facet = ref facets[i];
            float a = values[facet.A],
                b = values[facet.B],
                c = values[facet.C];
            if (a >= 0f && b >= 0f && c >= 0f)
            {
                continue;
            }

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

    /// <summary>A copy of part of the skin, for work that must not touch the rest.</summary>
    public Skin Extract(Func<Facet, bool> region, bool withLayers = false)
    {
        var part = new Skin(surface);
        var places = new int[Positions.Count];
        int Place(int index)
        {
            if (places[index] == 0)
            {
                part.Positions.Add(Positions[index]);
                part.Normals.Add(Normals[index]);
                places[index] = part.Positions.Count;
            }

            return places[index] - 1;
        }

        foreach (var f in Facets)
        {
            if (region(f))
            {
                part.Facets.Add(f.With(Place(f.A), Place(f.B), Place(f.C)));
            }
        }

        if (withLayers)
        {
            part._layers.AddRange(_layers.Select(f => f.With(Place(f.A), Place(f.B), Place(f.C))));
        }

        return part;
    }

    public void Rename(string from, string to)
    {
        foreach (ref var f in CollectionsMarshal.AsSpan(Facets))
        {
            f.Material = f.Material == from ? to : f.Material;
        }
    }

    /// <summary>Assigns whole triangles to a panel by their centre.</summary>
    public void Tag(Func<Facet, Vector3, bool> region, Panel panel)
    {
        foreach (ref var f in CollectionsMarshal.AsSpan(Facets))
        {
            if (region(f, (Positions[f.A] + Positions[f.B] + Positions[f.C]) / 3f))
            {
                f.Panel = panel;
            }
        }
    }

    /// <summary>Halves the mesh where small shapes need round outlines; edges shared with neighbours split once.</summary>
    public void Refine(Func<Vector3, float> field)
    {
        var values = Measure(field);
        _splits.Clear();
        int first = Positions.Count;
        int Middle(int a, int b)
        {
            if (values[a] > 0f || values[b] > 0f)
            {
                return -1;
            }

            long key = a < b ? ((long)a << 32) | (uint)b : ((long)b << 32) | (uint)a;
            if (!_splits.TryGetValue(key, out int middle))
            {
                _splits[key] = middle = Positions.Count;
                Positions.Add((Positions[a] + Positions[b]) / 2f);
            }

            return middle;
        }

        var result = new List<Facet>(Facets.Count + 1000);
        foreach (var f in Facets)
        {
            int ab = Middle(f.A, f.B),
                bc = Middle(f.B, f.C),
                ca = Middle(f.C, f.A);
            if (ab >= 0 && bc >= 0 && ca >= 0)
            {
                result.AddRange([f.With(f.A, ab, ca), f.With(ab, f.B, bc), f.With(ca, bc, f.C), f.With(ab, bc, ca)]);
            }
            else if (ab >= 0)
            {
                result.AddRange([f.With(f.A, ab, f.C), f.With(ab, f.B, f.C)]);
            }
            else if (bc >= 0)
            {
                result.AddRange([f.With(f.B, bc, f.A), f.With(bc, f.C, f.A)]);
            }
            else if (ca >= 0)
            {
                result.AddRange([f.With(f.C, ca, f.B), f.With(ca, f.A, f.B)]);
            }
            else
            {
                result.Add(f);
            }
        }

        Facets = result;
        Settle(first);
    }

    /// <summary>Marks a narrow band along field = 0.</summary>
    public void CutLine(Func<Vector3, float> field, float width, Mark mark)
    {
        // The first cut puts corners on the line itself; a thin band would fall between the mesh points.
        Cut(field, (ref Facet _) => { });
        Cut(p => Outline.Line(Distance(field, p), width), mark);
    }

    /// <summary>Close to its line, a field becomes a true distance along the surface, so joints keep one width.</summary>
    private float Distance(Func<Vector3, float> field, Vector3 p)
    {
        const float H = 0.003f;
        float f = field(p);
        if (MathF.Abs(f) > 0.03f)
        {
            return f;
        }

        var normal = surface.Normal(p);
        var along = Vector3.Normalize(Vector3.Cross(normal, MathF.Abs(normal.Z) > 0.8f ? Vector3.UnitX : Vector3.UnitZ));
        float a = (field(p + along * H) - f) / H,
            b = (field(p + Vector3.Cross(normal, along) * H) - f) / H;
        return f / Math.Clamp(MathF.Sqrt(a * a + b * b), 0.1f, 1.5f);
    }

    /// <summary>Puts the corners made by a cut onto the surface and gives them their true normals.</summary>
    private void Settle(int first)
    {
        var positions = CollectionsMarshal.AsSpan(Positions)[first..].ToArray();
        var normals = new Vector3[positions.Length];
        void One(int i)
        {
            bool centre = positions[i].X == 0f;
            positions[i] = surface.Project(positions[i]);
            if (centre)
            {
                positions[i].X = 0f;
            }

            normals[i] = surface.Normal(positions[i]);
        }

        if (positions.Length > 200)
        {
            Parallel.For(0, positions.Length, One);
        }
        else
        {
            for (int i = 0; i < positions.Length; i++)
            {
                One(i);
            }
        }

        positions.CopyTo(CollectionsMarshal.AsSpan(Positions)[first..]);
        Normals.AddRange(normals);
    }

    private float[] Measure(Func<Vector3, float> field)
    {
        const int Chunk = 2048;
        var values = new float[Positions.Count];
        Parallel.For(0, (values.Length + Chunk - 1) / Chunk, part =>
        {
            for (int i = part * Chunk; i < Math.Min(values.Length, (part + 1) * Chunk); i++)
            {
                // Points that nearly lie on the line count as on it, or the cut would leave slivers.
                float value = field(Positions[i]);
                values[i] = MathF.Abs(value) < 6e-4f ? 0f : value;
            }
        });
        return values;
    }

    private void Walk(int from, int to, float a, float b, Func<Vector3, float> field)
    {
        if (a <= 0f)
        {
            _inside.Add(from);
        }

        if (a >= 0f)
        {
            _outside.Add(from);
        }

        if (a * b < 0f)
        {
            int corner = Split(from, to, a, b, field);
            _inside.Add(corner);
            _outside.Add(corner);
        }
    }

    private int Split(int from, int to, float a, float b, Func<Vector3, float> field)
    {
        long key = from < to ? ((long)from << 32) | (uint)to : ((long)to << 32) | (uint)from;
        if (_splits.TryGetValue(key, out int known))
        {
            return known;
        }

        if (from > to)
        {
            (from, to, a, b) = (to, from, b, a);
        }

        Vector3 start = Positions[from],
            end = Positions[to];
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

        Positions.Add(Vector3.Lerp(start, end, t));
        _splits[key] = Positions.Count - 1;
        return Positions.Count - 1;
    }

    private void Fan(List<int> corners, Facet source, List<Facet> result, Mark? mark)
    {
        if (corners.Count < 3)
        {
            return;
        }

        int first = 0;
        if (corners.Count == 4)
        {
            float d02 = Vector3.DistanceSquared(Positions[corners[0]], Positions[corners[2]]);
            float d13 = Vector3.DistanceSquared(Positions[corners[1]], Positions[corners[3]]);
            first = d13 < d02 ? 1 : 0;
        }

        for (int i = 1; i + 1 < corners.Count; i++)
        {
            var facet = source.With(corners[first], corners[(first + i) % corners.Count], corners[(first + i + 1) % corners.Count]);
            mark?.Invoke(ref facet);
            result.Add(facet);
        }
    }

    /// <summary>Lays a second layer, such as a clear lens, over a region that will be divided and pushed in.</summary>
    public void Cover(string region, string material)
    {
        foreach (var facet in Facets)
        {
            if (facet.Material == region)
            {
                _layers.Add(facet with { Material = material });
            }
        }
    }

    /// <summary>
    /// Pushes a region in (or out) and closes the step with walls. A wheel arch removes the region and keeps the
    /// walls; a window keeps both where they are. Where "open" holds, no wall is built.
    /// </summary>
    public void Step(
        Func<Facet, bool> region,
        Func<Vector3, Vector3, Vector3> shift,
        string wall,
        StepKind kind = StepKind.Push,
        string? seal = null,
        Func<Vector3, bool>? open = null
    )
    {
        var edges = new Dictionary<long, int>();
        var chosen = new List<int>();
        for (int i = 0; i < Facets.Count; i++)
        {
            var f = Facets[i];
            if (f.Panel == Panel.Removed || !region(f))
            {
                continue;
            }

            chosen.Add(i);
            Toggle(edges, f.A, f.B);
            Toggle(edges, f.B, f.C);
            Toggle(edges, f.C, f.A);
        }

        if (chosen.Count == 0)
        {
            return;
        }

        var moved = new Dictionary<int, int>();
        int Moved(int index)
        {
            if (!moved.TryGetValue(index, out int copy))
            {
                copy = Positions.Count;
                Positions.Add(Positions[index] + shift(Positions[index], Normals[index]));
                Normals.Add(Normals[index]);
                moved[index] = copy;
            }

            return copy;
        }

        var wallNormals = new Dictionary<int, Vector3>();
        var walls = new List<(int From, int To)>();
        foreach (var (key, side) in edges)
        {
            if (side == 0)
            {
                continue;
            }

            int lo = (int)(key >> 32),
                hi = (int)(key & 0xffffffff);
            var (from, to) = side > 0 ? (lo, hi) : (hi, lo);
            if (MathF.Abs(Positions[from].X) < 1e-6f && MathF.Abs(Positions[to].X) < 1e-6f || open?.Invoke(Positions[from]) == true)
            {
                continue;
            }

            walls.Add((from, to));
            var across = Vector3.Cross(Positions[to] - Positions[from], Positions[Moved(from)] - Positions[from]);
            wallNormals[from] = wallNormals.GetValueOrDefault(from) + across;
            wallNormals[to] = wallNormals.GetValueOrDefault(to) + across;
        }

        var corners = new Dictionary<int, (int Outer, int Inner)>();
        (int Outer, int Inner) Corner(int index)
        {
            if (!corners.TryGetValue(index, out var pair))
            {
                var normal = Facing(index) * (kind == StepKind.Rim ? -1f : 1f);
                pair = (Positions.Count, Positions.Count + 1);
                Positions.Add(Positions[index]);
                Normals.Add(normal);
                Positions.Add(Positions[Moved(index)]);
                Normals.Add(normal);
                corners[index] = pair;
            }

            return pair;
        }

        // Where walls fold back onto themselves their normals cancel out.
        Vector3 Facing(int index) => wallNormals[index].LengthSquared() > 1e-14f ? Vector3.Normalize(wallNormals[index]) : Normals[index];

        // A soft lip that reaches into the opening, for the door to close on.
        var lips = new Dictionary<int, int>();
        int Lip(int index)
        {
            if (!lips.TryGetValue(index, out int lip))
            {
                lips[index] = lip = Positions.Count;
                Positions.Add(Positions[Moved(index)] + Facing(index) * 0.022f);
                Normals.Add(Normals[index]);
            }

            return lip;
        }

        var view = Facets[chosen[0]].Region;
        foreach (var (from, to) in walls)
        {
            var (a, b) = kind == StepKind.Rim ? (Corner(to), Corner(from)) : (Corner(from), Corner(to));
            Facets.Add(new Facet(a.Outer, b.Outer, a.Inner) { Material = wall, Region = view });
            Facets.Add(new Facet(b.Outer, b.Inner, a.Inner) { Material = wall, Region = view });
            if (seal != null)
            {
                Facets.Add(new Facet(a.Inner, b.Inner, Lip(to)) { Material = seal, Region = view });
                Facets.Add(new Facet(a.Inner, Lip(to), Lip(from)) { Material = seal, Region = view });
            }
        }

        if (kind is StepKind.WallsOnly or StepKind.Rim)
        {
            return;
        }

        foreach (int i in chosen)
        {
            var f = Facets[i];
            Facets[i] = kind == StepKind.Push ? f.With(Moved(f.A), Moved(f.B), Moved(f.C)) : f with { Panel = Panel.Removed };
        }

        if (kind == StepKind.Remove)
        {
            Facets.RemoveAll(f => f.Panel == Panel.Removed);
        }
    }

    /// <summary>Closes the body from below: every open edge near the given height is joined to the centre line.</summary>
    public void Floor(float below, string material, Func<Facet, bool> body)
    {
        var edges = new Dictionary<long, int>();
        foreach (var f in Facets)
        {
            if (!body(f))
            {
                continue;
            }

            Low(f.A, f.B);
            Low(f.B, f.C);
            Low(f.C, f.A);
        }

        var copies = new Dictionary<int, (int Edge, int Centre)>();
        (int Edge, int Centre) Copy(int index)
        {
            if (!copies.TryGetValue(index, out var pair))
            {
                pair = (Positions.Count, Positions.Count + 1);
                Positions.Add(Positions[index]);
                Positions.Add(Positions[index] with { X = 0f });
                Normals.Add(-Vector3.UnitY);
                Normals.Add(-Vector3.UnitY);
                copies[index] = pair;
            }

            return pair;
        }

        foreach (var (key, side) in edges)
        {
            if (side != 0)
            {
                int lo = (int)(key >> 32),
                    hi = (int)(key & 0xffffffff);
                var (a, b) = side > 0 ? (Copy(lo), Copy(hi)) : (Copy(hi), Copy(lo));
                Facets.Add(new Facet(b.Edge, a.Edge, a.Centre) { Material = material });
                Facets.Add(new Facet(b.Edge, a.Centre, b.Centre) { Material = material });
            }
        }

        void Low(int from, int to)
        {
            if (Positions[from].Y < below && Positions[to].Y < below)
            {
                Toggle(edges, from, to);
            }
        }
    }

    /// <summary>
    /// An inner layer facing into the car: headliner and pillar trims. It is taken early, before fine cuts
    /// multiply the triangles, and joins the skin at the end.
    /// </summary>
    public void Lining(Func<Facet, bool> region, Func<Vector3, bool> where, float depth, string material)
    {
        var moved = new Dictionary<int, int>();
        int Moved(int index)
        {
            if (!moved.TryGetValue(index, out int copy))
            {
                moved[index] = copy = Positions.Count;
                Positions.Add(Positions[index] - Normals[index] * depth);
                Normals.Add(-Normals[index]);
            }

            return copy;
        }

        foreach (var f in Facets)
        {
            if (region(f) && where(Positions[f.A]) && where(Positions[f.B]) && where(Positions[f.C]))
            {
                _layers.Add(new Facet(Moved(f.A), Moved(f.C), Moved(f.B)) { Material = material });
            }
        }
    }

    /// <summary>Joins the extra layers to the skin, once nothing will be cut any more.</summary>
    public void AddLayers() => Facets.AddRange(_layers);

    private static void Toggle(Dictionary<long, int> edges, int from, int to)
    {
        long key = from < to ? ((long)from << 32) | (uint)to : ((long)to << 32) | (uint)from;
        edges[key] = edges.GetValueOrDefault(key) + (from < to ? 1 : -1);
    }
}
