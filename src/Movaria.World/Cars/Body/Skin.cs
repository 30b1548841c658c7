using System.Runtime.InteropServices;

namespace Movaria.Cars.Body;

/// <summary>
/// The right half of the body as triangles that can be cut along any curve. A curve is the zero line of a
/// field over space; new corners land exactly on the curve and on the surface, so lamps and windows are
/// clean at any density, and shading stays smooth across them.
/// </summary>
/// <param name="usesAllCores">For a single car that somebody waits for. The street's are made side by side, a core each.</param>
public sealed partial class Skin(BodySurface surface, bool usesAllCores)
{
    private readonly List<Facet> _layers = [];

    public List<Vector3> Positions { get; } = [];
    public List<Vector3> Normals { get; } = [];
    public List<Facet> Facets { get; } = [];

    /// <summary>The points that coarser forms keep: those that a part shares with the rest of the skin it was taken from, and rims of openings.</summary>
    public HashSet<int> Border { get; } = [];

    /// <summary>For openings so small that in coarser forms they would be dark crumbs.</summary>
    public void KeepShape(string material)
    {
        foreach (var facet in Facets)
        {
            if (facet.Material == material)
                Border.UnionWith([facet.A, facet.B, facet.C]);
        }
    }

    /// <summary>Does the work for each number below the count, in lots that are worth a thread.</summary>
    public void ForEach(int count, int lot, Action<int> work)
    {
        if (usesAllCores && count > lot)
            Parallel.For(0, (count + lot - 1) / lot, part => Run(part * lot, Math.Min(count, (part + 1) * lot)));
        else
            Run(0, count);

        void Run(int from, int to)
        {
            for (int i = from; i < to; i++)
                work(i);
        }
    }

    /// <summary>A copy of part of the skin, for work that must not touch the rest.</summary>
    public Skin Extract(Func<Facet, bool> region, bool withLayers = false)
    {
        var part = new Skin(surface, usesAllCores);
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
                part.Facets.Add(f.With(Place(f.A), Place(f.B), Place(f.C)));
        }

        foreach (var f in Facets)
        {
            if (region(f))
                continue;

            foreach (int point in (ReadOnlySpan<int>)[f.A, f.B, f.C])
            {
                if (places[point] > 0)
                    part.Border.Add(places[point] - 1);
            }
        }

        if (withLayers)
            part._layers.AddRange(_layers.Select(f => f.With(Place(f.A), Place(f.B), Place(f.C))));

        return part;
    }

    public void Rename(string from, string to, Func<Vector3, bool>? where = null)
    {
        foreach (ref var f in CollectionsMarshal.AsSpan(Facets))
            f.Material = f.Material == from && where?.Invoke(Positions[f.A]) != false ? to : f.Material;
    }

    /// <summary>Lays a second layer, such as a clear lens, over a region that will be divided and pushed in.</summary>
    public void Cover(string region, string material)
    {
        foreach (var facet in Facets)
        {
            if (facet.Material == region)
                _layers.Add(facet with { Material = material });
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
                _layers.Add(new Facet(Moved(f.A), Moved(f.C), Moved(f.B)) { Material = material });
        }
    }

    /// <summary>Joins the extra layers to the skin, once nothing will be cut any more.</summary>
    public void AddLayers() => Facets.AddRange(_layers);

    /// <summary>The same for an edge in both directions.</summary>
    private static long EdgeKey(int a, int b) => ((long)Math.Min(a, b) << 32) | (uint)Math.Max(a, b);
}
