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
            var along = points[to].At - points[from].At;
            points[from] = points[from] with { Along = points[from].Along + along };
            points[to] = points[to] with { Along = points[to].Along + along };
        }

        var corners = new Dictionary<int, int>();
        foreach (var (from, to) in pieces.Where(piece => points[piece.From].Along != default && points[piece.To].Along != default))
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
}
