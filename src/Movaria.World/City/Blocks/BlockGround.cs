/*
 * Lays the surface of a block: one flat material at kerb height, or for water a sunken sheet with
 * quay walls and railings round it. Build chooses between the two by land use. Both go through
 * Fill, which triangulates the outline and, on blocks that aren't level, cuts the faces down to a
 * largest edge. Quay relies on the outline running anticlockwise, so that the water lies to the
 * left of each edge, as QuayWall expects.
 */
using Movaria.City.Surfaces;
using Movaria.Roads.Description;

namespace Movaria.City.Blocks;

/// <summary>What lies between the streets before anything is built on it.</summary>
internal static class BlockGround
{
    public const float WaterLevel = -2.2f;

    /// <summary>Longest edge of a face where the ground isn't level.</summary>
    private const float LargestOnSlope = 12;

    public static void Build(MeshBuilder mesh, Block block)
    {
        if (block.Use == LandUse.Water)
        {
            Quay(mesh, block);
            return;
        }
        var material = block.Use switch
        {
            LandUse.OldTown or LandUse.Plaza => "Cobble",
            LandUse.Business or LandUse.Hall => "Forecourt",
            LandUse.Industrial or LandUse.Harbour => "Yard",
            LandUse.Midtown => "AsphaltOld",
            _ => "Lawn",
        };
        // Fill puts each point at the same height even on a slope; only the size of the faces
        // differs.
        Fill(mesh, material, block.Outline, StreetSurface.KerbHeight, block.IsLevel ? float.MaxValue : LargestOnSlope);
    }

    /// <summary>Faces the water, which lies to the left of the way from a to b.</summary>
    public static void QuayWall(MeshBuilder mesh, Vector3 a, Vector3 b)
    {
        // Heights are relative to a and b. The stone starts half a metre under the water, at -2.7,
        // so no gap opens at the waterline.
        Vector3 top = new(0, StreetSurface.KerbHeight + .25f, 0),
            foot = new(0, WaterLevel - .5f, 0);
        // The left of the way from a to b. The two points must differ, or there is no direction to
        // normalise.
        var outwards = Vector3.Normalize(new Vector3(-(b - a).Z, 0, (b - a).X));
        Vector3 lip = outwards * .12f,
            wide = outwards * -.35f,
            under = new(0, -.2f, 0);
        mesh.Quad("Stone", b + foot, b + under, a + under, a + foot);
        mesh.Quad("Kerb", b + lip + under, b + lip + top, a + lip + top, a + lip + under);
        mesh.Quad("Kerb", a + wide + top, a + lip + top, b + lip + top, b + wide + top);
        mesh.Quad("Kerb", a + wide, a + wide + top, b + wide + top, b + wide);
    }

    /// <summary>
    /// Splits a face at its longest edge until no edge exceeds the limit: with 12, an edge of 30
    /// becomes 15 and then 7.5. The default limit never splits.
    /// </summary>
    private static void Fill(MeshBuilder mesh, string material, IReadOnlyList<Vector2> outline, float height, float largest = float.MaxValue)
    {
        var triangles = Polygon.Triangulate(outline);
        Vector3 At(int i) => new(outline[i].X, height, outline[i].Y);
        for (var i = 0; i < triangles.Count; i += 3)
            Cut(At(triangles[i]), At(triangles[i + 1]), At(triangles[i + 2]));

        // Neighbours halve the edge between them at the same place, so there are no gaps.
        void Cut(Vector3 a, Vector3 b, Vector3 c)
        {
            float ab = Vector3.Distance(a, b),
                bc = Vector3.Distance(b, c),
                ca = Vector3.Distance(c, a);
            if (MathF.Max(ab, MathF.Max(bc, ca)) <= largest)
                mesh.Triangle(material, a, b, c);
            else if (ab >= bc && ab >= ca)
                Halve(a, b, c);
            else if (bc >= ca)
                Halve(b, c, a);
            else
                Halve(c, a, b);
        }

        // Both halves keep the order of the corners, and Cut passes them only in rotation, so the
        // pieces face the same way as the whole.
        void Halve(Vector3 from, Vector3 to, Vector3 opposite)
        {
            var middle = (from + to) / 2;
            Cut(from, middle, opposite);
            Cut(middle, to, opposite);
        }
    }

    private static void Quay(MeshBuilder mesh, Block block)
    {
        Fill(mesh, "Water", block.Outline, WaterLevel);
        // Collects the points of one unbroken stretch of quay, so that it gets a single railing.
        var railing = new List<Vector3>();
        for (var i = 0; i < block.Outline.Count; i++)
        {
            Vector2 p = block.Outline[i],
                q = block.Outline[(i + 1) % block.Outline.Count];
            Vector3 a = new(p.X, 0, p.Y),
                b = new(q.X, 0, q.Y);
            // No wall or railing stands where a bridge passes. With flags no, no, yes, no, the
            // railings are p0-p1-p2 and p3-p0; a stretch that runs past point 0 comes out as two
            // that meet there.
            if (block.OnBridge[i])
            {
                Flush();
                continue;
            }
            QuayWall(mesh, a, b);
            if (railing.Count == 0)
                railing.Add(a);
            railing.Add(b);
        }
        Flush();

        void Flush()
        {
            if (railing.Count > 1)
                StreetSurface.QuayRail(mesh, railing, .3f, 1.15f);
            railing.Clear();
        }
    }
}
