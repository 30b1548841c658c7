using Movaria.City.Blocks;
using Movaria.City.Landscape.Land;
using Movaria.Rendering.Materials;

namespace Movaria.City.Landmarks;

/// <summary>A rock that wind and water have left standing: upright beds of many colours over a slope of rubble.</summary>
internal abstract class BandedRock(float radius, float height, float rubble) : Landmark
{
    private const int Sides = 72;

    /// <summary>From below, over and over.</summary>
    private static readonly (float Thick, Vector3 Colour)[] Beds =
    [
        (.16f, Of(0x9A4A30)),
        (.07f, Of(0xC98C5E)),
        (.14f, Of(0xB05C3A)),
        (.05f, Of(0xE0BE92)),
        (.17f, Of(0xA4502F)),
        (.09f, Of(0xC27A4C)),
        (.04f, Of(0x7E3A28)),
        (.15f, Of(0xB8653F)),
        (.05f, Of(0xDDB080)),
        (.08f, Of(0x8E442C)),
    ];

    public override float Room => radius * 1.5f;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var m = chunk.SolidBuilder;
        float size = dice.Between(.85f, 1.2f),
            seed = dice.Between(0, 99),
            tall = height * dice.Between(.85f, 1.15f),
            foot = tall * rubble;
        var rims = new List<(float Height, float Reach, Vector3 Colour)>
        {
            (-12, 1.75f, Of(0xB5714B)),
            (foot * .35f, 1.38f, Of(0xAE6743)),
            (foot, 1.1f, Of(0xA85F3D)),
        };
        var (at, reach) = (foot, 1.07f);
        foreach (var (thick, colour) in Beds)
        {
            // Each bed has a wall of its own and leaves a ledge.
            rims.Add((at, reach, colour));
            at += thick * (tall - foot);
            rims.Add((at, reach - .012f, colour));
            reach -= .012f + dice.Between(.004f, .035f);
        }
        for (var row = 0; row + 1 < rims.Count; row++)
        {
            m.Tint = rims[row + 1].Colour;
            for (var i = 0; i < Sides; i++)
                m.Quad("Rock", On(rims[row], i), On(rims[row + 1], i), On(rims[row + 1], i + 1), On(rims[row], i + 1));
        }
        m.Tint = Of(0xB9744C);
        for (var i = 0; i < Sides; i++)
            m.Triangle("Rock", On(rims[^1], i + 1), On(rims[^1], i), site.At(0, rims[^1].Height + 2, 0));
        m.Tint = Vector3.One;

        Vector3 On((float Height, float Reach, Vector3 Colour) rim, int side)
        {
            var (sin, cos) = MathF.SinCos(side % Sides * MathF.Tau / Sides);
            // Buttresses and clefts run from top to bottom; the rubble has softer ones.
            float shape = .78f + .34f * Noise.At(new Vector2(cos, sin) * 1.6f + new Vector2(seed)),
                cleft = MathF.Abs(Noise.At(new Vector2(cos, sin) * 5.5f + new Vector2(seed + 7)) - .5f),
                reaches = radius * size * rim.Reach * (shape - (rim.Height > foot * .9f ? .30f : .12f) * MathF.Max(0, .22f - cleft));
            return site.At(cos * reaches * 1.25f, rim.Height, sin * reaches * .85f);
        }
    }

    /// <summary>The rock's own picture takes some of the light.</summary>
    private static Vector3 Of(int hex) => Vector3.Min(Colour.Hex(hex) * 1.5f, Vector3.One);
}

/// <summary>A table mountain.</summary>
internal sealed class Mesa() : BandedRock(170, 125, .42f);

/// <summary>What is left of a mesa.</summary>
internal sealed class Butte() : BandedRock(48, 120, .36f);

/// <summary>A slim tower of rock.</summary>
internal sealed class RockNeedle() : BandedRock(15, 62, .2f);
