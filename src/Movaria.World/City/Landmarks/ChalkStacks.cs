using Movaria.City.Blocks;

namespace Movaria.City.Landmarks;

/// <summary>White rocks that the sea has left standing before a cliff.</summary>
internal sealed class ChalkStacks : Landmark
{
    private const int Sides = 11,
        Rows = 6;

    private static readonly Vector3 Chalk = new(.96f, .95f, .9f),
        Turf = new(.62f, .72f, .4f);

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        foreach (var (x, z, radius, height) in new[] { (0f, 0f, 15f, 26f), (4, 44, 9, 17), (-6, 74, 6, 10), (14, -52, 20, 30) })
            Rock(chunk.SolidBuilder, site.At(x, 0, z), radius, height, ref dice);
    }

    private static void Rock(MeshBuilder m, Vector3 foot, float radius, float height, ref Dice dice)
    {
        var rim = new Vector3[Rows + 1, Sides];
        var wide = new float[Sides];
        for (var i = 0; i < Sides; i++)
            wide[i] = radius * dice.Between(.7f, 1.2f);
        for (var row = 0; row <= Rows; row++)
        for (var i = 0; i < Sides; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Sides);
            var reach = wide[i] * (1 - .28f * row / Rows) * dice.Between(.9f, 1.08f);
            rim[row, i] = foot + new Vector3(cos * reach, -40 + (height + 40) * row / Rows, sin * reach);
        }
        for (var i = 0; i < Sides; i++)
        {
            var next = (i + 1) % Sides;
            for (var row = 0; row < Rows; row++)
            {
                m.Tint = Chalk * dice.Between(.85f, 1.05f);
                m.Quad("Plaster", rim[row, next], rim[row + 1, next], rim[row + 1, i], rim[row, i]);
            }
            m.Tint = Turf;
            m.Triangle("Meadow", rim[Rows, i], rim[Rows, next], foot + new Vector3(0, height + .5f, 0));
        }
        m.Tint = Vector3.One;
    }
}
