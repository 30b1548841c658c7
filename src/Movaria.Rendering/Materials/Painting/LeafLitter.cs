using static Movaria.Rendering.Easing;
using static Movaria.Rendering.Materials.Painting.Patterns;
using static Movaria.Rendering.Materials.Painting.TileNoise;

namespace Movaria.Rendering.Materials.Painting;

/// <summary>Maple leaves on the ground: close together at u = 0, single ones towards u = 1. It repeats along v.</summary>
internal static class LeafLitter
{
    private const int Count = 150;

    private static readonly Vector3[] Colours = [Rgb(0xB4351C), Rgb(0xCF5A1C), Rgb(0xDE9428), Rgb(0xE5B93C), Rgb(0x8A5230)];

    private static readonly Leaf[] Leaves =
    [
        .. Enumerable
            .Range(0, Count)
            .Select(i => new Leaf(
                .05f + .9f * MathF.Pow(Hash(i, 71), 1.9f),
                Hash(i, 72),
                Hash(i, 73) * MathF.Tau,
                .030f + .022f * Hash(i, 74),
                Colours[(int)(Hash(i, 75) * 4.999f)] * (.75f + .35f * Hash(i, 76))
            )),
    ];

    private readonly record struct Leaf(float X, float Y, float Turn, float Size, Vector3 Colour);

    public static Texel Paint(float u, float v)
    {
        var (mask, colour) = (0f, Colours[^1]);
        foreach (var leaf in Leaves)
        {
            float x = u - leaf.X,
                y = v - leaf.Y;
            y -= MathF.Round(y);
            var distance = MathF.Sqrt(x * x + y * y) / leaf.Size;
            if (distance >= 1)
                continue;
            // Five points, as long as the notches between them are deep.
            var lobe = MathF.Abs(MathF.Cos((MathF.Atan2(y, x) + leaf.Turn) * 2.5f));
            var inside = Smooth(0, .12f, .38f + .62f * lobe - distance);
            if (inside <= 0)
                continue;
            colour = Vector3.Lerp(colour, leaf.Colour * (.8f + .2f * lobe), inside);
            mask = MathF.Max(mask, inside);
        }
        return new(colour, mask * .004f, .7f, mask, 1);
    }
}
