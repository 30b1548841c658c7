using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Body;

/// <summary>Turns panels of the half skin into render meshes, with the mirrored half and livery coordinates.</summary>
public static class SkinExport
{
    public static MeshData Mesh(Skin skin, LiveryMap livery, Func<Facet, bool> panel, bool right = true, bool left = true)
    {
        var mesh = new MeshData();
        var known = new Dictionary<(int, UvRegion), int>();
        foreach (bool mirrored in (ReadOnlySpan<bool>)[false, true])
        {
            if (mirrored ? !left : !right)
            {
                continue;
            }

            known.Clear();
            foreach (var facet in skin.Facets)
            {
                if (!panel(facet))
                {
                    continue;
                }

                var indices = mesh.Part(facet.Material).Indices;
                int a = Corner(facet.A),
                    b = Corner(facet.B),
                    c = Corner(facet.C);
                indices.Add(a);
                indices.Add(mirrored ? c : b);
                indices.Add(mirrored ? b : c);

                int Corner(int index)
                {
                    if (known.TryGetValue((index, facet.Region), out int vertex))
                    {
                        return vertex;
                    }

                    Vector3 p = skin.Positions[index],
                        n = skin.Normals[index];
                    if (mirrored)
                    {
                        (p.X, n.X) = (-p.X, -n.X);
                    }

                    return known[(index, facet.Region)] = mesh.AddVertex(p, n, livery.At(facet.Region, mirrored, p));
                }
            }
        }

        return mesh;
    }
}
