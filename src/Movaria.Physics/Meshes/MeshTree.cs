namespace Movaria.Physics.Meshes;

/// <summary>What is worked out once from the triangles of a fixed mesh. It never changes, so worlds can share it.</summary>
/// <param name="ActiveEdges">For each triangle, see <see cref="MeshEdges"/>.</param>
internal sealed record MeshTree(byte[] ActiveEdges, TriangleBvh Bvh)
{
    public static MeshTree Of(StaticMeshDefinition mesh)
    {
        Vector3[] normals = FaceNormals(mesh.Vertices, mesh.Indices);
        byte[] edges = [];
        TriangleBvh bvh = null!;
        Parallel.Invoke(
            () => edges = MeshEdges.FindActive(mesh.Vertices, mesh.Indices, normals),
            () => bvh = new TriangleBvh(mesh.Vertices, mesh.Indices)
        );
        return new MeshTree(edges, bvh);
    }

    private static Vector3[] FaceNormals(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indices)
    {
        var normals = new Vector3[indices.Length / 3];
        for (int t = 0; t < normals.Length; t++)
            normals[t] = TriangleBvh.NormalOf(vertices[indices[3 * t]], vertices[indices[3 * t + 1]], vertices[indices[3 * t + 2]]);
        return normals;
    }
}
