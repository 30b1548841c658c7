using Movaria.City.Blocks;
using Movaria.Rendering.Materials;

namespace Movaria.City.Landmarks;

/// <summary>Three rows of shipping containers, stacked by crane.</summary>
internal sealed class Containers : Landmark
{
    private const float Long = 12.2f,
        Wide = 2.5f,
        High = 2.6f;

    private static readonly Vector3[] Paints = [.. new[] { 0x9C3A2C, 0x2F5E86, 0x3F7052, 0xB88A2E, 0x6E7378, 0xA85A32, 0xD8D4CA }.Select(Colour.Hex)];

    public override float Room => 16;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        for (var row = -1; row <= 1; row++)
        for (var bay = -1; bay <= 1; bay++)
            Stack(chunk.SolidBuilder, site, row * (Wide + .25f), bay * (Long + .5f), ref dice);
    }

    /// <summary>Lengthwise along the frame's way.</summary>
    public static void Stack(MeshBuilder solid, Frame site, float x, float z, ref Dice dice)
    {
        var storeys = (int)dice.Between(2, 5.9f);
        for (var storey = 0; storey < storeys; storey++)
        {
            solid.Tint = dice.Pick(Paints);
            solid.Box(
                "Corrugated",
                site,
                new Vector3(x - Wide / 2, storey == 0 ? -1 : storey * High, z - Long / 2),
                new Vector3(x + Wide / 2, (storey + 1) * High - .04f, z + Long / 2)
            );
        }
        solid.Tint = Vector3.One;
    }
}
