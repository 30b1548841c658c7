namespace Movaria.Physics.Meshes;

/// <summary>What is worked out once from the triangles of a fixed mesh. It never changes, so worlds can share it.</summary>
internal sealed record MeshTree(Vector3[] Normals, byte[] ActiveEdges, TriangleBvh Bvh)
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
        return new MeshTree(normals, edges, bvh);
    }

    private static Vector3[] FaceNormals(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indices)
    {
        var normals = new Vector3[indices.Length / 3];
        for (int t = 0; t < normals.Length; t++)
        {
            Vector3 a = vertices[indices[3 * t]];
            Vector3 cross = Vector3.Cross(vertices[indices[3 * t + 1]] - a, vertices[indices[3 * t + 2]] - a);
            normals[t] = cross.LengthSquared() > 1e-14f ? Vector3.Normalize(cross) : Vector3.UnitY;
        }
        return normals;
    }
}
