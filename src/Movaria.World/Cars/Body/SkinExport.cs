/*
 * Walks the facets of a half skin for one side of the car, making each mesh vertex when a facet
 * first needs it, and mirrors X for the left side.
 */
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Body;

/// <summary>Turns the half skin into a mesh, with the mirrored half and livery coordinates.</summary>
public static class SkinExport
{
    /// <summary>
    /// Slots for each point in the table of known vertices; every UvRegion value must stay below
    /// it, or points would share slots.
    /// </summary>
    private const int Regions = 4;

    public static MeshData Mesh(Skin skin, LiveryMap livery)
    {
        var mesh = new MeshData();
        AddHalf(mesh, skin, livery, left: false);
        AddHalf(mesh, skin, livery, left: true);
        return mesh;
    }

    public static void AddHalf(MeshData mesh, Skin skin, LiveryMap livery, bool left)
    {
        // The mesh's vertex for each point in each region, counted from 1.
        var known = new int[skin.Positions.Count * Regions];
        var side = new Vector3(left ? -1f : 1f, 1f, 1f);
        mesh.Reserve(skin.Positions.Count * (left ? 1 : 2));
        SubMesh? part = null;
        foreach (var facet in skin.Facets)
        {
            if (part?.Material != facet.Material)
                part = mesh.Part(facet.Material);
            part.Indices.Add(Corner(facet.A, facet.Region));
            // Mirroring turns a triangle inside out, so the left half swaps B and C to face
            // outwards again.
            part.Indices.Add(Corner(left ? facet.C : facet.B, facet.Region));
            part.Indices.Add(Corner(left ? facet.B : facet.C, facet.Region));
        }

        int Corner(int point, UvRegion region)
        {
            // Point 5 in region 2 has slot 22. A point on the border of two regions becomes two
            // vertices, since its livery coordinates differ, while 0 means that none is made yet.
            ref int vertex = ref known[point * Regions + (int)region];
            if (vertex == 0)
            {
                var at = skin.Positions[point] * side;
                vertex = 1 + mesh.AddVertex(at, skin.Normals[point] * side, livery.At(region, left, at));
                if (skin.Border.Contains(point))
                    mesh.Kept.Add(vertex - 1);
            }

            return vertex - 1;
        }
    }
}
