/*
 * Sets two stone piers and springs a flattened half ring of 18 wedges between them, each wedge
 * drawn as four quads: front, back, underside and top.
 */
using Movaria.City.Blocks;
using Movaria.Rendering.Materials;

namespace Movaria.City.Landmarks;

/// <summary>The last arch of an old bridge, wide enough for a race track. Its front looks along the road.</summary>
internal sealed class StoneArch : Landmark
{
    private const float Inner = 9.5f,
        Thick = 2.2f,
        Deep = 2.6f,
        Spring = 3;
    private const int Stones = 18;

    private static readonly Vector3 Mossy = Colour.Hex(0x8C9080);

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var m = chunk.SolidBuilder;
        foreach (var side in new[] { -1, 1 })
        {
            m.Tint = Mossy;
            // For side -1 this gives near = -9.5 and far = -14.2, so Min and Max below put the box
            // corners back in low-to-high order.
            float near = side * Inner,
                far = side * (Inner + Thick + 2.5f);
            m.Box("Stone", site, new Vector3(MathF.Min(near, far), -5, -Deep), new Vector3(MathF.Max(near, far), Spring, Deep));
        }
        for (var i = 0; i < Stones; i++)
        {
            m.Tint = Mossy * dice.Between(.85f, 1.1f);
            Vector3 a = At(i, Inner, -Deep),
                b = At(i + 1, Inner, -Deep),
                c = At(i + 1, Inner + Thick, -Deep),
                d = At(i, Inner + Thick, -Deep),
                back = site.Ahead * (2 * Deep);
            // This quad and the next list their corners in opposite order, so that the front and
            // back faces look away from each other.
            m.Quad("Stone", a, b, c, d);
            m.Quad("Stone", d + back, c + back, b + back, a + back);
            m.Quad("Stone", b, a, a + back, b + back);
            m.Quad("Stone", d, c, c + back, d + back);
        }
        m.Tint = Vector3.One;

        // Stone 0 starts at negative x and stone 18 ends at positive x. The factor .72 flattens
        // the curve: the inner crown lies at 3 + 9.5 * .72 = 9.84.
        Vector3 At(int stone, float radius, float z)
        {
            var (sin, cos) = MathF.SinCos(stone * MathF.PI / Stones);
            return site.At(-cos * radius, Spring + sin * radius * .72f, z);
        }
    }
}
