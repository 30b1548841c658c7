using Movaria.Cars.Geometry;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>The glasses of a car's mirrors. Each has a material of its own, so that each can show its own picture.</summary>
public static class MirrorGlass
{
    public const string Centre = "MirrorCentre",
        Left = "MirrorLeft",
        Right = "MirrorRight";

    public static void Add(MeshData mesh, string glass, Matrix4x4 place, Vector2 size) =>
        Pane.Add(mesh, glass, place, size, Pane.Mirrored, radius: 0.22f * MathF.Min(size.X, size.Y));

    /// <summary>The left door mirror from the right one; its picture is not turned over with it.</summary>
    public static MeshData LeftFrom(MeshData right)
    {
        var left = right.Mirrored();
        if (left.SubMeshes.FindIndex(part => part.Material == Right) is >= 0 and var index)
        {
            var glass = left.SubMeshes[index] = left.SubMeshes[index] with { Material = Left };
            foreach (int vertex in glass.Indices.Distinct())
                left.Uvs[vertex] = left.Uvs[vertex] with { X = 1 - left.Uvs[vertex].X };
        }

        return left;
    }

    /// <summary>Where a glass is and how large; none on a car without it.</summary>
    public static (Vector3 Centre, Vector2 Size)? Find(CarModel car, string glass)
    {
        var points = car
            .Parts.SelectMany(part =>
                part.Mesh.SubMeshes.Where(sub => sub.Material == glass).SelectMany(sub => sub.Indices).Select(i => part.Mesh.Positions[i])
            )
            .ToList();
        if (points.Count == 0)
            return null;

        Vector3 low = points.Aggregate(Vector3.Min),
            high = points.Aggregate(Vector3.Max),
            span = high - low;
        return ((low + high) / 2, new Vector2(float.Hypot(span.X, span.Z), span.Y));
    }
}
