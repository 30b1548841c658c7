using Movaria.Rendering.Meshes;

namespace Movaria.City.Props.Trees;

/// <summary>Tiers of hanging branches that get shorter towards the top.</summary>
internal static class Spruce
{
    private const int Tiers = 15;
    private const float Height = 16;

    public static MeshData[] Build() => [Level(8, 1.15f), Level(5, 1.8f), Level(3, 2.9f)];

    private static MeshData Level(int branches, float size)
    {
        var m = new MeshBuilder();
        var dice = new Dice(91);
        m.Tube("Bark", Vector3.Zero, new Vector3(0, Height * .9f, 0), .22f, .03f, 6, cap: false);
        for (var tier = 0; tier < Tiers; tier++)
        {
            var share = tier / (float)Tiers;
            var radius = (3.1f * MathF.Pow(1 - share, .85f) + .2f) * dice.Between(.86f, 1.1f);
            for (var i = 0; i < branches; i++)
            {
                var (sin, cos) = MathF.SinCos((i + dice.Between(-.3f, .3f)) * MathF.Tau / branches + tier * 1.9f);
                Vector3 outwards = new(cos, 0, sin),
                    right = new(-sin, 0, cos),
                    root = new(0, 1.3f + share * (Height - 1.6f), 0),
                    tip = root + outwards * radius * dice.Between(.85f, 1.1f) - Vector3.UnitY * (.3f + radius * .42f);
                var half = right * radius * .42f * size;
                m.Tint = new Vector3(.52f, .72f, .64f) * (.56f + .42f * share) * dice.Between(.82f, 1.12f);
                var first = m.Mesh.Positions.Count;
                foreach (var (p, u, v) in new[] { (root - half, 0f, 0f), (tip - half, 0f, 1f), (tip + half, 1f, 1f), (root + half, 1f, 0f) })
                    m.Vertex(p, Vector3.Normalize(outwards + Vector3.UnitY * .7f), new Vector2(u, v), .8f);
                m.Mesh.Part("Needles").Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
            }
        }
        return m.Mesh;
    }
}
