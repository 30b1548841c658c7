using Movaria.Rendering.Meshes;

namespace Movaria.Modelling;

/// <summary>Collects raw faces and gives them normals at the end: smooth where faces meet gently, sharp at edges.</summary>
public sealed class Shape
{
    private readonly List<Vector3> _points = [];
    private readonly List<(int A, int B, int C)> _faces = [];

    public int Point(Vector3 position)
    {
        _points.Add(position);
        return _points.Count - 1;
    }

    public void Triangle(int a, int b, int c) => _faces.Add((a, b, c));

    public void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    /// <summary>
    /// Skins a sequence of equally long rings; a closed ring joins its last point to its first.
    /// The outside is where (path direction) x (ring direction) points.
    /// </summary>
    public Shape Loft(IReadOnlyList<Vector3[]> rings, bool closedRing = true, bool closedPath = false, bool capStart = false, bool capEnd = false)
    {
        var index = rings.Select(ring => ring.Select(Point).ToArray()).ToArray();
        int size = rings[0].Length;
        int steps = closedPath ? rings.Count : rings.Count - 1;
        for (int i = 0; i < steps; i++)
        {
            var (from, to) = (index[i], index[(i + 1) % rings.Count]);
            for (int j = 0; j < (closedRing ? size : size - 1); j++)
            {
                int k = (j + 1) % size;
                Quad(from[j], to[j], to[k], from[k]);
            }
        }

        if (capStart)
            Cap(index[0], false);

        if (capEnd)
            Cap(index[^1], true);

        return this;
    }

    private void Cap(int[] ring, bool reverse)
    {
        for (int i = 1; i + 1 < ring.Length; i++)
            Triangle(ring[0], ring[reverse ? i + 1 : i], ring[reverse ? i : i + 1]);
    }

    public void AddTo(MeshData mesh, string material, float creaseDegrees = 38f, bool inward = false)
    {
        // The corners around each point form a chain: the point names the first, and each corner the next.
        var normals = new Vector3[_faces.Count];
        int[] first = new int[_points.Count],
            next = new int[_faces.Count * 3],
            vertices = new int[_faces.Count * 3];
        Array.Fill(first, -1);
        Array.Fill(vertices, -1);
        foreach (var (face, (a, b, c)) in _faces.Index())
        {
            normals[face] = Vector3.Cross(_points[b] - _points[a], _points[c] - _points[a]) * (inward ? -1f : 1f);
            (next[face * 3], first[a]) = (first[a], face * 3);
            (next[face * 3 + 1], first[b]) = (first[b], face * 3 + 1);
            (next[face * 3 + 2], first[c]) = (first[c], face * 3 + 2);
        }

        float limit = MathF.Cos(float.DegreesToRadians(creaseDegrees));
        var indices = mesh.Part(material).Indices;
        foreach (var (face, (a, b, c)) in _faces.Index())
        {
            if (normals[face].LengthSquared() < 1e-16f)
                continue;
            int start = Vertex(a, face * 3),
                second = Vertex(b, face * 3 + 1),
                third = Vertex(c, face * 3 + 2);
            indices.AddRange(inward ? [start, third, second] : [start, second, third]);
        }

        int Vertex(int point, int corner)
        {
            var own = Vector3.Normalize(normals[corner / 3]);
            var sum = Vector3.Zero;
            for (int other = first[point]; other >= 0; other = next[other])
            {
                if (other == corner || Vector3.Dot(normals[other / 3], own) >= limit * normals[other / 3].Length())
                    sum += normals[other / 3];
            }

            var normal = sum == Vector3.Zero ? own : Vector3.Normalize(sum);
            for (int other = first[point]; other >= 0; other = next[other])
            {
                if (vertices[other] >= 0 && Vector3.Dot(mesh.Normals[vertices[other]], normal) > 0.9999f)
                    return vertices[other];
            }

            return vertices[corner] = mesh.AddVertex(_points[point], normal);
        }
    }
}
