using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Geometry;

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
        {
            Cap(index[0], false);
        }

        if (capEnd)
        {
            Cap(index[^1], true);
        }

        return this;
    }

    private void Cap(int[] ring, bool reverse)
    {
        for (int i = 1; i + 1 < ring.Length; i++)
        {
            Triangle(ring[0], ring[reverse ? i + 1 : i], ring[reverse ? i : i + 1]);
        }
    }

    public void AddTo(MeshData mesh, string material, float creaseDegrees = 38f, bool inward = false)
    {
        var faceNormals = new Vector3[_faces.Count];
        var around = new List<int>[_points.Count];
        for (int i = 0; i < _faces.Count; i++)
        {
            var (a, b, c) = _faces[i];
            faceNormals[i] = Vector3.Cross(_points[b] - _points[a], _points[c] - _points[a]) * (inward ? -1f : 1f);
            (around[a] ??= []).Add(i);
            (around[b] ??= []).Add(i);
            (around[c] ??= []).Add(i);
        }

        float limit = MathF.Cos(creaseDegrees * MathF.PI / 180f);
        var known = new Dictionary<(int, int, int, int), int>();
        var indices = mesh.Part(material).Indices;
        int Corner(int point, int face)
        {
            var own = Vector3.Normalize(faceNormals[face]);
            var sum = Vector3.Zero;
            foreach (int other in around[point])
            {
                float length = faceNormals[other].Length();
                if (length > 1e-12f && Vector3.Dot(faceNormals[other] / length, own) >= limit)
                {
                    sum += faceNormals[other];
                }
            }

            var normal = sum.LengthSquared() > 0f ? Vector3.Normalize(sum) : Vector3.UnitY;
            var key = (point, (int)(normal.X * 500f), (int)(normal.Y * 500f), (int)(normal.Z * 500f));
            if (!known.TryGetValue(key, out int vertex))
            {
                known[key] = vertex = mesh.AddVertex(_points[point], normal);
            }

            return vertex;
        }

        for (int i = 0; i < _faces.Count; i++)
        {
            if (faceNormals[i].LengthSquared() < 1e-16f)
            {
                continue;
            }

            var (a, b, c) = _faces[i];
            indices.Add(Corner(a, i));
            indices.Add(Corner(inward ? c : b, i));
            indices.Add(Corner(inward ? b : c, i));
        }
    }
}
