using Movaria.Rendering.Meshes;

namespace Movaria.City;

/// <summary>A square of the land outside the town, with the box around it.</summary>
public sealed record LandTile(PackedModel Surface, Vector3 Low, Vector3 High)
{
    /// <summary>A few large squares that stand in for it from afar; empty for what is far from all roads anyway.</summary>
    public PackedModel Coarse { get; init; } = PackedModel.Empty;

    /// <summary>Cuts land that was made as one mesh into squares, so that only those in view are drawn. What is larger than a square stays whole.</summary>
    internal static List<LandTile> Split(MeshData mesh, float size)
    {
        var tiles = new Dictionary<(int X, int Z), (MeshData Mesh, Dictionary<int, int> Vertices)>();
        foreach (var (material, indices) in mesh.SubMeshes)
            for (var i = 0; i < indices.Count; i += 3)
            {
                Vector3 a = mesh.Positions[indices[i]],
                    b = mesh.Positions[indices[i + 1]],
                    c = mesh.Positions[indices[i + 2]],
                    middle = (a + b + c) / (3 * size);
                var isLarge = Vector3.Distance(a, b) + Vector3.Distance(b, c) > 2 * size;
                var square = isLarge ? (int.MaxValue, 0) : ((int)MathF.Floor(middle.X), (int)MathF.Floor(middle.Z));
                if (!tiles.TryGetValue(square, out var tile))
                    tiles[square] = tile = (new MeshData(), []);
                for (var corner = i; corner < i + 3; corner++)
                    tile.Mesh.Part(material).Indices.Add(Copy(indices[corner], tile.Mesh, tile.Vertices));
            }
        return [.. tiles.Values.Select(tile => Of(tile.Mesh))];

        int Copy(int vertex, MeshData to, Dictionary<int, int> known)
        {
            if (known.TryGetValue(vertex, out var copy))
                return copy;
            copy = known[vertex] = to.AddVertex(mesh.Positions[vertex], mesh.Normals[vertex], mesh.Uvs[vertex]);
            if (mesh.Colors.Count > 0)
                to.Colors.Add(mesh.Colors[vertex]);
            return copy;
        }
    }

    internal static LandTile Of(MeshData mesh) =>
        new(new PackedModel(mesh), mesh.Positions.Aggregate(Vector3.Min), mesh.Positions.Aggregate(Vector3.Max));
}
