using Movaria.Cars.Parts;
using Movaria.Rendering;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Scene;

namespace Movaria.Cars.Drawing;

/// <summary>A material of its own for each mirror and each side's lamps, and the paint finishes on sale.</summary>
public static class CarMaterials
{
    /// <summary>The materials that carry a livery and get dirty.</summary>
    public static readonly string[] Paints = ["BodyPaint", "PaintSecond"];

    public static void Define(Renderer renderer)
    {
        foreach (string glass in (ReadOnlySpan<string>)[MirrorGlass.Centre, MirrorGlass.Left, MirrorGlass.Right])
            renderer.Define(renderer.MaterialNamed("Mirror") with { Name = glass });
        foreach (string lamp in LampSides.Lamps)
        {
            renderer.Define(renderer.MaterialNamed(lamp) with { Name = lamp + "Left" });
            renderer.Define(renderer.MaterialNamed(lamp) with { Name = lamp + "Right" });
        }
    }

    /// <summary>The look of a paint: "solid", "metallic", "pearl" or "matte".</summary>
    public static Material Painted(Material paint, Vector3 colour, string finish) =>
        finish switch
        {
            "solid" => paint with { Albedo = colour, Metalness = 0, Roughness = .5f, Flakes = 0, ClearCoat = 1 },
            "matte" => paint with { Albedo = colour, Metalness = .35f, Roughness = .46f, Flakes = 0, ClearCoat = 0 },
            "pearl" => paint with { Albedo = colour, Metalness = .3f, Roughness = .34f, Flakes = .25f, ClearCoat = 1 },
            _ => paint with { Albedo = colour, Metalness = .42f, Roughness = .38f, Flakes = .4f, ClearCoat = 1 },
        };

    /// <summary>Lays road dust, 0 to 1, on a car's paint: browner and duller. It gathers while driving, so it makes no garbage.</summary>
    public static void Soil(DrawnObject shown, float dirt)
    {
        foreach (string slot in Paints)
        {
            if (shown.MaterialOf(slot) is not { } paint)
                continue;
            var albedo = Vector3.Lerp(paint.Albedo, new(.13f, .10f, .065f), dirt * .5f); // as on a livery, in livery.glsl
            shown.Coat(
                slot,
                albedo,
                float.Lerp(paint.Roughness, .85f, dirt),
                paint.Metalness * (1 - dirt * .7f),
                paint.ClearCoat * (1 - dirt * .85f),
                dirt
            );
        }
    }
}
