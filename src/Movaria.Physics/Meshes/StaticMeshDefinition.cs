namespace Movaria.Physics.Meshes;

/// <summary>Triangles in world space, clockwise seen from the side that carries.</summary>
public sealed record StaticMeshDefinition
{
    public required Vector3[] Vertices { get; init; }
    public required int[] Indices { get; init; }

    /// <summary>A surface number for each triangle (asphalt, gravel, kerb...), handed back by casts.</summary>
    public byte[]? Surfaces { get; init; }

    /// <summary>For each triangle the number of the thing that it belongs to, such as a house, handed back by casts; 0 for none.</summary>
    public ushort[]? Parts { get; init; }

    public int Layer { get; init; }
    public float Friction { get; init; } = 0.6f;
    public object? Owner { get; init; }

    internal MeshTree? Tree { get; private init; }

    /// <summary>In no particular order.</summary>
    public IEnumerable<(Vector3 A, Vector3 B, Vector3 C)> Triangles =>
        Tree?.Bvh.Triangles ?? Indices.Chunk(3).Select(corner => (Vertices[corner[0]], Vertices[corner[1]], Vertices[corner[2]]));

    /// <summary>
    /// The same mesh with its search tree built, so that adding it costs nothing. Call it on a worker. The tree has triangles of its own,
    /// so vertices and indices are gone afterwards.
    /// </summary>
    public StaticMeshDefinition Prepared() => this with { Tree = MeshTree.Of(this), Vertices = [], Indices = [] };

    /// <summary>
    /// Ground from a grid of heights, [z, x], with its first corner at <paramref name="origin"/>: for trying out a car without a
    /// city, whose ground comes from its own meshes.
    /// </summary>
    public static StaticMeshDefinition FromHeights(float[,] heights, float spacing, Vector3 origin)
    {
        int rows = heights.GetLength(0),
            columns = heights.GetLength(1);
        var vertices = new Vector3[rows * columns];
        for (int z = 0; z < rows; z++)
        for (int x = 0; x < columns; x++)
            vertices[z * columns + x] = origin + new Vector3(x * spacing, heights[z, x], z * spacing);

        var indices = new int[(rows - 1) * (columns - 1) * 6];
        int next = 0;
        for (int z = 0; z < rows - 1; z++)
        {
            for (int x = 0; x < columns - 1; x++)
            {
                int near = z * columns + x,
                    far = near + columns;
                foreach (int index in (ReadOnlySpan<int>)[near, far, near + 1, near + 1, far, far + 1])
                    indices[next++] = index;
            }
        }
        return new StaticMeshDefinition { Vertices = vertices, Indices = indices };
    }
}
