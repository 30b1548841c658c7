using Movaria.Rendering.Meshes;

namespace Movaria.Modelling;

/// <summary>The few solids that small parts are made of.</summary>
public static class Solids
{
    /// <summary>A part of the car's right side together with its twin on the left.</summary>
    public static MeshData BothSides(this MeshData right)
    {
        var both = right.Mirrored();
        both.Append(right);
        return both;
    }

    /// <summary>A box with rounded edges, so that it catches light instead of looking like a block.</summary>
    public static void Box(MeshData mesh, string material, Matrix4x4 place, Vector3 size, float radius)
    {
        var half = size / 2f;
        radius = MathF.Min(radius, MathF.Min(half.X, MathF.Min(half.Y, half.Z)) * 0.98f);

        var indices = mesh.Part(material).Indices;
        bool mirrored = place.GetDeterminant() < 0f;
        // Edges of a few millimetres are left sharp: that takes a ninth of the triangles.
        int grid = radius > 0.0045f ? 4 : 2;
        radius = grid == 2 ? 0f : radius;
        var core = half - new Vector3(radius);
        for (int face = 0; face < 6; face++)
        {
            int axis = face / 2,
                u = (axis + 1) % 3,
                v = (axis + 2) % 3;
            float sign = face % 2 == 0 ? 1f : -1f;
            int first = mesh.Positions.Count;
            for (int j = 0; j < grid; j++)
            {
                for (int i = 0; i < grid; i++)
                {
                    var corner = Vector3.Zero;
                    corner[axis] = sign;
                    corner[u] = Lean(i);
                    corner[v] = Lean(j);
                    var normal = Vector3.Normalize(corner);
                    var anchor = new Vector3();
                    anchor[axis] = sign * core[axis];
                    anchor[u] = (i < grid / 2 ? -1f : 1f) * core[u];
                    anchor[v] = (j < grid / 2 ? -1f : 1f) * core[v];
                    mesh.AddVertex(Vector3.Transform(anchor + normal * radius, place), Vector3.Normalize(Vector3.TransformNormal(normal, place)));
                }
            }

            for (int j = 0; j < grid - 1; j++)
            {
                for (int i = 0; i < grid - 1; i++)
                {
                    int a = first + j * grid + i,
                        b = a + 1,
                        c = a + grid + 1,
                        d = a + grid;
                    bool flip = sign < 0f ^ mirrored;
                    indices.AddRange(flip ? [a, c, b, a, d, c] : [a, b, c, a, c, d]);
                }
            }
        }

        float Lean(int step) =>
            grid == 2
                ? 0f
                : step switch
                {
                    0 => -1f,
                    3 => 1f,
                    _ => 0f,
                };
    }

    public static void Box(MeshData mesh, string material, Vector3 centre, Vector3 size, float radius) =>
        Box(mesh, material, Matrix4x4.CreateTranslation(centre), size, radius);

    /// <summary>
    /// Turns a profile of (position along the axis, radius) around the X axis. Its outside faces +X where the
    /// profile runs outwards, and away from the axis where it runs towards -X.
    /// </summary>
    public static void Lathe(MeshData mesh, string material, Matrix4x4 place, IReadOnlyList<Vector2> profile, int segments, float crease = 38f)
    {
        var rings = new Vector3[profile.Count][];
        for (int i = 0; i < profile.Count; i++)
            rings[i] = Ring(profile[i].X, profile[i].Y, segments);

        var part = new MeshData();
        new Shape().Loft(rings).AddTo(part, material, crease);
        mesh.Append(part, place);
    }

    /// <summary>A button with a soft edge that stands out of its place towards -Z.</summary>
    public static void Knob(MeshData mesh, string material, Matrix4x4 place, float radius, float height) =>
        Lathe(
            mesh,
            material,
            Matrix4x4.CreateRotationY(MathF.PI / 2f) * place,
            [new(height, 0f), new(height, radius * 0.75f), new(height * 0.7f, radius), new(0f, radius)],
            16,
            60f
        );

    private static Vector3[] Ring(float x, float radius, int segments)
    {
        var ring = new Vector3[segments];
        for (int i = 0; i < segments; i++)
        {
            float a = i * MathF.Tau / segments;
            ring[i] = new Vector3(x, MathF.Cos(a) * radius, MathF.Sin(a) * radius);
        }

        return ring;
    }

    /// <summary>A round or flattened tube along a path.</summary>
    public static void Tube(
        MeshData mesh,
        string material,
        IReadOnlyList<Vector3> path,
        float width,
        float height,
        int sides = 8,
        bool closed = false
    )
    {
        var rings = new List<Vector3[]>();
        for (int i = 0; i < path.Count; i++)
        {
            var before = path[closed ? (i + path.Count - 1) % path.Count : Math.Max(i - 1, 0)];
            var after = path[closed ? (i + 1) % path.Count : Math.Min(i + 1, path.Count - 1)];
            var along = Vector3.Normalize(after - before);
            var helper = MathF.Abs(along.Y) > 0.95f ? Vector3.UnitZ : Vector3.UnitY;
            var side = Vector3.Normalize(Vector3.Cross(helper, along));
            var up = Vector3.Cross(along, side);
            var ring = new Vector3[sides];
            for (int k = 0; k < sides; k++)
            {
                float a = -k * MathF.Tau / sides;
                ring[k] = path[i] + side * (MathF.Cos(a) * width / 2f) + up * (MathF.Sin(a) * height / 2f);
            }

            rings.Add(ring);
        }

        new Shape().Loft(rings, closedPath: closed, capStart: !closed, capEnd: !closed).AddTo(mesh, material, 60f);
    }

    /// <summary>A flat plate across the car: a convex outline of (z, y) points, starting with its upper edge from front to back.</summary>
    public static void Plate(MeshData mesh, string material, float x, float thickness, IReadOnlyList<Vector2> outline)
    {
        Vector3[] Ring(float at) => [.. outline.Select(p => new Vector3(at, p.Y, p.X))];
        new Shape().Loft([Ring(x - thickness / 2f), Ring(x + thickness / 2f)], capStart: true, capEnd: true).AddTo(mesh, material, 30f);
    }
}
