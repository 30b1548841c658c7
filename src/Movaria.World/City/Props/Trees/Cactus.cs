using Movaria.Rendering.Meshes;

namespace Movaria.City.Props.Trees;

/// <summary>A tall column with two arms.</summary>
internal static class Cactus
{
    public static MeshData[] Build() => [Column(12), Column(7), Column(4)];

    private static MeshData Column(int sides)
    {
        var m = new MeshBuilder { Tint = new Vector3(.42f, .62f, .36f) };
        m.Tube("Hedge", Vector3.Zero, new Vector3(0, 5.4f, 0), .27f, .24f, sides);
        foreach (var (side, low, high) in new[] { (-1, 1.9f, 4.1f), (1, 2.6f, 4.6f) })
        {
            m.Tube("Hedge", new Vector3(0, low, 0), new Vector3(side * .85f, low + .15f, .1f), .16f, .17f, sides);
            m.Tube("Hedge", new Vector3(side * .85f, low, .1f), new Vector3(side * .85f, high, .1f), .17f, .15f, sides);
        }
        return m.Mesh;
    }
}
