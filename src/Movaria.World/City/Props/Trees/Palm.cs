/*
 * Builds the palm's mesh three times, from 17 leaves in four pieces down to 8 flat ones. Level
 * sets four tubes along the curve of TrunkAt, then hangs the leaves on Top, where that curve ends.
 * Its dice start from the same seed for each level, which keeps the shapes alike when the detail
 * changes.
 */
using Movaria.Rendering.Meshes;

namespace Movaria.City.Props.Trees;

/// <summary>A bare, bent trunk under a head of long leaves.</summary>
internal static class Palm
{
    private static readonly Vector3 Top = new(.7f, 9.2f, .3f);

    public static MeshData[] Build() => [Level(17, 4), Level(12, 2), Level(8, 1)];

    private static MeshData Level(int leaves, int bends)
    {
        var m = new MeshBuilder();
        var dice = new Dice(133);
        var along = 0f;
        for (var i = 0; i < 4; i++)
        {
            var (foot, top) = (TrunkAt(i / 4f), TrunkAt((i + 1) / 4f));
            m.Tube("TreeBark", foot, top, i == 0 ? .26f : .17f, .17f - i * .01f, leaves > 12 ? 8 : 5, cap: false, along);
            along += Vector3.Distance(foot, top);
        }
        for (var i = 0; i < leaves; i++)
        {
            // The golden angle, about 137.5 degrees, spreads any number of leaves evenly around
            // the trunk.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            Vector3 outwards = new(cos, 0, sin),
                side = new Vector3(-sin, 0, cos) * .62f;
            float rise = 1.15f - 1.5f * i / leaves + dice.Between(-.1f, .1f),
                length = dice.Between(2.9f, 3.6f);
            m.Tint = new Vector3(.95f, 1, .8f) * (i > leaves * .8f ? .62f : dice.Between(.8f, 1));
            // Must be read before the leaf adds its vertices: the indices below count from here,
            // two vertices to each cross-section.
            var first = m.Mesh.Positions.Count;
            for (var k = 0; k <= bends; k++)
            {
                var t = k / (float)bends;
                // It rises first and hangs at its end.
                var p = Top + outwards * length * t * (1 - .15f * t) + Vector3.UnitY * length * (rise * t - 1.05f * t * t);
                foreach (var (way, u) in new[] { (-1, 0f), (1, 1f) })
                    m.Vertex(p + side * way - Vector3.UnitY * .1f, Vector3.Normalize(outwards * t + Vector3.UnitY), new Vector2(u, t), 1 - .3f * t);
            }
            for (var k = 0; k < bends; k++)
            {
                var p = first + k * 2;
                m.Mesh.Part("Frond").Indices.AddRange([p, p + 2, p + 3, p, p + 3, p + 1]);
            }
        }
        return m.Mesh;
    }

    /// <summary>
    /// Height grows evenly but the lean with the square, so the foot stands upright: half way up, x
    /// is .175 of .7.
    /// </summary>
    private static Vector3 TrunkAt(float share) => new(Top.X * share * share, Top.Y * share, Top.Z * share * share);
}
