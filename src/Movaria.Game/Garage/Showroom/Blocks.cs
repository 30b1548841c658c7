using Movaria.Rendering.Meshes;

namespace Movaria.Game.Garage.Showroom;

/// <summary>The plain solids a hall is built of; texture coordinates are metres.</summary>
internal static class Blocks
{
    public static void Box(MeshData mesh, string material, Vector3 low, Vector3 high)
    {
        for (var axis = 0; axis < 3; axis++)
        {
            foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            {
                int u = (axis + 1) % 3,
                    v = (axis + 2) % 3;
                var corner = new Vector3();
                corner[axis] = side < 0 ? low[axis] : high[axis];
                Vector3 Corner(bool farU, bool farV)
                {
                    var p = corner;
                    p[u] = farU ? high[u] : low[u];
                    p[v] = farV ? high[v] : low[v];
                    return p;
                }

                var normal = new Vector3();
                normal[axis] = side;
                Quad(mesh, material, Corner(false, false), Corner(true, false), Corner(true, true), Corner(false, true), normal);
            }
        }
    }

    /// <summary>A flat four-cornered face; it faces along the normal whatever the order of its corners.</summary>
    public static void Quad(MeshData mesh, string material, Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 normal)
    {
        var first = mesh.Positions.Count;
        Vector3[] corners = Vector3.Dot(Vector3.Cross(b - a, c - a), normal) > 0 ? [a, b, c, d] : [a, d, c, b];
        foreach (var p in corners)
        {
            mesh.Positions.Add(p);
            mesh.Normals.Add(normal);
            mesh.Uvs.Add(
                MathF.Abs(normal.Y) > .7f ? new(p.X, p.Z)
                : MathF.Abs(normal.X) > .7f ? new(p.Z, -p.Y)
                : new(p.X, -p.Y)
            );
        }

        mesh.Part(material).Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    /// <summary>A flat ring on the floor; an inner radius of 0 makes a disc.</summary>
    public static void Ring(MeshData mesh, string material, float inner, float outer, float height, int segments = 96)
    {
        for (var i = 0; i < segments; i++)
        {
            Vector3 At(int k, float radius) =>
                new(MathF.Cos(k * MathF.Tau / segments) * radius, height, MathF.Sin(k * MathF.Tau / segments) * radius);
            Quad(mesh, material, At(i, inner), At(i, outer), At(i + 1, outer), At(i + 1, inner), Vector3.UnitY);
        }
    }

    /// <summary>The floor around a round opening.</summary>
    public static void FloorAround(MeshData mesh, string material, Vector3 low, Vector3 high, float radius, int segments = 96)
    {
        for (var i = 0; i < segments; i++)
        {
            Vector3 Inner(int k) => new(MathF.Cos(k * MathF.Tau / segments) * radius, 0, MathF.Sin(k * MathF.Tau / segments) * radius);
            Vector3 Outer(int k)
            {
                // Segments are a multiple of eight, so no triangle crosses a corner by much; the wall hides the rest.
                float x = MathF.Cos(k * MathF.Tau / segments),
                    z = MathF.Sin(k * MathF.Tau / segments);
                var reach =
                    MathF.Min((x > 0 ? high.X : -low.X) / MathF.Max(MathF.Abs(x), 1e-4f), (z > 0 ? high.Z : -low.Z) / MathF.Max(MathF.Abs(z), 1e-4f))
                    * 1.08f;
                return new(x * reach, 0, z * reach);
            }

            Quad(mesh, material, Inner(i), Outer(i), Outer(i + 1), Inner(i + 1), Vector3.UnitY);
        }
    }
}
