/*
 * Makes four meshes of a spruce, from 120 branches to a few cones. Level hangs one flat,
 * four-cornered piece of needles per branch on a straight trunk, and widens the pieces as their
 * number falls so that the crown stays dense. Far takes over for the last mesh and needs neither
 * trunk nor dice.
 */
using Movaria.Rendering.Meshes;

namespace Movaria.City.Props.Trees;

/// <summary>Hanging branches on a spiral, shorter towards the top.</summary>
internal static class Spruce
{
    private const float Height = 16;

    public static MeshData[] Build() => [Level(120, 1), Level(66, 1.4f), Level(32, 2.1f), Far()];

    private static MeshData Level(int branches, float size)
    {
        var m = new MeshBuilder();
        var dice = new Dice(91);
        m.Tube("TreeBark", Vector3.Zero, new Vector3(0, Height * .9f, 0), .22f, .03f, branches < 20 ? 3 : 6, cap: false);
        for (var i = 0; i < branches; i++)
        {
            // There are more of them below, where they are longer.
            var share = 1 - MathF.Sqrt(1 - i / (float)branches);
            var radius = (3.2f * MathF.Pow(1 - share, .8f) + .25f) * dice.Between(.78f, 1.12f);
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            Vector3 outwards = new(cos, 0, sin),
                right = new(-sin, 0, cos),
                root = new(0, 1.4f + share * (Height - 1.5f), 0),
                tip = root + outwards * radius - Vector3.UnitY * (.25f + radius * dice.Between(.36f, .56f));
            var half = right * radius * .34f * size;
            m.Tint = new Vector3(.56f, .74f, .66f) * (.56f + .42f * share) * dice.Between(.78f, 1.14f);
            var first = m.Mesh.Positions.Count;
            foreach (var (p, u, v) in new[] { (root - half, 0f, 0f), (tip - half, 0f, 1f), (tip + half, 1f, 1f), (root + half, 1f, 0f) })
                m.Vertex(p, Vector3.Normalize(outwards + Vector3.UnitY * .7f), new Vector2(u, v), .8f);
            m.Mesh.Part("Needles").Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return m.Mesh;
    }

    /// <summary>Three closed cones. So few single branches would hang in the air like shelves.</summary>
    private static MeshData Far()
    {
        const int sides = 5;
        var m = new MeshBuilder();
        var needles = m.Mesh.Part("Needles").Indices;
        // The cones overlap in height, 1.2 to 8, 5 to 12 and 9 to 16, so no bare gap shows between
        // them.
        foreach (var (bottom, top, radius) in new[] { (1.2f, 8f, 2.9f), (5f, 12f, 2.2f), (9f, Height, 1.4f) })
        {
            m.Tint = new Vector3(.56f, .74f, .66f) * (.5f + .4f * top / Height);
            // The middle of the picture of a branch has no gaps.
            int tip = m.Vertex(new Vector3(0, top, 0), Vector3.UnitY, new Vector2(.5f, .3f), .8f);
            for (int i = 0; i < sides; i++)
            {
                var (sin, cos) = MathF.SinCos((i + bottom) * MathF.Tau / sides);
                var outwards = new Vector3(cos, 0, sin);
                m.Vertex(
                    outwards * radius + Vector3.UnitY * bottom,
                    Vector3.Normalize(outwards + Vector3.UnitY * .7f),
                    new Vector2(.5f + .1f * (i % 2), .6f),
                    .8f
                );
                // The ring follows its tip in the vertex list, and the remainder closes it: for i
                // = 4 the corners are tip, tip + 1 and tip + 5.
                needles.AddRange([tip, tip + 1 + (i + 1) % sides, tip + 1 + i]);
            }
        }

        return m.Mesh;
    }
}
