/*
 * Builds the strips that close a body skin where a region is stepped and along its lower rim. Step
 * and Floor both count the directed edges of the facets they are given with Toggle, and edges
 * whose count is not zero form the rim. New points go to the end of Positions and Normals, which
 * must grow together because one index serves both. Existing points are never moved, so the skin
 * next to a region keeps its shape.
 */
namespace Movaria.Cars.Body;

public enum StepKind
{
    Push,
    Remove,
    WallsOnly,
}

// Walls along the open edges of a region, and the floor.
public sealed partial class Skin
{
    /// <summary>
    /// Pushes a region in (or out) and closes the step with walls. A wheel arch removes the region and keeps the
    /// walls; a window keeps both where they are. Where "open" holds, no wall is built.
    /// </summary>
    public void Step(
        Func<Facet, bool> region,
        Func<Vector3, Vector3, Vector3> shift,
        string wall,
        StepKind kind = StepKind.Push,
        Func<Vector3, bool>? open = null
    )
    {
        // Signed count of uses for each edge. Two neighbours in the region run along their shared
        // edge in opposite directions and cancel to 0, so only the rim is left over.
        var edges = new Dictionary<long, int>();
        var chosen = new List<int>();
        for (int i = 0; i < Facets.Count; i++)
        {
            var f = Facets[i];
            if (f.Panel == Panel.Removed || !region(f))
                continue;

            chosen.Add(i);
            Toggle(edges, f.A, f.B);
            Toggle(edges, f.B, f.C);
            Toggle(edges, f.C, f.A);
        }

        if (chosen.Count == 0)
            return;

        // Shifted copies, made on first use and shared, so that pushed facets stay joined to each
        // other.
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
                continue;

            int lo = (int)(key >> 32),
                hi = (int)(key & 0xffffffff);
            // The sign gives back the direction in which the region's facet ran: key (3, 7) with
            // count -1 came from 7 to 3. The wall's winding depends on it.
            var (from, to) = side > 0 ? (lo, hi) : (hi, lo);
            // An edge on the centre line needs no wall, since the mirrored half continues there.
            // For the other edges, "open" is asked only about the starting point.
            if (MathF.Abs(Positions[from].X) < 1e-6f && MathF.Abs(Positions[to].X) < 1e-6f || open?.Invoke(Positions[from]) == true)
                continue;

            walls.Add((from, to));
            // Left unnormalized, so longer and deeper wall pieces weigh more in the sum at a
            // shared corner. A shift of zero gives a zero vector, which Facing handles.
            var across = Vector3.Cross(Positions[to] - Positions[from], Positions[Moved(from)] - Positions[from]);
            wallNormals[from] = wallNormals.GetValueOrDefault(from) + across;
            wallNormals[to] = wallNormals.GetValueOrDefault(to) + across;
        }

        // Walls get points of their own at the rim, so their normals do not blend with the skin's
        // and the edge looks sharp. Neighbouring walls share a pair and shade smoothly.
        var corners = new Dictionary<int, (int Outer, int Inner)>();
        (int Outer, int Inner) Corner(int index)
        {
            if (!corners.TryGetValue(index, out var pair))
            {
                var normal = Facing(index);
                pair = (Positions.Count, Positions.Count + 1);
                Positions.Add(Positions[index]);
                Normals.Add(normal);
                Positions.Add(Positions[Moved(index)]);
                Normals.Add(normal);
                corners[index] = pair;
                // The copy at the rim lies on a kept point and must be kept too, or coarser forms
                // could tear the wall from the skin.
                if (Border.Contains(index))
                    Border.Add(pair.Outer);
            }

            return pair;
        }

        // Where walls fold back onto themselves their normals cancel out.
        Vector3 Facing(int index) => wallNormals[index].LengthSquared() > 1e-14f ? Vector3.Normalize(wallNormals[index]) : Normals[index];

        // All walls take the livery region of the first chosen facet; the early return above
        // ensures that there is one.
        var view = Facets[chosen[0]].Region;
        foreach (var (from, to) in walls)
        {
            var (a, b) = (Corner(from), Corner(to));
            // The wall runs along the rim in the direction of the facet it replaces there, so its
            // winding fits the skin outside.
            Facets.Add(new Facet(a.Outer, b.Outer, a.Inner) { Material = wall, Region = view });
            Facets.Add(new Facet(b.Outer, b.Inner, a.Inner) { Material = wall, Region = view });
        }

        if (kind == StepKind.WallsOnly)
            return;

        // The walls were appended, so the indices in "chosen" still hold. Removal is only marked
        // here and done after the loop, as taking facets out would shift the later indices.
        foreach (int i in chosen)
        {
            var f = Facets[i];
            Facets[i] = kind == StepKind.Push ? f.With(Moved(f.A), Moved(f.B), Moved(f.C)) : f with { Panel = Panel.Removed };
        }

        if (kind == StepKind.Remove)
            Facets.RemoveAll(f => f.Panel == Panel.Removed);
    }

    /// <summary>Closes the body from below: every open edge near the given height is joined to the centre line.</summary>
    public void Floor(float below, string material, Func<Facet, bool> body)
    {
        // Only edges with both ends below the limit are counted, so higher openings such as
        // windows stay out of the floor.
        var edges = new Dictionary<long, int>();
        foreach (var f in Facets)
        {
            if (!body(f))
                continue;

            Low(f.A, f.B);
            Low(f.B, f.C);
            Low(f.C, f.A);
        }

        var copies = new Dictionary<int, (int Edge, int Centre)>();
        (int Edge, int Centre) Copy(int index)
        {
            if (!copies.TryGetValue(index, out var pair))
            {
                // Each rim point gets a copy at its place and one at X = 0 with the same height
                // and depth, both facing down, so the floor does not share the flank's normals.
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
                // The floor runs along the edge against the body's direction, from b to a, as a
                // neighbour in the same surface must.
                Facets.Add(new Facet(b.Edge, a.Edge, a.Centre) { Material = material });
                Facets.Add(new Facet(b.Edge, a.Centre, b.Centre) { Material = material });
            }
        }

        void Low(int from, int to)
        {
            if (Positions[from].Y < below && Positions[to].Y < below)
                Toggle(edges, from, to);
        }
    }

    private static void Toggle(Dictionary<long, int> edges, int from, int to)
    {
        long key = EdgeKey(from, to);
        // An edge from 3 to 7 adds 1 and one from 7 to 3 takes 1 away under the same key.
        edges[key] = edges.GetValueOrDefault(key) + (from < to ? 1 : -1);
    }
}
