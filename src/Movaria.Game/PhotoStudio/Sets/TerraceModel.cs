/*
 * Builds the terrace's two floors, its fixtures as one mesh, and the far shore. Make gives the
 * same floor patch two materials, one wet and one dry, then puts the terrace first among the
 * pieces and the far shore after it, an order TerraceSet relies on. The terrace's parts are placed
 * in the axes of Site, which turns them by ToTown; heights count from the floor at 0.
 */
using Movaria.City.Landscape;
using Movaria.City.Props;
using Movaria.Modelling;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;

namespace Movaria.Game.PhotoStudio.Sets;

/// <summary>A paved terrace above the water: a glass balustrade towards the town, palms at its ends, a lit pavilion behind the camera.</summary>
internal static class TerraceModel
{
    /// <summary>Degrees round the car from its front: the town is what the camera sees behind it at first.</summary>
    public const float ToTown = 218;

    /// <summary>
    /// In the axes of Site: the floor runs from -17 to 17 across and from -15 to 7.2 towards the
    /// water, which lies 1.4 below it.
    /// </summary>
    private const float HalfWidth = 17,
        Edge = 7.2f,
        Back = -15,
        Water = -1.4f;

    // X to the right and Z ahead, for who looks over the water.
    private static readonly Frame Site = new(
        Vector3.Zero,
        new Vector2(MathF.Sin(float.DegreesToRadians(ToTown)), MathF.Cos(float.DegreesToRadians(ToTown)))
    );

    /// <summary>Under the benches.</summary>
    public static IEnumerable<Vector3> Lamps => new[] { -13.5f, -10.5f, 10.5f, 13.5f }.Select(x => Site.At(x, 0.3f, Edge - 2.4f));

    /// <summary>Can be made on any thread.</summary>
    public static StudioModel Make() => StudioModel.Make(Floor, "TerraceWet", "TerraceDry", [new PackedModel(Terrace()), .. FarShore.Make(Water)]);

    private static MeshData Floor(string material)
    {
        var mesh = new MeshBuilder();
        mesh.Patch(material, Site, -HalfWidth, HalfWidth, Back, Edge, 0);
        return mesh.Mesh;
    }

    private static MeshData Terrace()
    {
        var mesh = new MeshBuilder();
        // The quay below, and a border that hides where the slabs end.
        mesh.Box("TerraceStone", Site, new(-HalfWidth - 0.6f, -4, Edge), new(HalfWidth + 0.6f, 0.12f, Edge + 0.6f));
        // The stone goes down to -4, well below Water at -1.4, so its lower end stays hidden.
        mesh.Box("TerraceStone", Site, new(-HalfWidth - 0.6f, -4, Back), new(-HalfWidth, 0.12f, Edge));
        mesh.Box("TerraceStone", Site, new(HalfWidth, -4, Back), new(HalfWidth + 0.6f, 0.12f, Edge));
        mesh.Box("TerraceLight", Site, new(-HalfWidth, 0.02f, Edge - 0.03f), new(HalfWidth, 0.05f, Edge));
        Balustrade(mesh);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            Planter(mesh, side * 14.2f, Edge - 1.4f);
            Planter(mesh, side * 15.6f, -2);
            Planter(mesh, side * 15.6f, -13);
            Bench(mesh, side * 12);
        }

        Pavilion(mesh);
        return mesh.Mesh;
    }

    private static void Balustrade(MeshBuilder mesh)
    {
        // 34 across makes 16 bays of 2.125, with posts from -17 to 14.875. The 0.1 in the loop's
        // limit keeps a sum that falls just short of 17 from adding a post and a pane beyond the
        // end.
        const float Bay = 2.125f,
            Top = 1.05f;
        for (float x = -HalfWidth; x < HalfWidth - 0.1f; x += Bay)
        {
            mesh.Box("TerraceMetal", Site, new(x - 0.025f, 0.12f, Edge + 0.2f), new(x + 0.025f, Top, Edge + 0.28f));
            mesh.Quad(
                "StreetGlass",
                Site.At(x + 0.05f, 0.2f, Edge + 0.24f),
                Site.At(x + 0.05f, Top - 0.05f, Edge + 0.24f),
                Site.At(x + Bay - 0.05f, Top - 0.05f, Edge + 0.24f),
                Site.At(x + Bay - 0.05f, 0.2f, Edge + 0.24f)
            );
        }

        mesh.Tube("TerraceMetal", Site.At(-HalfWidth, Top, Edge + 0.24f), Site.At(HalfWidth, Top, Edge + 0.24f), 0.03f, 0.03f, 8);
    }

    private static void Planter(MeshBuilder mesh, float x, float z)
    {
        mesh.Box("TerraceStone", Site, new(x - 0.9f, 0, z - 0.9f), new(x + 0.9f, 0.62f, z + 0.9f));
        // 0.02 wider than the stone on each side, so that the band shows instead of lying inside
        // it.
        mesh.Box("TerraceLight", Site, new(x - 0.92f, 0.02f, z - 0.92f), new(x + 0.92f, 0.045f, z + 0.92f));
        mesh.Box("Hedge", Site, new(x - 0.78f, 0.5f, z - 0.78f), new(x + 0.78f, 0.92f, z + 0.78f));
        // Scaled and turned about its own foot first, then moved; the other way round it would
        // swing away from the planter. The angle, in radians, comes from the place, so the palms
        // are turned differently.
        mesh.Mesh.Append(
            PropModels.Tree((int)TreeKind.Palm)[0],
            Matrix4x4.CreateScale(0.8f) * Matrix4x4.CreateRotationY(x * 2.1f + z) * Matrix4x4.CreateTranslation(Site.At(x, 0.5f, z))
        );
    }

    private static void Bench(MeshBuilder mesh, float x)
    {
        // The same line as in Lamps, whose lights at 0.3 are lower than the seat at 0.38. With the
        // bench at 12 they stand at 10.5 and 13.5, just outside the base that ends at 10.7 and
        // 13.3; move both together.
        const float Z = Edge - 2.4f;
        mesh.Box("TerraceStone", Site, new(x - 1.3f, 0, Z - 0.16f), new(x + 1.3f, 0.36f, Z + 0.16f));
        mesh.Box("TerraceWood", Site, new(x - 1.5f, 0.38f, Z - 0.27f), new(x + 1.5f, 0.45f, Z + 0.27f));
    }

    /// <summary>Its warm rooms are seen when the camera goes round, and light what stands before them.</summary>
    private static void Pavilion(MeshBuilder mesh)
    {
        const float Front = Back + 2,
            Top = 3.3f;
        mesh.Box("TerraceStone", Site, new(-12, 0, Back - 5), new(12, 0.04f, Front));
        mesh.Box("TerraceRoom", Site, new(-11, 0.1f, Back - 4.4f), new(11, Top, Back - 4.2f));
        mesh.Box("TerraceStone", Site, new(-13, Top, Back - 5), new(13, Top + 0.34f, Front + 1.4f), bottom: true);
        mesh.Box("TerraceWood", Site, new(-12.8f, Top - 0.04f, Back - 4.8f), new(12.8f, Top, Front + 1.2f), bottom: true);
        // Its top reaches into the wood and its underside hangs 0.02 below it, so the strip shows
        // from beneath.
        mesh.Box("TerraceLight", Site, new(-12.4f, Top - 0.06f, Front + 0.9f), new(12.4f, Top - 0.03f, Front + 0.96f), bottom: true);
        // Nine posts from -11 to 11 hold eight panes; the limit of 11.1 leaves room for rounding
        // at the last post, after which no pane follows.
        for (float x = -11; x <= 11.1f; x += 2.75f)
        {
            mesh.Box("TerraceMetal", Site, new(x - 0.04f, 0, Back - 0.06f), new(x + 0.04f, Top, Back + 0.06f));
            if (x < 11)
                mesh.Quad(
                    "StreetGlass",
                    Site.At(x + 0.05f, 0.05f, Back),
                    Site.At(x + 0.05f, Top, Back),
                    Site.At(x + 2.7f, Top, Back),
                    Site.At(x + 2.7f, 0.05f, Back)
                );
        }
    }
}
