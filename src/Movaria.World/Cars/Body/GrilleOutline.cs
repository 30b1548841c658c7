/*
 * Describes a grille opening below the nose edge, with Field negative inside it and HalfAt giving
 * its half width at a height.
 */
using Movaria.Cars.Design;
using Movaria.Cars.Geometry;

namespace Movaria.Cars.Body;

/// <summary>The opening between the lamps: cut into the skin by its field, filled with bars by its width.</summary>
public readonly struct GrilleOutline(GrilleStyle style, float nose)
{
    public float Top { get; } = nose - style.Below;
    public float Bottom { get; } = nose - style.Below - style.Height;

    public float HalfAt(float y)
    {
        // Runs from 0 at the bottom to 1 at the top; the style's height must be above zero, as it
        // divides here.
        float t = Math.Clamp((y - Bottom) / (Top - Bottom), 0f, 1f);
        float half = float.Lerp(style.BottomHalf, style.TopHalf, t);
        // A hexagon is widest halfway up, by 0.28 of its height on each side.
        return style.Shape switch
        {
            "hex" => half + 0.28f * style.Height * (1f - MathF.Abs(2f * t - 1f)),
            "oval" => half * MathF.Pow(MathF.Max(0f, 1f - MathF.Pow(MathF.Abs(2f * t - 1f), 2.6f)), 0.4f),
            _ => half,
        };
    }

    public float Field(float x, float y)
    {
        float middle = (Top + Bottom) / 2f;
        if (style.Shape == "oval")
        {
            float u = MathF.Abs(x) / MathF.Max(style.TopHalf, style.BottomHalf),
                v = MathF.Abs(y - middle) / (style.Height / 2f);
            // Scaled by half the height, so the centre gives minus that half and the outline zero.
            return (MathF.Pow(MathF.Pow(u, 2.6f) + MathF.Pow(v, 2.6f), 1f / 2.6f) - 1f) * style.Height / 2f;
        }

        return Blend.Max(MathF.Abs(x) - HalfAt(y), MathF.Abs(y - middle) - style.Height / 2f, style.Radius * 2.4f);
    }
}
