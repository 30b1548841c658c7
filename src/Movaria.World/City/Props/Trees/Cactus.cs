/*
 * Builds the cactus at three levels of detail, from fine to coarse: Column lays out the stem and
 * the first few Arms as paths of points, and Limb turns each path into tubes closed by a dome.
 */
using Movaria.Rendering.Meshes;

namespace Movaria.City.Props.Trees;

/// <summary>A tall ribbed column with arms that bend upwards.</summary>
internal static class Cactus
{
    private static readonly (float Turn, float Foot, float Reach, float Top)[] Arms =
    [
        (.4f, 2.3f, .95f, 5f),
        (3.3f, 3f, .85f, 5.6f),
        (1.9f, 3.7f, .7f, 4.9f),
    ];

    public static MeshData[] Build() => [Column(11, 4, 3), Column(7, 2, 2), Column(4, 1, 2)];

    private static MeshData Column(int sides, int bends, int arms)
    {
        var m = new MeshBuilder();
        Limb(m, [new(0, -.3f, 0), new(0, 2.4f, 0), new(.05f, 6.6f, 0)], .25f, .33f, .26f, sides);
        foreach (var (turn, foot, reach, top) in Arms[..arms])
        {
            var (sin, cos) = MathF.SinCos(turn);
            List<Vector3> way = [new(0, foot, 0)];
            for (var i = 1; i <= bends; i++)
            {
                // A quarter circle from the stem to the upright: with 2 bends the first point is
                // .71 of reach out and .16 m up, the last at full reach and .55 m up.
                var (rise, run) = MathF.SinCos(i * MathF.PI / 2 / bends);
                way.Add(new Vector3(cos * reach * rise, foot + .55f * (1 - run), sin * reach * rise));
            }
            way.Add(new Vector3(cos * reach * 1.05f, top, sin * reach * 1.05f));
            Limb(m, way, .15f, .2f, .17f, sides);
        }
        return m.Mesh;
    }

    private static void Limb(MeshBuilder m, IReadOnlyList<Vector3> way, float foot, float middle, float top, int sides)
    {
        // Inner joints share the middle radius, so the uncapped tubes meet without a step.
        for (var i = 0; i + 1 < way.Count; i++)
            m.Tube("Cactus", way[i], way[i + 1], i == 0 ? foot : middle, i + 2 == way.Count ? top : middle, sides, cap: false);
        m.Dome("Cactus", way[^1], top, top * 1.3f, sides, Math.Max(1, sides / 4));
    }
}
