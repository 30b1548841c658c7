using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Geometry;

/// <summary>Flat faces that carry a picture: displays and mirrors. They face -Z.</summary>
public static class Pane
{
    /// <summary>The corners of a whole painted picture: left, top, right, bottom.</summary>
    public static readonly Vector4 Painted = new(0, 0, 1, 1);

    /// <summary>The same for a camera's picture, which has its rows from the bottom up, with left and right swapped.</summary>
    public static readonly Vector4 Mirrored = new(1, 1, 0, 0);

    public static MeshData Of(string material, Vector2 size, Vector4 corners, float radius = 0)
    {
        var mesh = new MeshData();
        Add(mesh, material, Matrix4x4.Identity, size, corners, radius);
        return mesh;
    }

    public static void Add(MeshData mesh, string material, Matrix4x4 place, Vector2 size, Vector4 corners, float radius = 0)
    {
        var normal = Vector3.Normalize(Vector3.TransformNormal(-Vector3.UnitZ, place));
        int first = mesh.Positions.Count,
            steps = radius > 0 ? 5 : 0;
        for (int corner = 0; corner < 4; corner++)
        {
            var centre = (size / 2 - new Vector2(radius)) * new Vector2(corner < 2 ? 1 : -1, corner is 0 or 3 ? 1 : -1);
            for (int step = 0; step <= steps; step++)
            {
                var (sin, cos) = MathF.SinCos((corner + step / MathF.Max(1, steps)) * MathF.PI / 2);
                var point = centre + new Vector2(sin, cos) * radius;
                var uv = new Vector2(
                    float.Lerp(corners.X, corners.Z, 0.5f + point.X / size.X),
                    float.Lerp(corners.Y, corners.W, 0.5f - point.Y / size.Y)
                );
                mesh.AddVertex(Vector3.Transform(new Vector3(point, 0), place), normal, uv);
            }
        }

        for (int i = first + 2; i < mesh.Positions.Count; i++)
            mesh.Part(material).Indices.AddRange([first, i - 1, i]);
    }
}
