using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Buildings;

/// <summary>Building parts shared by all kinds of houses.</summary>
internal static class Shell
{
    /// <summary>One storeyed wall; the tile of a facade is one bay wide and one storey high.</summary>
    public static void Wall(
        MeshBuilder mesh,
        string material,
        Vector2 left,
        Vector2 right,
        float low,
        float high,
        int storeys,
        float bay,
        int shift = 0
    )
    {
        var bays = MathF.Max(1, MathF.Round(Vector2.Distance(left, right) / bay));
        mesh.Quad(
            material,
            Up(left, low),
            Up(left, high),
            Up(right, high),
            Up(right, low),
            new Vector2(shift, shift),
            new Vector2(shift, shift + storeys),
            new Vector2(shift + bays, shift + storeys),
            new Vector2(shift + bays, shift)
        );
    }

    /// <summary>A wall without windows.</summary>
    public static void Blank(MeshBuilder mesh, string material, Vector2 left, Vector2 right, float low, float high) =>
        mesh.Quad(material, Up(left, low), Up(left, high), Up(right, high), Up(right, low));

    /// <summary>A moulding that runs along a wall and stands out from it.</summary>
    public static void Ledge(MeshBuilder mesh, string material, Vector2 left, Vector2 right, float low, float high, float depth)
    {
        var run = right - left;
        if (run.Length() < .3f)
            return;
        var frame = new Frame(Up(left, 0), Vector2.Normalize(new Vector2(-run.Y, run.X)));
        mesh.Box(material, frame, new Vector3(-depth * .4f, low, -depth), new Vector3(run.Length() + depth * .4f, high, .02f), bottom: true);
    }

    public static void FlatRoof(MeshBuilder mesh, Footprint f, float height, float parapet, string wall)
    {
        mesh.Quad("RoofGravel", Up(f.A, height), Up(f.D, height), Up(f.C, height), Up(f.B, height));
        var inner = f.Grow(-.3f);
        for (var i = 0; i < 4; i++)
        {
            Vector2 a = f[i],
                b = f[i + 1],
                ai = inner[i],
                bi = inner[i + 1];
            Blank(mesh, wall, a, b, height, height + parapet);
            mesh.Quad("Kerb", Up(a, height + parapet), Up(ai, height + parapet), Up(bi, height + parapet), Up(b, height + parapet));
            Blank(mesh, wall, bi, ai, height, height + parapet);
        }
    }

    /// <summary>Two slopes with the ridge along the street; neighbours of equal height join without a seam, round corners too.</summary>
    public static float GableRoof(
        MeshBuilder mesh,
        Footprint f,
        float eaves,
        float pitch,
        float overhang,
        Vector3 roofTint,
        string gable,
        Vector3 wallTint
    )
    {
        Vector2 left = (f.A + f.D) / 2,
            right = (f.B + f.C) / 2;
        var ridge = eaves + f.Depth / 2 * pitch;
        var drop = overhang * pitch;
        var (front, back) = (Vector2.Normalize((f.A + f.B) / 2 - f.Centre) * overhang, Vector2.Normalize((f.C + f.D) / 2 - f.Centre) * overhang);
        mesh.Tint = roofTint;
        mesh.Quad("RoofTiles", Up(f.A + front, eaves - drop), Up(left, ridge), Up(right, ridge), Up(f.B + front, eaves - drop));
        mesh.Quad("RoofTiles", Up(f.C + back, eaves - drop), Up(right, ridge), Up(left, ridge), Up(f.D + back, eaves - drop));
        mesh.Tint = wallTint;
        mesh.Triangle(gable, Up(f.D, eaves), Up(left, ridge - .03f), Up(f.A, eaves));
        mesh.Triangle(gable, Up(f.B, eaves), Up(right, ridge - .03f), Up(f.C, eaves));
        return ridge;
    }

    public static void HipRoof(MeshBuilder mesh, Footprint f, float eaves, float pitch, float overhang, Vector3 tint)
    {
        var g = f.Grow(overhang);
        var low = eaves - overhang * pitch;
        var along = Vector2.Normalize(((f.B + f.C) - (f.A + f.D)) / 2);
        float wide = f.Width,
            deep = f.Depth,
            ridge = eaves + MathF.Min(wide, deep) / 2 * pitch;
        Vector2 half = wide > deep ? along * (wide - deep) / 2 : Vector2.Normalize((f.C + f.D) / 2 - f.Centre) * (deep - wide) / 2;
        Vector2 p = f.Centre - half,
            q = f.Centre + half;
        mesh.Tint = tint;
        if (wide > deep)
        {
            mesh.Quad("RoofTiles", Up(g.A, low), Up(p, ridge), Up(q, ridge), Up(g.B, low));
            mesh.Triangle("RoofTiles", Up(g.B, low), Up(q, ridge), Up(g.C, low));
            mesh.Quad("RoofTiles", Up(g.C, low), Up(q, ridge), Up(p, ridge), Up(g.D, low));
            mesh.Triangle("RoofTiles", Up(g.D, low), Up(p, ridge), Up(g.A, low));
        }
        else
        {
            mesh.Triangle("RoofTiles", Up(g.A, low), Up(p, ridge), Up(g.B, low));
            mesh.Quad("RoofTiles", Up(g.B, low), Up(p, ridge), Up(q, ridge), Up(g.C, low));
            mesh.Triangle("RoofTiles", Up(g.C, low), Up(q, ridge), Up(g.D, low));
            mesh.Quad("RoofTiles", Up(g.D, low), Up(q, ridge), Up(p, ridge), Up(g.A, low));
        }
        mesh.Tint = Vector3.One;
        mesh.Quad("Plaster", Up(g.B, low), Up(g.C, low), Up(g.D, low), Up(g.A, low)); // soffit
    }
}
