using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Body;

// Lines drawn onto the skin.
public sealed partial class Skin
{
    /// <summary>
    /// Lays a clear tape over the paint along field = 0. Its coordinate says how far a point is from that curve, and the
    /// shader draws the line from it: as triangles a shut line is thinner than a pixel and falls apart into dashes.
    /// </summary>
    /// <param name="where">The line ends where this does not hold.</param>
    public void AddShutLine(MeshData mesh, Func<Vector3, float> field, Func<Vector3, bool> where)
    {
        const float HalfTape = 0.014f,
            Lift = 0.0015f;
        var values = Measure(field);
        var places = new Dictionary<long, int>();
        var points = new List<(Vector3 At, Vector3 Normal, Vector3 Along)>();
        var pieces = new List<(int From, int To)>();
        foreach (var facet in Facets)
        {
            var (a, b, c) = (values[facet.A] < 0f, values[facet.B] < 0f, values[facet.C] < 0f);
            if (a == b && b == c || !facet.IsPaint)
                continue;

            // One corner lies alone on its side. The inside is kept to the same hand, so all pieces run the same way.
            var (alone, next, last) =
                b == c ? (facet.A, facet.B, facet.C)
                : a == c ? (facet.B, facet.C, facet.A)
                : (facet.C, facet.A, facet.B);
            var (from, to) = values[alone] < 0f ? (PointOn(alone, next), PointOn(alone, last)) : (PointOn(alone, last), PointOn(alone, next));
            if (!where((points[from].At + points[to].At) / 2f))
                continue;

            pieces.Add((from, to));
        }

        pieces = [.. LinesOf(pieces).SelectMany(line => WithoutDetours(line, point => points[point].At)).Where(piece => piece.From != piece.To)];
        foreach (var (from, to) in pieces)
        {
            var along = points[to].At - points[from].At;
            points[from] = points[from] with { Along = points[from].Along + along };
            points[to] = points[to] with { Along = points[to].Along + along };
        }

        var corners = new Dictionary<int, int>();
        foreach (var (from, to) in pieces)
        {
            int start = Corners(from),
                end = Corners(to);
            mesh.Part("ShutLine").Indices.AddRange([start, end, end + 1, start, end + 1, start + 1]);
        }

        int PointOn(int one, int other)
        {
            if (places.TryAdd(EdgeKey(one, other), points.Count))
            {
                var at = Crossing(field, Positions[one], Positions[other], values[one], values[other]);
                points.Add((at, Vector3.Normalize(Normals[one] + Normals[other]), default));
            }

            return places[EdgeKey(one, other)];
        }

        int Corners(int point)
        {
            if (corners.TryAdd(point, mesh.Positions.Count))
            {
                var (at, normal, along) = points[point];
                var across = Vector3.Normalize(Vector3.Cross(normal, along));
                foreach (float aside in (ReadOnlySpan<float>)[-HalfTape, HalfTape])
                    mesh.AddVertex(at + normal * Lift + across * aside, normal, new Vector2(aside, 0f));
            }

            return corners[point];
        }
    }

    /// <summary>Strings the pieces of curves together. A ring ends with the point it begins with.</summary>
    private static IEnumerable<List<int>> LinesOf(List<(int From, int To)> pieces)
    {
        var next = new Dictionary<int, int>();
        foreach (var (from, to) in pieces)
            next.TryAdd(from, to);
        HashSet<int> reached = [.. next.Values];
        // Once all that have a beginning are gone, only rings are left.
        foreach (int start in (int[])[.. next.Keys.Where(point => !reached.Contains(point)), .. next.Keys])
        {
            List<int> line = [start];
            while (next.Remove(line[^1], out int to))
                line.Add(to);
            if (line.Count > 1)
                yield return line;
        }
    }

    /// <summary>
    /// Where narrow triangles lie along a curve, their crossings run some centimetres ahead, back and ahead again. Drawn
    /// three times, the line would be darker there.
    /// </summary>
    private static IEnumerable<(int From, int To)> WithoutDetours(List<int> line, Func<int, Vector3> at)
    {
        const float Shortest = 0.006f,
            CosOfSharpest = -0.5f;
        List<int> kept = [];
        foreach (int point in line)
        {
            while (kept.Count > 1 && Vector3.Dot(Towards(kept[^2], kept[^1]), Towards(kept[^1], point)) < CosOfSharpest)
                kept.RemoveAt(kept.Count - 1);
            if (kept.Count == 0 || Vector3.Distance(at(kept[^1]), at(point)) > Shortest)
                kept.Add(point);
        }

        kept[^1] = line[^1];
        return kept.Zip(kept.Skip(1));

        Vector3 Towards(int from, int to) => Vector3.Normalize(at(to) - at(from));
    }
}
