namespace Movaria.Physics.Meshes;

/// <summary>
/// Finds the edges a body can really catch on: convex ones and open borders. Contacts on all other edges must push
/// along the face, or a box sliding over flat ground trips over the seams between triangles.
/// </summary>
internal static class MeshEdges
{
    private const float FlatCosine = 0.9962f; // 5 degrees

    /// <returns>A mask for each triangle: bit 0 for the edge from corner 0 to 1, then 1 to 2, then 2 to 0.</returns>
    public static byte[] FindActive(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indices, Vector3[] normals)
    {
        var active = new byte[normals.Length];
        var firstSeen = new Dictionary<(Vector3, Vector3), int>(indices.Length);
        for (int t = 0; t < normals.Length; t++)
        {
            for (int edge = 0; edge < 3; edge++)
            {
                active[t] |= (byte)(1 << edge); // open until a neighbour shows up
                Vector3 from = vertices[indices[3 * t + edge]],
                    to = vertices[indices[3 * t + (edge + 1) % 3]];
                // Neighbours run along a shared edge in opposite directions.
                if (!firstSeen.Remove((to, from), out int other))
                {
                    firstSeen[(from, to)] = 3 * t + edge;
                    continue;
                }

                int neighbour = other / 3;
                Vector3 apex = vertices[indices[3 * neighbour + (other % 3 + 2) % 3]];
                bool convex = Vector3.Dot(normals[t], apex - from) < 0 && Vector3.Dot(normals[t], normals[neighbour]) < FlatCosine;
                if (convex)
                    continue;
                active[t] &= (byte)~(1 << edge);
                active[neighbour] &= (byte)~(1 << (other % 3));
            }
        }
        return active;
    }
}
